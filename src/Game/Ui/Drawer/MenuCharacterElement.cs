using System.Collections;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;
using Matrix3x2 = System.Numerics.Matrix3x2;

namespace Framework.UI;

/// <summary>
/// A card of the drawer: somebody's photograph and a heart. Dragged sideways it slides the strip; dragged upwards it puts
/// that person under the finger. At a tap it hops and says hello.
/// </summary>
[NotSaved, Needs(typeof(LayoutElement))]
public class MenuCharacterElement : Behaviour, IPointerDrag, IPointerClick
{
    private const float duration = 0.3f;
    private const int spacing = 10;

    /// <summary>Upwards, in heights of the screen.</summary>
    private const float PullDistance = 15 / 720f;

    /// <summary>In units of the canvas.</summary>
    private const float HopHeight = 24;

    private const float FlightDuration = 0.5f;

    [RequiredField]
    public Image? captureImage;

    /// <summary>Heard when the heart is tapped, and when the photograph comes.</summary>
    public AudioClip? favouriteClip, showClip;

    private DraggableSocketHandler? handler;
    private LayoutElement? layoutElement;
    private Image? favOnImage;
    private Image? favOffImage;
    private ScrollView? scrollRect;
    private bool isShown;
    private bool isDragged;
    private Vector2 dragPoint;
    private float _scale = 1;
    private CharacterPose? _pose;

    /// <summary>Tells -1 when the player has tapped the heart.</summary>
    public event Action<MenuCharacterElement, int>? OnFavouriteSet;

    /// <summary>The player has pulled the person out.</summary>
    public event Action<MenuCharacterElement>? OnElementRemoved;

    public CharacterController? character { get; private set; }

    public int menuIndex { get; private set; }

    /// <summary>The photograph shows, and the person can be pulled out.</summary>
    public bool selectable { get; private set; }

    public bool favourite { get; private set; }

    /// <summary>The person's way from the card to the finger, which outlasts the card.</summary>
    internal Tween Flight { get; private set; }

    /// <summary>Where the person was before, as soon as it is pulled out.</summary>
    internal Whereabouts? Before { get; private set; }

    public void Init(CharacterController character, int menuIndex, Sprite? favOnSprite, Sprite? favOffSprite)
    {
        (this.character, this.menuIndex) = (character, menuIndex);
        handler = character.Get<DraggableSocketHandler>();
        layoutElement = Get<LayoutElement>();
        scrollRect = GetAbove<ScrollView>(includeInactive: true);
        GameObject.SetActive(false);
        Transform.LocalScale = Vector3.One;
        if (GetBelow<Button>(includeInactive: true) is not { } favButton) return;

        favButton.OnClicked += ToggleFavourite;
        (favOnImage, favOffImage) = (favButton.Transform.GetChild(0).Get<Image>(), favButton.Transform.GetChild(1).Get<Image>());
        favOnImage?.Sprite = favOnSprite;
        favOffImage?.Sprite = favOffSprite;
    }

    /// <param name="scale">Units of the canvas for one of the world.</param>
    /// <param name="index">Its place in the strip.</param>
    public void Show(float scale, int index)
    {
        isShown = true;
        captureImage!.Alpha = 0;
        GameObject.SetActive(true);
        Transform.SiblingIndex = index;
        StopRoutines();
        EndPose();
        _scale = scale;
        StartRoutine(Appear());
    }

    /// <summary>In a window of another size it stays as large as its person.</summary>
    public void FitTo(float scale)
    {
        var growth = scale / _scale;
        if (growth == 1) return;

        _scale = scale;
        if (!selectable) return;

        StopRoutines();
        var photograph = (RectTransform)captureImage!.Transform;
        photograph.SizeDelta *= growth;
        layoutElement!.PreferredWidth = photograph.SizeDelta.x + spacing;
    }

    /// <param name="animate">Its slot closes first; either way the card is destroyed.</param>
    /// <param name="fade">The heart goes slowly.</param>
    public void Hide(bool animate, bool fade)
    {
        isShown = false;
        if (this == null || !GameObject.IsActive) return;

        selectable = false;
        StopRoutines();
        EndPose();
        CallLater(nameof(CleanUp), duration);
        SetFavouriteButton(fade ? duration : 0, forceBothOff: true);
        if (animate) StartRoutine(ScaleLayout(0, duration));
        else Destroy(GameObject);
    }

    public void CleanUp()
    {
        if (isShown) return;

        FreePhotograph();
        Destroy(GameObject);
    }

    public void SetFavorite(bool fav, int index, bool dispatchEvent)
    {
        favourite = fav;
        SetFavouriteButton(duration, forceBothOff: !selectable);
        if (dispatchEvent) OnFavouriteSet?.Invoke(this, index);
    }

    public void ToggleFavourite()
    {
        SoundManager.GetSoundManager()?.Play(favouriteClip);
        SetFavorite(!favourite, -1, dispatchEvent: true);
    }

    /// <summary>Takes the person out of wherever it is, into this room and under the finger.</summary>
    public void Select(in PointerEvent eventData)
    {
        if (!selectable || character.OrNull()?.Get<Draggable>() is not { IsInHand: false } draggable) return;
        if (ManagerRunner.FindManager<RoomManager>()?.CurrentRoom?.SaveScene is not { } room) return;

        Rest.PrepareToLeave(draggable.GameObject);
        Before = new Whereabouts(character!);
        handler?.Enabled = true;
        if (handler?.DiscardFromCurrentSocket(drop: false) == false) return;

        Vector2 finger = Camera.Main!.ScreenToWorld(eventData.Position);
        BringTo(finger, draggable, room);
        ManagerRunner.FindManager<InputManager>()!.AddExplicitInput(draggable, finger, eventData.Id, 0);

        // Lifted from the start: that puts it before the drawer, and a finger that lets go at once has not tapped it.
        draggable.PointerDrag(finger, eventData.Id, 0, Vector2.Up);
        character!.ChangeBodyState(CharacterState.Standing);
        Fly(character.Transform.GetChild(0));
        captureImage!.KillTweens();
        captureImage!.Alpha = 0;
        scrollRect?.WhenDragEnded(eventData);
        Hide(animate: true, fade: false);
        OnElementRemoved?.Invoke(this);
    }

    /// <summary>Puts back somebody who is posing just now.</summary>
    internal void EndPose()
    {
        _pose?.End();
        _pose = null;
    }

    void IPointerDrag.WhenDragBegan(in PointerEvent pointer)
    {
        scrollRect?.WhenDragBegan(pointer);
        if (selectable) (dragPoint, isDragged) = (pointer.Position, true);
    }

    void IPointerDrag.WhenDragged(in PointerEvent pointer)
    {
        scrollRect?.WhenDragged(pointer);
        if (isDragged && IsPull(pointer.Position)) Select(pointer);
    }

    void IPointerDrag.WhenDragEnded(in PointerEvent pointer)
    {
        scrollRect?.WhenDragEnded(pointer);
        isDragged = false;
    }

    /// <summary>A finger that has pulled the strip along may be lifted on the same card.</summary>
    void IPointerClick.WhenPointerClicked(in PointerEvent pointer)
    {
        if (!selectable || isDragged || captureImage?.Transform is not { } photograph) return;

        SoundManager.GetSoundManager()?.Play(character.OrNull()?.Get<IVoice>()?.Voice);
        var start = photograph.LocalPosition;
        photograph.KillTweens(complete: true);
        photograph.TweenLocalJump(photograph.LocalPosition, HopHeight, hops: 1, seconds: 0.32f).From(start);
        photograph.PunchScale(new Vector3(0.1f, -0.1f, 0), 0.4f, vibrato: 6, elasticity: 0.6f);
    }

    protected override void WhenDisabled() => EndPose();

    protected override void WhenDestroyed() => FreePhotograph();

    /// <summary>It goes mostly upwards, or has got out of the drawer.</summary>
    private bool IsPull(Vector2 finger)
    {
        var way = finger - dragPoint;
        return way.y > PullDistance * Stage.Current.Screen.Height && (way.y > MathF.Abs(way.x) || IsAboveStrip(finger));
    }

    private bool IsAboveStrip(Vector2 finger) =>
        scrollRect.OrNull()?.Transform is RectTransform strip && Camera.Main!.ScreenToWorld(finger).y > strip.LocalToWorld(strip.Rect.Max).y;

    private IEnumerator Appear()
    {
        captureImage!.KillTweens();
        yield return null;
        if (character != null) _pose = new CharacterPose(character!);

        // Somebody who was read from a file has not had a first frame yet.
        yield return null;
        if (_pose is null || character == null) yield break;

        FreePhotograph();
        captureImage!.Sprite = _pose.Photograph(_scale, out var width, out var height);
        EndPose();
        ((RectTransform)captureImage.Transform).SizeDelta = new Vector2(width, height);
        captureImage.TweenAlpha(1, duration);
        SoundManager.GetSoundManager()?.Play(showClip);
        selectable = true;
        SetFavouriteButton(0, forceBothOff: false);
        StartRoutine(ScaleLayout(width + spacing, duration));
    }

    private IEnumerator ScaleLayout(int width, float speed)
    {
        var start = width == 0 ? layoutElement!.PreferredWidth : 0;
        for (var c = 0f; c < 1;)
        {
            c = MathF.Min(c + Time.Delta / speed, 1);
            layoutElement!.PreferredWidth = Maths.Lerp(start, width, c * c / (2 * (c * c - c) + 1));
            yield return null;
        }

        if (width == 0) Destroy(GameObject);
    }

    private void SetFavouriteButton(float duration, bool forceBothOff)
    {
        Fade(favOnImage, favourite);
        Fade(favOffImage, !favourite);

        void Fade(Image? mark, bool applies)
        {
            mark?.KillTweens();
            mark?.TweenAlpha(applies && !forceBothOff ? 1 : 0, duration);
        }
    }

    /// <summary>People stand on their origin; the finger gets them by the middle.</summary>
    private static void BringTo(Vector2 finger, Draggable person, Scene room)
    {
        person.SetNullParent();
        person.GameObject.MoveToScene(room);
        person.ComeToRest();
        (person.Transform.Position, person.Transform.Rotation) = (finger - (person.draggableCollider.OrNull()?.Offset ?? Vector2.Zero), Quaternion.Identity);
        person.GameObject.SetActive(true);
    }

    private void Fly(Transform look)
    {
        look.Position = (Vector2)captureImage!.Transform.Position;

        // As small as the photograph; it grows to its size in the hand already.
        look.LocalScale *= captureImage.Transform.WorldScale.x * _scale;
        var flight = Flight = look.TweenLocalMove(Vector3.Zero, FlightDuration).OnStep(() => TakeAlong(look));
        TakeAlong(look);
        if (handler is not { } seated) return;

        seated.onReceivingBySocket += Arrive;
        flight.OnEnded(() => seated.onReceivingBySocket -= Arrive);

        void Arrive(Socket socket) => flight.Kill(complete: true);
    }

    /// <summary>The shadow comes with the body.</summary>
    private static void TakeAlong(Transform look)
    {
        if (look.Parent is not { } person) return;

        var (size, way, feet) = (MathF.Min(look.LocalScale.x, 1), look.Position - person.Position, person.Position);
        Matrix3x2? shift = look.LocalPosition == Vector3.Zero ? null : Matrix3x2.CreateScale(size, new System.Numerics.Vector2(feet.x, feet.y)) * Matrix3x2.CreateTranslation(way.x, way.y);
        foreach (var part in person.Children)
        {
            if (part != look) part.DrawnShift = shift;
        }
    }

    private void FreePhotograph()
    {
        if (captureImage?.Sprite.OrNull() is not { } photograph) return;

        captureImage.Sprite = null;
        DestroyNow(photograph.Texture);
        DestroyNow(photograph);
    }
}

/// <summary>Somebody who says hello.</summary>
public interface IVoice
{
    AudioClip? Voice { get; }
}
