using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// While the thing is held over a socket, a copy sits there already and shows how it would look. The one in the hand is not seen
/// meanwhile: there is only one of it.
/// </summary>
public sealed class DraggablePreview : DraggableEventSubscriber, IPutToRest
{
    private const float InstantSnapDuration = 0.01f;

    public PreviewType previewType;
    public Transform? customClone;
    public PreviewDistribution distribution;

    /// <summary>Where the copy is made, before the socket takes it.</summary>
    public SelectParent selectParent;

    public int nth;

    /// <summary>The sockets that get a preview; none for all.</summary>
    public SocketTag?[] socketTags = [];

    /// <summary>None is shown for the socket that the thing is being taken out of.</summary>
    public bool dynamic = true;

    public bool instantSnap = true;

    /// <summary>What the socket holds is hidden meanwhile.</summary>
    public bool hideOthers = true;

    public bool active = true;

    private readonly List<Transform> previewGOs = [];
    private readonly List<GameObject> _hidden = [];
    private Socket? _shownIn;

    public enum PreviewType
    {
        Clone = 0,
        Custom = 1,
    }

    public enum PreviewDistribution
    {
        Single = 0,
        Multiple = 1,
    }

    public enum SelectParent
    {
        SocketParent = 0,
        NthParent = 1,

        /// <summary>The socket itself.</summary>
        Unique = 2,
    }

    /// <param name="socket">Where it is shown.</param>
    /// <param name="zoneEventData">Of the thing that is held there.</param>
    /// <param name="draggableEventData">The same.</param>
    /// <param name="socketHandler">What to copy, in place of what the settings say.</param>
    public void CreatePreviews(Socket socket, ZoneEventData? zoneEventData, DraggableEventData? draggableEventData, DraggableSocketHandler? socketHandler)
    {
        if (!Enabled || previewGOs.Count > 0) return;

        var substitute = previewType == PreviewType.Custom ? customClone.OrNull() : null;
        var model = socketHandler.OrNull() ?? (substitute is null ? Handler : substitute.Get<DraggableSocketHandler>());
        var preview = model is not null ? CreateDraggablePreview(socket, zoneEventData, draggableEventData, model)
            : substitute is not null ? CreateGameObjectPreview(socket.Transform, substitute)
            : null;
        if (preview == null) return;

        previewGOs.Add(preview!);
        _shownIn = socket;
        ShowInHand(false);
    }

    public Transform? CreateDraggablePreview(Socket socket, ZoneEventData? zoneEventData, DraggableEventData? draggableEventData, DraggableSocketHandler socketHandler)
    {
        if (socketHandler.HasTag(socket.tags) is null || !socket.CanReceive(socketHandler, zoneEventData, draggableEventData, null)) return null;

        var originParent = selectParent == SelectParent.Unique ? socket.Transform : GetOriginParent(socket.Transform);
        var copy = Copy(socketHandler, socketHandler.Transform.Position, Quaternion.Identity, originParent);
        PreviewSetup(copy.Transform);
        ShowAsLetGo(copy, socket);

        // Counted among the socket's things, it would fill the socket and drive off the very thing it stands for.
        var setting = new ReceivingSetting { ignoreMaxLimit = true, addToElementList = false, overrideTweenDuration = instantSnap ? InstantSnapDuration : 0 };
        socket.TryToReceive(copy, null, null, setting);
        if (hideOthers) HideWhatIsIn(socket);

        return copy.OrNull()?.Transform;
    }

    /// <summary>A mere picture, of which the socket knows nothing.</summary>
    public Transform CreateGameObjectPreview(Transform parent, Transform template)
    {
        var copy = Copy(template, parent);
        PreviewSetup(copy);
        (copy.LocalPosition, copy.LocalRotation, copy.GameObject.HideFlags) = (Vector3.Zero, Quaternion.Identity, DoNotSave);
        return copy;
    }

    public void PreviewSetup(Transform copy)
    {
        copy.Name = PreviewNames.For(copy.Name, hideOthers);
        copy.GameObject.SetActive(true);
        foreach (var body in copy.GetAllBelow<Rigidbody2D>()) body.Simulated = false;
    }

    public void DestroyPreviews()
    {
        if (previewGOs.Count == 0) return;

        Transform[] previews = [.. previewGOs];
        previewGOs.Clear();
        _shownIn = null;
        foreach (var thing in _hidden) thing.OrNull()?.SetActive(true);

        _hidden.Clear();
        ShowInHand(true);
        foreach (var preview in previews)
        {
            if (preview is not { IsLeaving: false }) continue;

            preview.Get<SocketHandlerBase>()?.DiscardFromCurrentSocket(drop: false);
            DestroyNow(preview.GameObject);
        }
    }

    public Transform? GetOriginParent(Transform socket) => selectParent == SelectParent.NthParent ? socket.GetNthParent(nth) : socket.Parent;

    void IPutToRest.PutToRest() => DestroyPreviews();

    void IPutToRest.LetGoOf(GameObject leaving)
    {
        if (previewGOs.Exists(preview => preview != null && preview.IsChildOf(leaving))) DestroyPreviews();
    }

    protected override void WhenStarted() => active = !(dynamic && Handler is { InSocket: true });

    protected override void WhenDestroyed()
    {
        if (!GameObject.Scene.IsUnloading) DestroyPreviews();

        base.WhenDestroyed();
    }

    protected override void OnSocketEnter(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (active && Owner is { WasDragged: true } && Concerns(socket) && IsMeant(socket)) CreatePreviews(socket, zoneEventData, draggableEventData, null);
    }

    /// <summary>Between a head and a hand, or between two heads, it is seen where it will go.</summary>
    protected override void OnZoneStay(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (zoneEventData.Zone.OrNull()?.Get<Socket>() is not { } socket) return;

        if (ReferenceEquals(_shownIn, socket) && !IsMeant(socket)) TakeBackIntoHand(socket);
        else if (previewGOs.Count == 0 && IsMeant(socket)) OnSocketEnter(socket, zoneEventData, draggableEventData);
    }

    protected override void OnSocketExit(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Concerns(socket)) return;

        if (_shownIn is null || ReferenceEquals(_shownIn, socket)) TakeBackIntoHand(socket);
        active = true;
    }

    protected override void OnPointerUp(UpInputData inputData) => Handler?.SeenIn = null;

    protected override void OnSocketReceived(Socket socket)
    {
        if (dynamic) active = false;
    }

    /// <summary>From a hook, or pushed off a head, it will never be heard leaving a socket of the right kind.</summary>
    protected override void OnSocketRemove(Socket socket) => active |= !Concerns(socket) || Owner is not { IsInHand: true };

    /// <summary>Nor when it is snatched off too quickly to hover there.</summary>
    protected override void OnZoneExit(ZoneEventData zoneEventData, DraggableEventData draggableEventData) =>
        active |= Owner is { WasDragged: true } && zoneEventData.Zone.OrNull()?.Get<Socket>() is { } socket && socket.HasTag(socketTags);

    /// <summary>The copy was made of a thing in a hand: larger, swinging and in front of everything.</summary>
    private static void ShowAsLetGo(DraggableSocketHandler copy, Socket socket)
    {
        copy.SetLocalScale(1);
        if (copy.Transform.ChildCount > 0) copy.Transform.GetChild(0).ResetLocal();

        if (copy.Get<SortingGroup>() is not { } group) return;

        group.SetInteractiveSortingLayer();
        group.SortingOrder = socket.Count;
    }

    private bool IsMeant(Socket socket) => Handler is not { } handler || ReferenceEquals(handler.Meant, socket);

    private void TakeBackIntoHand(Socket socket)
    {
        var seenAt = previewGOs.Find(static preview => preview != null)?.Position;
        DestroyPreviews();
        if (seenAt is not { } place || Owner is not { } owner) return;

        if (!owner.IsBeingLetGo)
        {
            owner.GlideFrom(place);
            return;
        }

        Handler?.SeenIn = socket;
        Look?.ResetLocal();
    }

    private Transform? Look => Owner is { Transform: { ChildCount: > 0 } thing } ? thing.GetChild(0) : null;

    private void ShowInHand(bool shown) => Look?.GameObject.SetActive(shown);

    private bool Concerns(Socket socket) => socketTags.Length == 0 || socket.HasTag(socketTags);

    private void HideWhatIsIn(Socket socket)
    {
        // What another finger has taken hold of has to stay in sight.
        _hidden.AddRange(socket.elements
            .Where(static held => held != null && held.GameObject.IsActive && held.Get<Draggable>() is not { IsInHand: true })
            .Select(static held => held.GameObject));
        foreach (var thing in _hidden) thing.SetActive(false);
    }
}
