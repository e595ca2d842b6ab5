using Framework.Utility;

namespace Framework.Core.Managers;

/// <summary>
/// Gives each touch to the front-most thing under it that wants it. From then on that thing gets the touch until it
/// ends or is dropped; a touch on nothing belongs to the background.
/// </summary>
[Manager(isUnique: true)]
public partial class InputManager : ManagerBase
{
    public LayerMask raycastLayerMask = LayerMask.All;

    /// <summary>
    /// Small hands press long and tremble. A finger that stays this near to where it came down, in heights of the screen, counts
    /// as resting, and its release as a tap however late it comes. With 0 only quick touches are taps.
    /// </summary>
    public float restRadius;

    /// <summary>A finger that has been farther than this from where it came down slides, and opens nothing; in heights of the screen. With 0 none does.</summary>
    public float slipRadius;

    /// <summary>May a thing be passed over for a touch at this place?</summary>
    public Interogation<IInput, Vector2> shouldIgnoreIInput = new();

    private readonly OrderedDictionary<int, Capture> inputData = [];
    private readonly List<int> removeList = [];
    private bool disabledInputs;
    private FingerWay? _liftedFinger;

    /// <summary>What each finger came down on, and what lay over the room just then.</summary>
    private readonly Dictionary<int, (IInput? Input, IOverlay? Overlay)> _touched = [];

    private readonly RecentTaps<(IInput? Input, IOverlay? Overlay)> _taps = new();

    public delegate void PointerHoldDelegate(Vector2 position, int pointerID, int pointerIndex);

    public delegate void InputHandledDelegate();

    public delegate IInput? LookDelegate(IInput? found, Vector2 position);

    /// <summary>The last word on what a finger means, given the thing that <see cref="GetObjectAtPosition"/> has found for it.</summary>
    public LookDelegate? look;

    /// <summary>A held touch that nothing takes.</summary>
    public event PointerHoldDelegate? pointerBackground;

    /// <summary>A touch begins, and nobody has been looked for yet.</summary>
    public event PointerHoldDelegate? pointerBeforeDown;

    public event PointerHoldDelegate? pointerDown;

    public event PointerHoldDelegate? pointerUp;

    /// <summary>Once a frame, after all touches.</summary>
    public event InputHandledDelegate? inputHandled;

    public override int Order => ManagerOrder.INPUT_MANAGER;

    /// <summary>All touches that are down, also those that hold nothing.</summary>
    public int InputsCount => inputData.Count;

    /// <summary>A finger that is down may yet turn out to slide, and not to tap.</summary>
    public bool CanSlide => slipRadius > 0;

    /// <summary>While a release is being delivered: how far that finger has been from where it came down.</summary>
    internal static FingerWay? LiftedFinger => ManagerRunner.FindManager<InputManager>()?._liftedFinger;

    public override void HandleUpdate(ManagerRunner runner)
    {
        base.HandleUpdate(runner);
        HandleTouches();
        inputHandled?.Invoke();
    }

    /// <summary>Delivers the drops that were asked for during the frame.</summary>
    public override void HandleLateUpdate(ManagerRunner runner)
    {
        base.HandleLateUpdate(runner);
        DeliverDrops();
    }

    /// <summary>What the touches hold just now.</summary>
    public IInput[] GetInputs() => [.. inputData.Values.Select(capture => capture.Input).OfType<IInput>()];

    /// <summary>The front-most thing there that no veto passes over, unless somebody has looked closer.</summary>
    public IInput? GetObjectAtPosition(Vector2 position)
    {
        var found = FindFrontmost(position);
        return look is null ? found : look(found, position);
    }

    /// <summary>Ends all captures after this frame.</summary>
    public void DropAllInputs() => removeList.AddRange(inputData.Keys);

    /// <summary>Ends the first capture of a thing after this frame.</summary>
    public void DropInput(IInput input)
    {
        if (FindPointer(input) is { } pointerID) DropInput(pointerID);
    }

    public void DropInput(int pointerID) => removeList.Add(pointerID);

    /// <summary>Hands the touch that holds one thing on to another, while the finger keeps going.</summary>
    public bool SwitchInput(IInput oldInput, IInput input, Vector3 worldPosition)
    {
        if (FindPointer(oldInput) is not { } pointerID)
        {
            Log.Info($"{this} could not switch current input! Current inputs: <b>{inputData.Count}</b>.", this);
            return false;
        }

        oldInput.PointerUp(inputData[pointerID].Position, pointerID, 0, discarded: true);
        inputData[pointerID] = new Capture(input, worldPosition);
        input.PointerDown(worldPosition, pointerID, 0);
        return true;
    }

    /// <summary>Puts a thing under a touch that is already down, without looking what lies there.</summary>
    public void AddExplicitInput(IInput? input, Vector2 worldPosition, int pointerID, int pointerIndex)
    {
        inputData.TryAdd(pointerID, new Capture(input, worldPosition));
        input?.PointerDown(worldPosition, pointerID, pointerIndex);
        pointerDown?.Invoke(worldPosition, pointerID, pointerIndex);
    }

    /// <summary>Switches all touching on or off; unless told otherwise, what is held is let go.</summary>
    public void ToggleInputs(bool active, bool drop = true)
    {
        disabledInputs = !active;
        if (drop) DropAllInputs();
    }

    /// <summary>The thing has the finger, and the finger is still down.</summary>
    internal bool IsOn(int pointerID, IInput input) =>
        inputData.TryGetValue(pointerID, out var capture) && ReferenceEquals(capture.Input, input) && Stage.Current.Input.Find(pointerID) is { IsOver: false };

    /// <summary>For a pause, after which no frame may come: whatever runs while it is held would be saved running.</summary>
    internal void DropAllInputsAtOnce()
    {
        DropAllInputs();
        DeliverDrops();
    }

    private IInput? FindFrontmost(Vector2 position)
    {
        var (blockers, _) = IBlockerExtensions.PointCastForBlockers(position, raycastLayerMask);
        foreach (var input in IBlockerExtensions.GetSortedBlockers<IInput>(blockers))
        {
            if (!shouldIgnoreIInput.AnyTrue(input, position)) return input;
        }

        return null;
    }

    private void DeliverDrops()
    {
        if (removeList.Count == 0) return;

        // Those who are told may drop more.
        var dropped = removeList.ToArray();
        removeList.Clear();
        foreach (var pointerID in dropped)
        {
            if (inputData.TryGetValue(pointerID, out var capture) && capture.Input is not null) Discard(pointerID, capture);
        }
    }

    private void HandleTouches()
    {
        if (Camera.Main is not { } camera) return;

        FollowView(camera);
        if (disabledInputs) return;

        var touches = Stage.Current.Input.Touches;
        for (var i = 0; i < touches.Count; i++)
        {
            // A finger lifts only once: whoever fails with one must not cost the others their turn.
            try
            {
                HandleTouch(touches[i], i, camera);
            }
            catch (Exception error)
            {
                Log.Error(error, this);
            }

            _liftedFinger = null;
        }
    }

    private void HandleTouch(Touch touch, int pointerIndex, Camera camera)
    {
        var capture = touch.Phase == TouchPhase.Began ? default : Follow(touch);
        var position = PlaceOf(touch, capture, pointerIndex, camera);
        _liftedFinger = touch.Phase == TouchPhase.Ended ? WayOf(capture) : null;
        if (touch.Phase == TouchPhase.Began) HandlePointerDown(position, touch.Position, touch.Id, pointerIndex);
        else if (touch.Phase is TouchPhase.Moved or TouchPhase.Stationary) HandlePointerHold(position, touch.Id, pointerIndex);
        else HandlePointerUp(position, touch.Position, touch.Id, pointerIndex);
    }

    private void HandlePointerDown(Vector2 position, Vector2 pixel, int pointerID, int pointerIndex)
    {
        // A finger lifted while touching was off has left its capture behind; what it held must not hang in the air.
        if (inputData.TryGetValue(pointerID, out var stale)) Discard(pointerID, stale);
        _touched.Remove(pointerID);
        if (disabledInputs || Stage.Current.Ui.IsPointerOver(pointerID)) return;

        if (_taps.TryFind(pixel, out var first) && FallsThrough(first.Meaning, position))
        {
            _touched[pointerID] = first.Meaning;
            return;
        }

        var overlay = Overlays.Last;
        pointerBeforeDown?.Invoke(position, pointerID, pointerIndex);
        var target = GetObjectAtPosition(position);
        _touched[pointerID] = (target, overlay);
        inputData.TryAdd(pointerID, new Capture(target, position, Start: pixel));
        target?.PointerDown(position, pointerID, pointerIndex);
        pointerDown?.Invoke(position, pointerID, pointerIndex);
    }

    /// <summary>The first tap has closed something, and what lay behind it is not what the second one is for.</summary>
    private bool FallsThrough((IInput? Input, IOverlay? Overlay) first, Vector2 position) =>
        first.Overlay is { } closed && !Overlays.IsOpen(closed) && !ReferenceEquals(GetObjectAtPosition(position), first.Input);

    private void HandlePointerHold(Vector2 position, int pointerID, int pointerIndex)
    {
        if (disabledInputs || !inputData.TryGetValue(pointerID, out var capture)) return;

        inputData[pointerID] = capture with { Position = position };
        if (capture.Input.OrNull() is { } input && input.ShouldIgnoreBackground(position, pointerID, pointerIndex))
        {
            input.PointerHold(position, pointerID, pointerIndex);
        }
        else
        {
            pointerBackground?.Invoke(position, pointerID, pointerIndex);
        }
    }

    private void HandlePointerUp(Vector2 position, Vector2 pixel, int pointerID, int pointerIndex)
    {
        if (disabledInputs) return;

        if (_touched.Remove(pointerID, out var touched)) _taps.Add(pixel, touched);
        if (inputData.Remove(pointerID, out var capture)) capture.Input.OrNull()?.PointerUp(position, pointerID, pointerIndex, discarded: false);
        pointerUp?.Invoke(position, pointerID, pointerIndex);
    }

    /// <summary>Ends a capture where the finger was last seen, also if the thing fails at it.</summary>
    private void Discard(int pointerID, Capture capture)
    {
        try
        {
            capture.Input.OrNull()?.PointerUp(capture.Position, pointerID, 0, discarded: true);
        }
        catch (Exception error)
        {
            Log.Error(error, this);
        }

        inputData.Remove(pointerID);
    }

    private int? FindPointer(IInput input)
    {
        foreach (var (pointerID, capture) in inputData)
        {
            if (ReferenceEquals(capture.Input, input)) return pointerID;
        }

        return null;
    }

    /// <summary>
    /// What a touch holds, if anything, and where the finger was last. Of one that came down on the thing itself also the pixel where
    /// it did, and how far it has been from there, in heights of the screen.
    /// </summary>
    private readonly record struct Capture(IInput? Input, Vector2 Position, Vector2? Start = null, float Farthest = 0);
}
