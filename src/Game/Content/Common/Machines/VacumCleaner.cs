using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>While it runs, it looks under itself again and again and takes one piece of litter off the floor. It does not move by itself.</summary>
public class VacumCleaner : Behaviour
{
    /// <summary>Where it sucks.</summary>
    public Transform? target;

    /// <summary>What it does not see; left out, its own object.</summary>
    public Transform? vaccumSelf;

    public float radius = 0.1f;
    public bool started;

    /// <summary>Seconds between two looks.</summary>
    public float delay = 3;

    public LayerMask whatToHit;
    public SocketTag? trashTag;

    /// <summary>What has one of these is safe.</summary>
    public SocketTag?[] socketTagIgnore = [];

    public FrameworkEvent onSucc = new();
    public FrameworkEvent OnStarted = new();
    public FrameworkEvent OnStopped = new();

    private readonly List<CastHit> _hits = [];
    private CharacterController? caracter;
    private bool firstStart;

    public void SetStarted(bool start)
    {
        started = start;
        UpdateStarted();
    }

    /// <summary>Starts if somebody rides on it; stops if somebody did.</summary>
    public void CheckCharacter(bool start)
    {
        var hadRider = caracter is not null;
        caracter = start ? GetBelow<CharacterController>() : null;
        if (start ? caracter is not null && !started : hadRider) SetStarted(start);
    }

    public void UpdateSucc()
    {
        if (!started)
        {
            CancelCall(nameof(UpdateSucc));
            return;
        }

        _hits.Clear();
        Stage.Current.Physics.CastCircle(target!.Position, radius, Vector2.Zero, 0, whatToHit, _hits);
        foreach (var hit in _hits)
        {
            var thing = hit.Collider;
            if (thing.Transform == vaccumSelf) continue;
            if (thing.Get<Clickable>() is not null) return;
            if (thing.Get<CharacterController>() is not null || thing.Get<DraggableSocketHandler>() is not { } handler || !IsLitter(handler)) continue;

            handler.draggable!.DestroyMe(forever: false, scaleDown: true, deactivate: true);
            onSucc?.Invoke();
            return;
        }
    }

    protected override void WhenStarted()
    {
        if (vaccumSelf == null) vaccumSelf = Transform;
        caracter = GetBelow<CharacterController>();
        UpdateStarted();
    }

    private void UpdateStarted()
    {
        if (!started) CancelCall(nameof(UpdateSucc));
        else if (!IsCallPending(nameof(UpdateSucc))) CallRepeatedly(nameof(UpdateSucc), delay, delay);

        var wasApplied = firstStart;
        firstStart = true;
        if (started) OnStarted?.Invoke();
        else if (wasApplied) OnStopped?.Invoke();
    }

    private bool IsLitter(DraggableSocketHandler thing)
    {
        if (thing.Transform.Parent?.GameObject.Layer is not { } layer || thing.HasTag(trashTag, includeDisabled: false) is null) return false;

        Log.Info($"l2={Layers.NameOf(layer)} l={layer}={GameLayers.Floor}", this);
        return layer == GameLayers.Floor && thing.HasTag(socketTagIgnore) is null;
    }
}
