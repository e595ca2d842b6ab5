using Framework.Utility;

namespace Framework.Core.Sockets;

/// <summary>
/// A place that takes things, holds them and lets them go: a plate, a hook, a hand, a mouth. Its zone tells it what is
/// carried over it and dropped there. What it holds are its elements, the oldest first.
/// </summary>
public partial class Socket : Behaviour, IHoldGameObject
{
    public FrameworkEvent draggableEnter = new();
    public FrameworkEvent draggableExit = new();
    public FrameworkEvent draggableDrag = new();
    public FrameworkEvent draggableStay = new();
    public FrameworkEvent draggableDrop = new();
    public FrameworkEvent handlerReceiving = new();
    public FrameworkEvent handlerReceived = new();
    public FrameworkEvent handlerRemoved = new();
    public FrameworkEvent showContent = new();
    public FrameworkEvent hideContent = new();

    /// <summary>Gets the item that comes over it or leaves.</summary>
    public FrameworkEventTransform SendEnterExitTarget = new();

    /// <summary>Gets the item when it is taken, is in its place, and when it is let go.</summary>
    public FrameworkEventTransform SendReceiveRemoveTarget = new();

    /// <summary>Gets an item that leans towards it.</summary>
    public FrameworkEventTransform SendSnapPreviewTarget = new();

    /// <summary>May it take a thing?</summary>
    [NotSaved]
    public Interogation<SocketHandlerBase, ZoneEventData?, DraggableEventData?> shouldReceiveSocketHandler = new();

    [NotSaved]
    public Interogation<SocketHandlerBase> shouldRemoveSocketHandler = new();

    public Zone? zone;

    /// <summary>When there are any, a thing must overlap one of them to be taken from a hand.</summary>
    public Collider2D[] colliders = [];

    public List<SocketHandlerBase> elements = [];

    /// <summary>Below 0 any number, 0 none.</summary>
    public int maxAcceptedItems = -1;

    /// <summary>When it is full, the oldest thing makes room for a new one.</summary>
    public bool discardOldestItem;

    public ReceivingRestrictions receivingRestrictions;
    public bool snapSocketHandlers = true;

    /// <summary>Things may lean towards it while they are held over it.</summary>
    public bool allowSnapPreview = true;

    public SocketTag?[] tags = [];
    public ReceiveData receiveData = new();

    [Saved]
    private bool firstStart = true;

    [Saved]
    private bool disableElements;

    [Saved]
    private List<Rigidbody2D> nonsimulatedElements = [];

    private SocketHandlerBase? _currentReceivingHandlerBase;

    public delegate void SocketHandlerBaseDelegate(Socket socket, SocketHandlerBase? socketHandlerBase);

    public delegate void SocketReceivingHandlerBaseDelegate(Socket socket, SocketHandlerBase socketHandlerBase, ReceiveData receiveData);

    public delegate void SocketHandlerFullEventDelegate(
        Socket socket, SocketHandlerBase socketHandlerBase, ZoneEventData zoneEventData, DraggableEventData draggableEventData);

    public delegate void SocketDelegate(Socket socket);

    /// <summary>Where a thing must lie to be taken.</summary>
    [Flags]
    public enum ReceivingRestrictions
    {
        ItemIsInside = 1,
        PivotIsInside = 2,
        DontUseThis = 4,
        FitsInside = 8,
    }

    public enum RemoveItemOptions
    {
        First = 0,
        Last = 1,
        Random = 2,
    }

    public event SocketDelegate? OnEnabled;

    public event SocketDelegate? OnDisabled;

    public int Count => elements.Count;

    public bool IsFull => maxAcceptedItems >= 1 && Count >= maxAcceptedItems;

    /// <summary>What it takes now has always been in it, so nothing is to be heard.</summary>
    internal bool IsBeingFilled { get; private set; }

    /// <summary>While set, its things take no part in physics: they rest in a closed drawer.</summary>
    public bool DisableElements
    {
        get => disableElements;
        set
        {
            disableElements = value;
            if (value) DisableAllElements();
            else EnableAllElements();
        }
    }

    public void DisableAllElements() => SetSimulated(false);

    public void EnableAllElements() => SetSimulated(true);

    public void ActivateAllElements() => ActivateAllElements([]);

    public void ActivateAllElements(SocketHandlerBase[] ignore) => SetElementsActive(true, ignore);

    public void DeactivateAllElements() => DeactivateAllElements([]);

    public void DeactivateAllElements(SocketHandlerBase[] ignore) => SetElementsActive(false, ignore);

    public void ShowSprites()
    {
        SetSpritesActive(true);
        showContent?.Invoke();
    }

    public void HideSprites()
    {
        SetSpritesActive(false);
        hideContent?.Invoke();
    }

    public bool HasTag(SocketTag? socketTag)
    {
        foreach (var tag in tags)
        {
            if (tag is not null && tag.Name == socketTag?.Name) return true;
        }

        return false;
    }

    public bool HasTag(SocketTag?[]? socketTags)
    {
        foreach (var tag in socketTags ?? [])
        {
            if (HasTag(tag)) return true;
        }

        return false;
    }

    /// <inheritdoc cref="SocketTag.IsCalled"/>
    public bool HasTag(string? socketTagName, bool exactComparison) =>
        socketTagName is not null && Array.Exists(tags, tag => tag is not null && tag.IsCalled(socketTagName, exactComparison));

    /// <summary>Listens to another zone from now on.</summary>
    public virtual Zone? SwapZone(Zone? newZone)
    {
        ListenToZone(false);
        zone = newZone;
        ListenToZone(true);
        return zone;
    }

    /// <summary>
    /// Takes what designers have put into it, once, silently and without a visible movement. Its first frame does that, unless a
    /// prop whose first frame comes earlier has to know.
    /// </summary>
    public void TakeStock()
    {
        if (!firstStart || !Enabled) return;

        firstStart = false;
        IsBeingFilled = true;
        var volume = receiveData.receiveVolume;
        receiveData.receiveVolume = 0;
        foreach (var handler in GetAllBelow<DraggableSocketHandler>(includeInactive: true))
        {
            if (!ReferenceEquals(handler.Transform.Parent, Transform) || elements.Contains(handler)) continue;

            TryToReceive(handler, null, null, ReceivingSetting.DisableTweens);
        }

        receiveData.receiveVolume = volume;
        IsBeingFilled = false;
    }

    protected override void WhenDesigned()
    {
        receiveData.snapTransform = Transform;
        if (zone == null) zone = GetAbove<Zone>(includeInactive: true);
    }

    protected override void WhenCreated()
    {
        if (elements.RemoveAll(static element => element == null) > 0) DispatchRemovedEvent(null);
        if (zone == null) Log.Warning($"{GetType().FullName} No Zone found on <b>{Name}</b>!", this);
        else ListenToZone(true);
    }

    protected override void WhenStarted() => TakeStock();

    protected override void WhenEnabled()
    {
        var resting = nonsimulatedElements.ToArray();
        nonsimulatedElements.Clear();
        foreach (var body in resting)
        {
            if (body != null) body.Simulated = true;
        }

        OnEnabled?.Invoke(this);
    }

    protected override void WhenDisabled()
    {
        if (GameObject.Scene.IsUnloading) return;

        EndHovers();
        foreach (var element in elements)
        {
            if (element.OrNull()?.Get<Rigidbody2D>() is not { Simulated: true } body) continue;

            nonsimulatedElements.Add(body);
            body.Simulated = false;
        }

        OnDisabled?.Invoke(this);
    }

    protected override void WhenDestroyed() => ListenToZone(false);

    /// <summary>Whether a thing takes part in physics. One that is carried about gets its body back when it is let go.</summary>
    private static void SetSimulated(SocketHandlerBase? handler, bool simulated)
    {
        if (handler.OrNull()?.Get<Rigidbody2D>() is not { } body || body.Simulated == simulated) return;
        if (simulated && handler!.Get<Draggable>() is { IsCarried: true }) return;

        body.Simulated = simulated;
    }

    private void SetSimulated(bool simulated)
    {
        foreach (var element in elements) SetSimulated(element, simulated);
    }

    private void SetElementsActive(bool active, SocketHandlerBase[] ignore)
    {
        foreach (var element in elements.ToArray())
        {
            if (element != null && !ignore.Contains(element)) element.GameObject.SetActive(active);
        }
    }

    private void SetSpritesActive(bool active)
    {
        foreach (var renderer in GetAllBelow<SpriteRenderer>(includeInactive: true)) renderer.GameObject.SetActive(active);
    }

    /// <summary>What it holds does not hide it from the next thing; a shut door does, full or empty.</summary>
    private bool CanBeHiddenBy(IReadOnlyList<IBlocker> covers)
    {
        for (var i = 0; i < covers.Count; i++)
        {
            if (covers[i] is not Component cover || !IsHeldInZone(cover)) return true;
        }

        return false;
    }

    /// <summary>Several sockets may share the zone.</summary>
    private bool IsHeldInZone(Component part)
    {
        for (var at = part.Transform; at is not null; at = at.Parent)
        {
            if (at.Get<SocketHandlerBase>()?.CurrentSocket is { } holder && (ReferenceEquals(holder.zone, zone) || holder.IsHandOf(Transform.Parent))) return true;
        }

        return false;
    }

    /// <summary>A mitten goes on whatever the hand holds.</summary>
    private bool IsHandOf(Transform? arm) =>
        ReferenceEquals(Transform.Parent, arm) && (HasTag(SocketTagValues.CHARACTER_HAND_LEFT) || HasTag(SocketTagValues.CHARACTER_HAND_RIGHT));

    private void ListenToZone(bool listen)
    {
        if (zone == null) return;

        zone.onDraggableEnter -= OnDraggableEnter;
        zone.onDraggableExit -= OnDraggableExit;
        zone.onDraggableStay -= OnDraggableStay;
        zone.onDraggableDrag -= OnDraggableDrag;
        zone.onDraggableDrop -= OnDraggableDrop;
        zone.SwitchedOff -= EndHovers;
        zone.canBeBlocked -= CanBeHiddenBy;
        if (!listen) return;

        zone.onDraggableEnter += OnDraggableEnter;
        zone.onDraggableExit += OnDraggableExit;
        zone.onDraggableStay += OnDraggableStay;
        zone.onDraggableDrag += OnDraggableDrag;
        zone.onDraggableDrop += OnDraggableDrop;
        zone.SwitchedOff += EndHovers;
        zone.canBeBlocked += CanBeHiddenBy;
    }
}
