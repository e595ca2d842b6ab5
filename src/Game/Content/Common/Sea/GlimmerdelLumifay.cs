using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>Hovers wherever it is let go, unless a socket has it. As a fairy it also has poses, a dress and a partner.</summary>
[Needs(typeof(Draggable))]
public partial class GlimmerdelLumifay : Behaviour, IPutToRest
{
    /// <summary>It rises so far in so many seconds, and sinks again.</summary>
    private const float BobHeight = 0.1f, BobSeconds = 3;

    /// <summary>It has been held in a door, so the place where it hovered may be one of another room.</summary>
    public bool overRoomNavigator;

    public LayerMask roomNavigatorLayer;

    /// <summary>It hovers, also when its room is loaded. Designed so, it needs <see cref="overRoomNavigator"/> to do it in its own place.</summary>
    public bool wasFlying;

    /// <summary>Where in the room the last hovering began.</summary>
    public Vector3 flyingPosition;

    /// <summary>Each has an <see cref="ActionSpriteTint"/>.</summary>
    public SpriteRenderer? standingDress, sittingDress;

    /// <summary>What the dress was last dyed.</summary>
    public Color defaultColor;

    public Transform? sitState, standingState, sleepState;

    /// <summary>It keeps to its partner. Otherwise it only hovers.</summary>
    public bool isLumifay;

    /// <summary>The partner's name.</summary>
    public string attachedCharacter = "testing something";

    /// <summary>Where she rides, from the partner's head.</summary>
    [SavedLast]
    public Vector2 ridingPlace = new(-0.5f, 0);

    private readonly List<Collider2D> _touched = [];
    private Draggable? draggable;
    private Hover? _hover;

    private bool IsInSocket => Transform.Parent?.Get<Socket>() is not null;

    private bool IsRiding => Transform.Parent?.GetAbove<CharacterController>(includeInactive: true) is not null;

    public void Fly()
    {
        if (_hover is not null || !GameObject.IsActiveInHierarchy) return;

        (draggable ??= Get<Draggable>())!.ComeToRest();
        (wasFlying, flyingPosition) = (true, Transform.Position);
        _hover = new Hover(IsRiding ? Transform.LocalPosition : flyingPosition, IsRiding, Time.Now);
    }

    /// <summary>For whoever has moved it.</summary>
    public void FlyHere()
    {
        StopHovering();
        Fly();
    }

    public void ChangeToStand() => TakePose(standingState);

    public void ChangeToSit() => TakePose(sitState);

    public void ChangeToSleep() => TakePose(sleepState);

    public void ChangeDress(Sprite sitting, Sprite standing) => (sittingDress!.Sprite, standingDress!.Sprite) = (sitting, standing);

    public void ChangeColor(Color newColor)
    {
        defaultColor = newColor;
        foreach (var dress in (ReadOnlySpan<SpriteRenderer?>)[standingDress, sittingDress])
        {
            if (dress.OrNull()?.Get<ActionSpriteTint>() is not { } tint) continue;

            tint.SetExecuteColor(newColor);

            // A hidden action takes no commands.
            if (tint.IsActiveAndEnabled) tint.Execute();
            else dress!.Color = newColor;
        }
    }

    /// <summary>Saved at the top of a bob, it would climb from visit to visit.</summary>
    public void PutToRest()
    {
        _hover = _hover is { } hover ? hover with { Since = Time.Now } : null;
        Bob();
    }

    protected override void WhenCreated()
    {
        // A second finger may have brought it along from anywhere.
        overRoomNavigator |= Get<GoToSpawnPoint>() is not null;
        if (isLumifay) AskToBeLetIn();
    }

    protected override void WhenStarted()
    {
        draggable = Get<Draggable>()!;
        draggable.onPointerDown += Draggable_onPointerDown;
        draggable.onPointerHold += Draggable_onPointerHold;
        draggable.onPointerUp += Draggable_onPointerUp;

        if (isLumifay) KeepToPartner();
        else if (wasFlying && !overRoomNavigator) Transform.Position = flyingPosition;
        overRoomNavigator = false;
        if (wasFlying && !IsInSocket) Fly();
    }

    protected override void WhenFrame() => Bob();

    private void Bob()
    {
        if (_hover is not { } hover) return;

        var place = hover.From + (Vector3.Up * BobHeight * (1 - MathF.Abs(1 - ((Time.Now - hover.Since) / BobSeconds % 2))));
        if (hover.IsLocal) Transform.LocalPosition = place;
        else Transform.Position = place;
    }

    private void StopHovering() => (_hover, wasFlying) = (null, false);

    private void TakePose(Transform? pose)
    {
        foreach (var one in (ReadOnlySpan<Transform?>)[standingState, sitState, sleepState]) one.OrNull()?.GameObject.SetActive(one == pose);
    }

    private void Draggable_onPointerDown(DownInputData inputData) => StopHovering();

    private void Draggable_onPointerHold(HoldInputData inputData)
    {
        _touched.Clear();
        Stage.Current.Physics.OverlapPoint(Transform.Position, new QueryFilter(roomNavigatorLayer, IncludesTriggers: true), _touched);
        overRoomNavigator |= _touched.Exists(static area => area.Get<RoomNavigator>() is not null);
    }

    private void Draggable_onPointerUp(UpInputData inputData)
    {
        if (!IsInSocket) Fly();
    }

    /// <param name="IsLocal">It goes along with what it hangs on.</param>
    private readonly record struct Hover(Vector3 From, bool IsLocal, float Since);
}
