using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Shows other parts of a thing in the hand, in the air, on the floor or in a socket: the poses of a cat.</summary>
public class DraggableContextualObject : DraggableEventSubscriber
{
    /// <summary>The most important first.</summary>
    public Module[] modules = [];

    private Module? currentModule;

    /// <summary>This hold has shown the pose for the hand already.</summary>
    private bool isDragged;

    /// <summary>The first pose of a visit is silent.</summary>
    private bool firstAct = true;

    private Module.Type Unheld => Owner is { IsInHand: true } ? Module.Type.InHand : Module.Type.InAir;

    /// <summary>Shows the special pose.</summary>
    public void RefreshModules() => RefreshModules(Module.Type.Special, Handler?.CurrentSocket);

    public void RefreshModules(Module.Type currentType, Socket? socket)
    {
        // Poses may share a part: those after the one that shows it leave it alone.
        Component? shown = null;
        var isFound = false;
        foreach (var module in modules)
        {
            if (module.target.All(part => isFound && ReferenceEquals(part, shown)) || !module.Refresh(Owner, currentType, socket)) continue;

            shown = module.target.First(part => !isFound || !ReferenceEquals(part, shown));
            isFound = true;
            MakeCurrent(module);
        }

        if (isFound || GetDefault() is not { } fallback) return;

        fallback.Refresh(Owner, active: true, socket);
        MakeCurrent(fallback);
    }

    public Module? GetDefault() =>
        (Owner is { IsInHand: true } ? Array.Find(modules, static module => module.type == Module.Type.InHand) : null)
        ?? Array.Find(modules, static module => module.type == Module.Type.Default);

    /// <param name="index">The pose to show, whatever is going on.</param>
    /// <param name="force">It is announced even if it is shown already.</param>
    public void SetContext(int index, bool force)
    {
        if (index < 0 || index >= modules.Length) return;

        var chosen = modules[index];
        foreach (var module in modules)
        {
            if (module != chosen) module.Refresh(Owner, active: false, null);
        }

        chosen.Refresh(Owner, active: true, null);
        if (force || chosen != currentModule) chosen.ActActive(firstAct, Transform);

        currentModule = chosen;
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Owner?.onRespawned += Draggable_OnRespawned;
    }

    protected override void WhenDestroyed()
    {
        Owner?.onRespawned -= Draggable_OnRespawned;
        base.WhenDestroyed();
    }

    protected override void OnPointerUp(UpInputData inputData) => isDragged = false;

    protected override void OnPointerDrag(DragInputData inputData)
    {
        if (!isDragged) RefreshModules(Module.Type.InHand, null);

        isDragged = true;
    }

    /// <summary>A mere touch finds sockets too, and must not wake a sleeping cat.</summary>
    protected override void OnSocketEnter(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (Owner is { WasDragged: true }) RefreshModules(Module.Type.OverSocket, socket);
    }

    protected override void OnSocketExit(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData) => RefreshModules(Unheld, null);

    protected override void OnSocketReceiving(Socket socket) => RefreshModules(Module.Type.InSocket, socket);

    protected override void OnSocketRemove(Socket socket) => RefreshModules(Unheld, null);

    protected override void OnGroundDropped(Contact contact) => RefreshModules(Module.Type.OnFloor, null);

    protected override void OnGroundPlaced(PlacementCollider placement) => RefreshModules(Module.Type.OnFloor, null);

    protected override void OnDroppedInAir() => RefreshModules(Module.Type.InAir, null);

    /// <summary>It comes back without a landing, and would keep the pose that it vanished in.</summary>
    private void Draggable_OnRespawned(Draggable thing)
    {
        if (Enabled && Handler is not { InSocket: true }) RefreshModules(thing.IsFalling ? Module.Type.InAir : Module.Type.OnFloor, null);
    }

    private void MakeCurrent(Module module)
    {
        if (module == currentModule) return;

        currentModule = module;
        module.ActActive(firstAct, Transform);
        firstAct = false;
    }

    /// <summary>One pose, and when it is shown.</summary>
    [Serializable]
    public class Module
    {
        public Type type;

        /// <summary>A transform stands for its whole object; other components are enabled and disabled.</summary>
        public Component?[] target = [];

        /// <summary>Where a socket is concerned, it must have one of these, if there are any.</summary>
        public SocketTag?[] socketTags = [];

        /// <summary>The source is the thing, the target the socket.</summary>
        public RawConditions.Block? conditions;

        /// <summary>What fingers touch in this pose.</summary>
        public Collider2D? draggableCollider;

        public AudioClip? audio;
        public FrameworkEvent? events;

        public enum Type
        {
            /// <summary>When no other fits.</summary>
            Default = 0,
            InHand = 1,
            OverSocket = 2,
            InSocket = 3,
            OnFloor = 4,
            InAir = 5,
            Special = 6,
        }

        /// <summary>Shows or hides its parts; true when it fits.</summary>
        public bool Refresh(Draggable? draggable, Type currentType, Socket? socket)
        {
            var fits = type == currentType
                && (socket is null || socketTags.Length == 0 || socket.HasTag(socketTags))
                && conditions?.Check(draggable?.GameObject, socket?.GameObject) != false;
            Refresh(draggable, fits, socket);
            return fits;
        }

        public void Refresh(Draggable? draggable, bool active, Socket? socket)
        {
            foreach (var part in target)
            {
                if (part.OrNull() is Transform whole) whole.GameObject.SetActive(active);
                else if (part.OrNull() is Behaviour behaviour) behaviour.Enabled = active;
            }

            if (active && draggableCollider != null) draggable?.SetCollider(draggableCollider!);
        }

        public void ActActive(bool firstTime, Transform thing)
        {
            events?.Invoke();
            if (!firstTime) thing.PlayHere(audio);
        }
    }
}
