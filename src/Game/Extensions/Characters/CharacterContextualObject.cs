/*
 * Follows the character whose socket holds the thing and passes on that character's changes of
 * pose and hands. The handler's socket events drive it: each one picks a module through
 * GetFirstEligibleModule, while Received and Removed also start and end the following. Follow and
 * StopFollowing must stay a pair around characterBase, since they attach and detach the two
 * listeners on the character. The two hand flags remember what was last told, so that only real
 * changes go out.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// Lets a thing answer to whoever holds or wears it: to who that is, to sitting down and getting up, to what the hands do.
/// Designers' listeners get the person's transform.
/// </summary>
public partial class CharacterContextualObject : Behaviour
{
    public FrameworkEventTransform Subscribed = new();
    public FrameworkEventTransform Unsubscribed = new();
    public FrameworkEventTransform BodyStateStanding = new();
    public FrameworkEventTransform BodyStateSitting = new();
    public FrameworkEventTransform BodyStateSleeping = new();

    /// <summary>A hand rises when it gets something, and is lowered when it is empty again.</summary>
    public FrameworkEventTransform HandLeftRise = new();

    public FrameworkEventTransform HandLeftLower = new();
    public FrameworkEventTransform HandLeftChange = new();
    public FrameworkEventTransform HandRightRise = new();
    public FrameworkEventTransform HandRightLower = new();
    public FrameworkEventTransform HandRightChange = new();
    public FrameworkEventTransform HandAnyRise = new();
    public FrameworkEventTransform HandAnyLower = new();
    public FrameworkEventTransform HandAnyChange = new();

    /// <summary>The first that fits the person answers.</summary>
    public Module[] modules = [];

    /// <summary>
    /// The hand states last told to listeners; HandsStateChanged compares with them, and Follow
    /// takes them afresh from the character.
    /// </summary>
    [Saved]
    private bool handLeft;

    [Saved]
    private bool handRight;

    private SocketHandlerBase? handler;
    private CharacterBase? characterBase;

    public event Action? OnBodyStateSitting, OnBodyStateSleeping, OnBodyStateStanding;

    public event Action? OnHandLeftLower, OnHandLeftChange, OnHandLeftRise;

    public event Action? OnHandRightLower, OnHandRightChange, OnHandRightRise;

    public event Action? OnHandAnyLower, OnHandAnyChange, OnHandAnyRise;

    protected override void WhenCreated()
    {
        // The handler may sit on a parent. Without one nothing is subscribed, which is why the
        // later methods test it for null.
        if ((handler = GetAbove<SocketHandlerBase>(includeInactive: true)) is null)
        {
            Log.Error($"CharacterContextualObject {Name} didn't find a SocketHandlerBase next to it or in parent.", this);
            StandDown();
            return;
        }

        handler.onOverSocketEnter += Entered;
        handler.onOverSocketExit += Exited;
        handler.onReceivingBySocket += Receiving;
        handler.onReceivedBySocket += Received;
        handler.onRemovedFromSocket += Removed;
    }

    /// <summary>A socket says nothing of what it held when the room was saved.</summary>
    protected override void WhenStarted()
    {
        // If Received came first, somebody is followed already, and a second Follow would send
        // Unsubscribed and Subscribed again.
        if (characterBase == null && handler.OrNull() is { InSocket: true }) Follow();
    }

    protected override void WhenDestroyed()
    {
        if (handler != null)
        {
            handler.onOverSocketEnter -= Entered;
            handler.onOverSocketExit -= Exited;
            handler.onReceivingBySocket -= Receiving;
            handler.onReceivedBySocket -= Received;
            handler.onRemovedFromSocket -= Removed;
        }

        // The character can outlive the thing and would go on calling it through its events.
        StopFollowing();
    }

    private void Entered(Socket socket, ZoneEventData zone, DraggableEventData draggable) => GetFirstEligibleModule(socket)?.Enter(socket);

    private void Exited(Socket socket, ZoneEventData zone, DraggableEventData draggable) => GetFirstEligibleModule(socket)?.Exit(socket);

    private void Receiving(Socket socket) => GetFirstEligibleModule(socket)?.Receiving(socket);

    private void Received(Socket socket)
    {
        // Follow comes first because the next lines need characterBase. It copies the hand as full
        // when the arm was bent in advance, so the flag is set back: with handLeft false, the next
        // report of a full left hand counts as a rise. For a heavy thing CharacterController
        // reports false, and no rise follows.
        Follow();

        // The arm has reached out for it before, but only now is the hand about to be full.
        if (ReferenceEquals(socket, characterBase.OrNull()?.socketData.handLeft)) handLeft = false;
        else if (ReferenceEquals(socket, characterBase.OrNull()?.socketData.handRight)) handRight = false;
        GetFirstEligibleModule(socket)?.Received(socket);
    }

    private void Removed(Socket socket)
    {
        // Unsubscribed thus goes out before the module's own Removed. The module is still found
        // afterwards, because the lookup starts from the socket and not from characterBase.
        StopFollowing();
        GetFirstEligibleModule(socket)?.Removed(socket);
    }

    /// <summary>
    /// Has a side effect: finding a module also sends the person to its two target events, so call
    /// it once for each moment. It gives null while this component is inactive, when the wearer is
    /// no CharacterBase, or when no module fits.
    /// </summary>
    private Module? GetFirstEligibleModule(Socket? socket)
    {
        if (!IsActiveAndEnabled || DraggableSocketHandler.FindWearer(socket) is not CharacterBase character) return null;
        if (Array.Find(modules, module => module.Fits(character)) is not { } chosen) return null;

        chosen.sendTargetTransform?.Invoke(character.Transform);
        chosen.sendTargetCharacter?.Invoke(character);
        return chosen;
    }

    private void Follow()
    {
        // Lets go of the previous character first, so that the listeners are never attached twice.
        StopFollowing();
        if ((characterBase = DraggableSocketHandler.FindWearer(handler!.CurrentSocket) as CharacterBase) is not { } character) return;

        character.onBodyStateChanged += BodyStateChanged;
        character.onHandsStateChanged += HandsStateChanged;
        (handLeft, handRight) = (character.handLeftFull, character.handRightFull);
        // Listeners hear of the person first and then at once of the current pose, standing
        // included, so they need not ask for it.
        Subscribed?.Invoke(character.Transform);
        BodyStateChanged(character, character.state);
    }

    private void StopFollowing()
    {
        // With nobody followed this does nothing, so callers need not check.
        if (characterBase.OrNull() is not { } character) return;

        character.onBodyStateChanged -= BodyStateChanged;
        character.onHandsStateChanged -= HandsStateChanged;
        // While the scene unloads designers' listeners are not told, but the handlers are detached
        // all the same.
        if (!GameObject.Scene.IsUnloading) Unsubscribed?.Invoke(character.Transform);
        characterBase = null;
    }

    private void BodyStateChanged(CharacterBase character, CharacterState state)
    {
        // A listener called earlier in the same round may have ended the following. The running
        // invocation of a delegate still reaches a handler removed meanwhile, so it is turned away
        // here.
        if (characterBase == null) return;

        // Any state other than sitting and sleeping is told as standing.
        var (wired, coded) = state switch
        {
            CharacterState.Sitting => (BodyStateSitting, OnBodyStateSitting),
            CharacterState.Sleeping => (BodyStateSleeping, OnBodyStateSleeping),
            _ => (BodyStateStanding, OnBodyStateStanding),
        };
        wired?.Invoke(character.Transform);
        coded?.Invoke();
    }

    /// <summary>When both hands change at once, "any" is told once, of the left one.</summary>
    private void HandsStateChanged(CharacterBase character, bool right, bool left)
    {
        if (characterBase == null) return;

        var person = character.Transform;
        // The character raises its event whenever an arm is posed, even with the same value, as on
        // a tap, so only a difference counts. The flags are updated after all listeners have run.
        var leftChanged = left != handLeft;
        if (leftChanged)
        {
            (left ? OnHandLeftRise : OnHandLeftLower)?.Invoke();
            (left ? OnHandAnyRise : OnHandAnyLower)?.Invoke();
            (left ? HandLeftRise : HandLeftLower)?.Invoke(person);
            (left ? HandAnyRise : HandAnyLower)?.Invoke(person);
            OnHandLeftChange?.Invoke();
            OnHandAnyChange?.Invoke();
            HandLeftChange?.Invoke(person);
            HandAnyChange?.Invoke(person);
        }

        if (right != handRight)
        {
            Tell(right ? OnHandRightRise : OnHandRightLower, right ? HandRightRise : HandRightLower);
            // If the left hand empties while the right one fills, only HandAnyLower is sent, and
            // HandAnyRise is not.
            if (!leftChanged) Tell(right ? OnHandAnyRise : OnHandAnyLower, right ? HandAnyRise : HandAnyLower);
            Tell(OnHandRightChange, HandRightChange);
            if (!leftChanged) Tell(OnHandAnyChange, HandAnyChange);
        }

        (handLeft, handRight) = (left, right);

        void Tell(Action? coded, FrameworkEventTransform? wired)
        {
            coded?.Invoke();
            wired?.Invoke(person);
        }
    }
}
