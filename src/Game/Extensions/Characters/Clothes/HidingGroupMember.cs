using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>While its thing is in a socket, it hides what that covers: a wig hides the hair.</summary>
public class HidingGroupMember : Behaviour
{
    /// <summary>Those it has joined in the present socket.</summary>
    public List<HidingGroup> hidingGroups = [];

    public SelectParent parent;

    /// <summary>For <see cref="SelectParent.NthParent"/>: only children with this in their name are searched.</summary>
    public string? byName;

    public int nth;
    public bool sensitiveSearch;

    /// <summary>When there are any, only objects with one of these components are hidden.</summary>
    [SavedLast]
    public SerializableType[] hideTypes = [];

    /// <summary>When there are any, only objects with one of these in their name are hidden.</summary>
    public string[] hideNames = [];

    private SocketHandlerBase? socketHandler;

    /// <summary>Whose children are hidden.</summary>
    public enum SelectParent
    {
        /// <summary>Those of the socket's parent.</summary>
        CurrentParent = 0,

        /// <summary>Those of the children of an object <see cref="nth"/> levels above the socket.</summary>
        NthParent = 1,

        /// <summary>Those of the socket.</summary>
        Self = 2,
    }

    public static HidingGroupMember Apply(GameObject thing, SelectParent parent, IEnumerable<Type>? hideTypes, IEnumerable<string>? hideNames)
    {
        var member = thing.Add<HidingGroupMember>();
        member.parent = parent;
        member.hideTypes = [.. (hideTypes ?? []).Select(static type => new SerializableType { SerializedType = type })];
        member.hideNames = [.. hideNames ?? []];
        return member;
    }

    public List<Transform> GetTarget(Transform origin) => parent switch
    {
        SelectParent.Self => [origin],
        SelectParent.NthParent => [.. origin.GetNthParent(nth)?.Children.Where(IsSearched) ?? []],
        _ => origin.Parent is { } above ? [above] : [],
    };

    public void OnReceivedBySocket(Socket socket)
    {
        foreach (var covered in GetTarget(socket.Transform).SelectMany(static target => target.Children).Where(IsCovered).ToArray())
        {
            hidingGroups.Add(HidingGroup.AddTransformToHidingGroup(covered, Transform));
        }
    }

    public void OnRemovedFromSocket(Socket? socket)
    {
        foreach (var group in hidingGroups) group.OrNull()?.Remove(Transform);
        hidingGroups.Clear();
    }

    protected override void WhenCreated()
    {
        if ((socketHandler = Get<SocketHandlerBase>()) is null) return;

        socketHandler.onReceivedBySocket += OnReceivedBySocket;
        socketHandler.onRemovedFromSocket += OnRemovedFromSocket;
    }

    protected override void WhenDestroyed()
    {
        OnRemovedFromSocket(null);
        if (socketHandler == null) return;

        socketHandler.onReceivedBySocket -= OnReceivedBySocket;
        socketHandler.onRemovedFromSocket -= OnRemovedFromSocket;
    }

    private bool IsSearched(Transform child) => string.IsNullOrEmpty(byName)
        || (sensitiveSearch ? child.Name == byName || child.Name.ToLowerInvariant().Contains(byName, StringComparison.Ordinal) : child.IsCalledLike(byName));

    private bool IsCovered(Transform child) =>
        (hideTypes.Length == 0 || Array.Exists(hideTypes, kind => kind?.SerializedType is { } type && child.GameObject.Get(type) is not null))
        && (hideNames.Length == 0 || Array.Exists(hideNames, child.IsCalledLike));
}
