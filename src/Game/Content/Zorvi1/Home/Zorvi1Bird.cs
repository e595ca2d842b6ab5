/*
 * Runs a bird's visit as two routines, started by the animator's events or a tap. FlyToEnd makes a
 * copy of the template, moves it over two legs and perches it; FlyToStart takes it back and
 * removes it. Two fields hold the state: no birdGo means no visit, birdGo without _isPerched means
 * a flight, and both mean that it sits. Only a sitting bird can be sent home, and only a flying
 * one is cleared away by PutToRest.
 */
using System.Collections;
using Framework.Actions;
using Framework.Core;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>
/// Every other time the shutters beside it open, a bird comes to the sill; it leaves when they shut or when it is tapped. While it
/// flies, the window's polygon colliders are off.
/// </summary>
[SavedLast, Needs(typeof(ActionGameObjectAnimator))]
public class Zorvi1Bird : Behaviour, IPutToRest
{
    private const float SoundInterval = 1;
    private const float SettleSeconds = 0.3f;

    /// <summary>Has a sorting group, a box collider, a clickable and an action that beats its wing. Its first two children are body and wing.</summary>
    [RequiredField]
    public GameObject? bird;

    /// <summary>The three points hang there too.</summary>
    public Transform? birdParent;

    [RequiredField]
    public Transform? startPoint;

    [RequiredField]
    public Transform? midlePoint;

    [RequiredField]
    public Transform? endPoint;

    public float firstLerpTime;
    public float secondLerpTime;
    public float thirdLerpTime;
    public bool flipOnStart;
    public bool flipOnSecond;
    public bool flipOnReturn;
    public Color[] colors = [];
    public string sortingLayer = "";
    public int sortingOrder;
    public AudioClip?[] sounds = [];

    private ActionGameObjectAnimator? animator;
    private GameObject? birdGo;
    private AudioController?[] ac = [];
    /// <summary>
    /// When Fly last played the call, in the same clock as Time.Now; it spaces the repeats during a
    /// flight.
    /// </summary>
    private float endTime;
    private AudioController? _voice;
    private bool _isPerched;

    private Transform Bird => birdGo!.Transform;

    public void PutToRest()
    {
        if (birdGo != null && !_isPerched) RemoveBird();
    }

    protected override void WhenStarted()
    {
        animator = Get<ActionGameObjectAnimator>()!;
        animator.OnAnimationExecute += AnimationExecute;
        animator.OnAnimationRevert += AnimationRevert;
        ac = [.. sounds.Select(sound => this.KeepSound(sound, loops: false))];
    }

    protected override void WhenDestroyed()
    {
        animator?.OnAnimationExecute -= AnimationExecute;
        animator?.OnAnimationRevert -= AnimationRevert;
    }

    private void AnimationExecute(object sender, int index, int length)
    {
        // One bird at a time. An odd roll, such as 7, brings none, so visits come by chance and
        // not in strict turns.
        if (birdGo != null || Dice.Shared.Int(20) % 2 == 1) return;
        if (bird != null && startPoint != null && midlePoint != null && endPoint != null) StartRoutine(FlyToEnd());
    }

    private void AnimationRevert(object sender, int index, int length) => SendHome();

    private void BirdTap(UpInputData tap) => SendHome();

    private void SendHome()
    {
        if (birdGo == null || !_isPerched) return;
        // The bird counts as perched before FlyToEnd has finished its settling wait. Left running,
        // that routine would halt the wing and silence the call in the middle of the flight home.
        StopRoutines();
        StartRoutine(FlyToStart());
    }

    private IEnumerator FlyToEnd()
    {
        InstantiateBird();
        TakeOff();
        _voice.OrNull()?.Play();
        // The condition itself moves the bird. Its last call puts the bird exactly on the target
        // and returns false, so the next leg begins in the same frame.
        for (var start = Time.Now; Fly(startPoint!, midlePoint!, start, firstLerpTime);) yield return null;
        if (flipOnSecond) Flip();
        for (var start = Time.Now; Fly(midlePoint!, endPoint!, start, secondLerpTime);) yield return null;
        SetPerched(true);

        yield return Wait.Seconds(SettleSeconds);
        // Halting leaves the wing wherever its beat was, so the next line lays it straight.
        Bird.GetBelow<ActionTransform>()?.Halt(finish: false);
        Bird.GetChild(1).LocalRotation = Quaternion.Identity;
        _voice.StopIfPlaying();
    }

    private IEnumerator FlyToStart()
    {
        TakeOff();
        if (flipOnReturn) Flip();
        for (var start = Time.Now; Fly(endPoint!, startPoint!, start, thirdLerpTime);) yield return null;
        RemoveBird();
    }

    private void InstantiateBird()
    {
        birdGo = Copy(bird!, birdParent.OrNull() ?? Transform);
        birdGo.HideFlags = DoNotSave;
        (Bird.Position, Bird.Rotation) = (startPoint!.Position, Quaternion.Identity);
        var colour = colors.Length > 0 ? Dice.Shared.Pick(colors) : Color.White;
        foreach (var part in Bird.Children.Take(2)) part.Get<SpriteRenderer>()?.Color = colour;
        if (Bird.Get<SortingGroup>() is { } group) (group.SortingLayerName, group.SortingOrder) = (sortingLayer, sortingOrder);
        if (flipOnStart) Flip();
        Bird.GetBelow<Clickable>()?.onPointerTap += BirdTap;
    }

    private void TakeOff()
    {
        SetPerched(false);
        Bird.GetBelow<ActionTransform>()?.Execute();
        _voice.StopIfPlaying();
        _voice = ac.Length > 0 ? Dice.Shared.Pick(ac) : null;
    }

    /// <summary>One frame of a straight flight; false when the bird is there.</summary>
    private bool Fly(Transform from, Transform to, float start, float seconds)
    {
        // The share of the way flown: 0.5 after one second of two. A time of zero or less lands at
        // once and avoids the division.
        var way = seconds > 0 ? MathF.Min((Time.Now - start) / seconds, 1) : 1;
        // Local positions fit together only while the copy and the three points share a parent.
        Bird.LocalPosition = Vector3.Lerp(from.LocalPosition, to.LocalPosition, way);
        if (way < 1 && Time.Now > endTime + SoundInterval)
        {
            _voice.OrNull()?.Play();
            endTime = Time.Now;
        }

        return way < 1;
    }

    private void SetPerched(bool perched)
    {
        _isPerched = perched;
        Bird.Get<BoxCollider2D>()?.Enabled = perched;
        WindowColliders(perched);
    }

    private void RemoveBird()
    {
        // Ends a flight that PutToRest cuts short, which would otherwise go on to move a bird that
        // is gone.
        StopRoutines();
        // A flight turned these off, and no perching follows here to turn them on again.
        WindowColliders(true);
        _voice.StopIfPlaying();
        Destroy(birdGo);
        birdGo = null;
    }

    /// <summary>
    /// Mirrors between 1 and -1, so two flips cancel out. Any other width becomes 1, and height and
    /// depth are set to 1 too.
    /// </summary>
    private void Flip() => Bird.LocalScale = new Vector3(Bird.LocalScale.x == 1 ? -1 : 1, 1, 1);

    private void WindowColliders(bool enabled)
    {
        foreach (var collider in GetAllBelow<PolygonCollider2D>(includeInactive: true)) collider.Enabled = enabled;
    }
}
