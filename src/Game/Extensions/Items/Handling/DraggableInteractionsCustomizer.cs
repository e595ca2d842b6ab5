/*
 * While the thing is held, each hold event searches a circle for colliders, and the first to pass
 * the conditions becomes the target and sets off the modules through ExecuteModules. RevertModules
 * undoes them when the circle is empty, on pointer up, on a zone exit or when the time limit runs
 * out. Two flags carry the state: _started blocks a second start, and _shouldDispatchEndEvent
 * marks modules still to be undone. Stop clears both, while RevertModules alone leaves _started
 * set.
 */
using Framework.ActionModules;
using Framework.Core;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>A tool that works on what it is held over: it snaps to it, tilts, and pours particles with a sound.</summary>
public sealed class DraggableInteractionsCustomizer : Behaviour, IPutToRest, IMovesLook
{
    private const float NoLimit = -1;

    /// <summary>Where it looks for targets, from its own place.</summary>
    public Vector3 raycastOffset;

    /// <summary>How far around that.</summary>
    public float raycastSize = 0.3f;

    /// <summary>A layer that only its targets lie on: it keeps working for as long as it finds anything there.</summary>
    public LayerMask layerMask;

    /// <summary>The source is the tool.</summary>
    public RawConditions.Block? rawConditions = new();

    public bool useSnapModule = true;
    public ModuleDraggableSnap snapModule = new();
    public bool useTransformModule = true;
    public ActionModuleTransformRotation rotationModule = new();
    public ParticleSystemEntity? particleSystemEntity;
    public AudioClip? sound;
    public bool soundIs3D = true;
    public bool soundLoop;
    public float rotationModuleDuration = 0.2f;
    public float rotationModuleDelay = 0.1f;
    public float particleAndSoundDelay = 0.2f;

    /// <summary>Seconds after which it stops by itself, until it is taken away; -1 for never.</summary>
    public float executeDurationLimit = NoLimit;

    /// <summary>Gets the target.</summary>
    public FrameworkEventTransform ended = new();

    /// <inheritdoc cref="ended"/>
    public FrameworkEventTransform started = new();

    /// <inheritdoc cref="ended"/>
    public FrameworkEventTransform rotationEnded = new();

    private readonly ActionModuleParticleSystemControl _particleSystemController = new();
    private Draggable? _draggable;

    /// <summary>It has found a target and has not been taken away since.</summary>
    private bool _started;

    /// <summary>There is something to undo.</summary>
    private bool _shouldDispatchEndEvent;

    /// <summary>
    /// Kept after a stop, because the end events still have to name it; the next start overwrites
    /// it.
    /// </summary>
    private Transform? _currentHitTarget;
    private Transform? _spritesChild;

    public delegate void Delegate(Component? target);

    public event Delegate? OnEnd;
    public event Delegate? OnRotationEnd;
    public event Delegate? OnStart;

    public AudioController? AudioController { get; private set; }

    /// <summary>
    /// Turn is still reported after the undoing has begun, for as long as the rotation module has a
    /// tween start time other than 0.
    /// </summary>
    LookParts IMovesLook.MovedParts =>
        (snapModule.IsMoving ? LookParts.Place : LookParts.None)
        | (useTransformModule && (_shouldDispatchEndEvent || rotationModule.tweenStartTime != 0) ? LookParts.Turn : LookParts.None);

    private Transform? Particles => particleSystemEntity.OrNull()?.particleSystem.Transform;

    public void ExecuteModules()
    {
        if (!Enabled || _spritesChild is null) return;

        // Set before the listeners are told, or a listener that calls RevertModules would find
        // nothing to undo.
        _shouldDispatchEndEvent = true;
        if (useSnapModule && _currentHitTarget != null) snapModule.Lock(_spritesChild, _currentHitTarget!, null);
        if (useTransformModule) rotationModule.Execute(_spritesChild, rotationModuleDuration, rotationModuleDelay);
        if (Particles is { } particles) _particleSystemController.Execute(particles, 0, particleAndSoundDelay);
        if (AudioController.OrNull() is { IsPlaying: false } player) player.Play(particleAndSoundDelay);
        // With a limit of 2 the modules are undone after 2 seconds, but _started stays true, so
        // holding on over the same target does not set them off again.
        if (executeDurationLimit != NoLimit) CallLater(nameof(RevertModules), executeDurationLimit);

        // Last of all: listeners may refuse by undoing it.
        Tell(started, OnStart);
    }

    public void RevertModules()
    {
        // Stop comes here on every hold event that finds nothing, so without this check the end
        // would be told again and again.
        if (!_shouldDispatchEndEvent) return;

        _shouldDispatchEndEvent = false;
        // A timed call left over from this run could otherwise cut the next one short.
        CancelCall(nameof(RevertModules));
        if (useSnapModule) snapModule.Unlock();
        // No delay on the way back: with the defaults the tilt waits 0.1 seconds and takes 0.2,
        // while its return takes 0.2 from now.
        if (useTransformModule) rotationModule.Revert(_spritesChild, rotationModuleDuration, 0);
        if (Particles is { } particles) _particleSystemController.Revert(particles, 0, 0);

        AudioController.OrNull()?.Stop();
        Tell(ended, OnEnd);
    }

    void IPutToRest.PutToRest()
    {
        // Has to come first: it starts the way back, which the next two lines then bring to its
        // end at once.
        Stop();
        _spritesChild.OrNull()?.KillTweens(complete: true);
        _particleSystemController.Complete();
    }

    protected override void WhenStarted()
    {
        // Giving up here or below leaves _draggable and _spritesChild null, so ExecuteModules does
        // nothing and WhenDestroyed has nothing to unhook.
        if (Get<Draggable>() is not { } item)
        {
            Log.Warning($"{GetType().FullName} no draggable component detected on <b>{Name}</b>. No actions will be applied!", this);
            return;
        }

        if (Transform.ChildCount == 0)
        {
            Log.Warning($"{GetType().FullName} draggable has no Sprites transform child! <b>{Name}</b>", this);
            return;
        }

        (_draggable, _spritesChild) = (item, Transform.GetChild(0));
        AudioController = this.KeepSound(sound, soundLoop);
        AudioController?.is3D = soundIs3D;
        item.onPointerHold += Draggable_OnPointerHold;
        item.onPointerUp += Draggable_OnPointerUp;
        item.onZoneExit += Draggable_onZoneExit;
        rotationModule.OnExecuteEnd += TransformModule_OnExecuteEnd;
    }

    protected override void WhenDestroyed()
    {
        if (_draggable == null) return;

        _draggable.onPointerHold -= Draggable_OnPointerHold;
        _draggable.onPointerUp -= Draggable_OnPointerUp;
        _draggable.onZoneExit -= Draggable_onZoneExit;
    }

    private void Draggable_OnPointerHold(HoldInputData inputData)
    {
        // Switched off, it neither starts nor follows, but pointer up and zone exit still stop
        // what is running.
        if (!Enabled) return;

        using var found = PooledList<Collider2D>.Rent();
        Stage.Current.Physics.OverlapCircle(Transform.Position + raycastOffset, raycastSize, layerMask, found.Items);
        if (found.Items.Count == 0) Stop();
        else if (!_started) StartOnFirst(found.Items);
        else if (useSnapModule) snapModule.Update();
    }

    private void StartOnFirst(List<Collider2D> found)
    {
        foreach (var collider in found)
        {
            // Missing conditions let everything pass, since null is not equal to false. They are
            // asked only before a start; if all colliders fail, the next hold event tries again.
            if (collider == null || rawConditions?.Check(GameObject, collider.GameObject) == false) continue;

            (_started, _currentHitTarget) = (true, collider.Transform);
            ExecuteModules();
            return;
        }
    }

    private void Draggable_OnPointerUp(UpInputData inputData) => Stop();

    private void Draggable_onZoneExit(ZoneEventData zoneEventData, DraggableEventData draggableEventData) => Stop();

    private void TransformModule_OnExecuteEnd()
    {
        if (useTransformModule) Tell(rotationEnded, OnRotationEnd);
    }

    private void Stop()
    {
        _started = false;
        RevertModules();
    }

    private void Tell(FrameworkEventTransform? wired, Delegate? inCode)
    {
        // Listeners wired in the settings hear it before those in code. The target is null if
        // ExecuteModules was called from outside before one was found.
        wired?.Invoke(_currentHitTarget!);
        inCode?.Invoke(_currentHitTarget);
    }
}
