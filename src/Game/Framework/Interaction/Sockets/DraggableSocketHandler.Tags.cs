namespace Framework.Core.Sockets;

/// <summary>The kinds of sockets an item fits, and what each kind does to it.</summary>
public partial class DraggableSocketHandler
{
    /// <summary>The first entry for one of the tags, enabled or not.</summary>
    public TagData? HasTag(SocketTag?[]? socketTags)
    {
        foreach (var tag in socketTags ?? [])
        {
            if (HasTag(tag, includeDisabled: true) is { } entry) return entry;
        }

        return null;
    }

    public TagData? HasTag(SocketTag? socketTag, bool includeDisabled)
    {
        foreach (var entry in tagData ?? [])
        {
            if ((includeDisabled || entry.enabled) && entry.tag is not null && entry.tag.Name == socketTag?.Name) return entry;
        }

        return null;
    }

    /// <inheritdoc cref="SocketTag.IsCalled"/>
    public TagData? HasTag(string? socketTagName, bool exactComparison) =>
        string.IsNullOrEmpty(socketTagName) ? null : Array.Find(tagData ?? [], entry => entry.tag is { } tag && tag.IsCalled(socketTagName, exactComparison));

    /// <summary>The first entry whose tag the socket carries, enabled or not: its effects count there.</summary>
    public TagData? GetTagData(Socket socket) => FindEntry(socket, includeDisabled: true);

    public TagData? GetTagData(SocketTag? socketTag) => Array.Find(tagData, entry => entry.tag == socketTag);

    internal override int OrderIn(Socket socket)
    {
        var order = 0f;
        if (GetTagData(socket) is { } entry) GetEffectValue(entry, EffectModule.Type.Order, ref order);
        return (int)order;
    }

    public void SetActiveTagData(SocketTag tag, bool active)
    {
        if (HasTag(tag, includeDisabled: true) is { } entry) entry.enabled = active;
    }

    /// <summary>Leaves the value alone when there is no such effect.</summary>
    public static bool GetEffectValue(TagData data, EffectModule.Type type, ref float value, bool second = false)
    {
        if (Find(data, type) is not { } effect) return false;

        value = effect.value.x;
        return true;
    }

    /// <inheritdoc cref="GetEffectValue(TagData, EffectModule.Type, ref float, bool)"/>
    public static bool GetEffectValue(TagData data, EffectModule.Type type, ref Vector2 value, bool second = false)
    {
        if (Find(data, type) is not { } effect) return false;

        value = effect.value;
        return true;
    }

    /// <inheritdoc cref="GetEffectValue(TagData, EffectModule.Type, ref float, bool)"/>
    public static bool GetEffectValue(TagData data, EffectModule.Type type, ref bool value)
    {
        if (Find(data, type) is null) return false;

        value = true;
        return true;
    }

    /// <summary>Fills x and y and keeps z.</summary>
    public static bool GetEffectValue(TagData data, EffectModule.Type type, ref Vector3 value)
    {
        if (Find(data, type) is not { } effect) return false;

        value = new Vector3(effect.value.x, effect.value.y, value.z);
        return true;
    }

    private static EffectModule? Find(TagData data, EffectModule.Type type)
    {
        foreach (var effect in data.effects ?? [])
        {
            if (effect.type == type) return effect;
        }

        return null;
    }

    private TagData? FindEntry(Socket socket, bool includeDisabled)
    {
        foreach (var entry in tagData ?? [])
        {
            if ((includeDisabled || entry.enabled) && socket.HasTag(entry.tag)) return entry;
        }

        return null;
    }

    /// <summary>One kind of socket that the item fits.</summary>
    [Serializable]
    public class TagData
    {
        public SocketTag? tag;
        public EffectModule[] effects = [];

        /// <summary>The item leans towards these sockets but is never taken by them.</summary>
        public bool hoverOnly;

        /// <summary>Switched off it opens no socket, but its effects still count.</summary>
        public bool enabled = true;

        public TagData()
        {
        }

        public TagData(SocketTag tag) => this.tag = tag;
    }

    /// <summary>Something that a kind of socket does to the item. Effects with one number read x.</summary>
    [Serializable]
    public class EffectModule
    {
        public Vector2 value;
        public Type type;
        public Transform? transform;

        public EffectModule()
        {
        }

        public EffectModule(Type type) => this.type = type;

        public EffectModule(Vector2 value, Type type) => (this.value, this.type) = (value, type);

        public enum Type
        {
            /// <summary>Added to its place.</summary>
            Offset = 0,

            /// <summary>In degrees.</summary>
            Rotation = 1,
            Scale = 2,

            /// <summary>Seconds to its place, in place of the socket's own.</summary>
            ReceiveDuration = 3,

            /// <summary>Where it leans to, whatever the socket's settings.</summary>
            SnapOverride = 4,

            /// <summary>It leans over at once.</summary>
            InstantSnap = 5,

            /// <summary>Across: a collider of the socket must be as near as this.</summary>
            DetectionRadius = 6,
            DetectionOffset = 7,

            /// <summary>Of the main collider while the item is there.</summary>
            ColliderSize = 8,
            ColliderOffset = 9,
            SupportOffset = 10,

            /// <summary>1: only full sockets take it; 0: only those that are not full.</summary>
            IgnoreDetection = 11,

            /// <summary>How far it is drawn before what else is there; below 0 behind it.</summary>
            Order = 12,
        }
    }

    /// <summary>A part of the item that leans towards sockets, and how far.</summary>
    [Serializable]
    public class SnapModule
    {
        public Transform? transform;
        public float rate = 1;

        public SnapModule()
        {
        }

        public SnapModule(Transform transform, float rate) => (this.transform, this.rate) = (transform, rate);
    }
}
