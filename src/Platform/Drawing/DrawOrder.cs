/*
 * Walks the scene tree depth first and turns each enabled renderer and sorting group into an entry
 * with a sort key, then sorts all keys in one list. Each group's members end up as one unbroken
 * run in that list; the group itself is a single entry among its neighbours, and drawing or
 * listing steps into its run on reaching that entry. The order of calls is Begin, CollectFrom for
 * each root, Sort, and then Draw or ListTo; Collect does the first three for whole scenes.
 */
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>
/// Finds everything that shows in the scenes and settles what is drawn over what. Each sorting group is sorted on its
/// own and stands among its neighbours as one thing.
/// </summary>
internal sealed class DrawOrder
{
    /// <summary>
    /// In the order of the visit; keys refer to entries by number, so sorting moves only the keys.
    /// </summary>
    private readonly GrowingList<Entry> _entries = new();
    private readonly GrowingList<SortKey> _keys = new();
    /// <summary>
    /// For each group the index of its first key once sorted; -1 stays for a group without members.
    /// </summary>
    private readonly GrowingList<int> _groupStarts = new();
    /// <summary>
    /// Number 0 is the identity and means not shifted, which is why drawing tests for numbers above
    /// 0.
    /// </summary>
    private readonly GrowingList<Matrix3x2> _shifts = new();
    private readonly MaskStack _masks = new();
    private Transform? _unseen;

    public MaskStack Masks => _masks;

    /// <param name="scenes">To look through.</param>
    /// <param name="unseen">Left out, with all below it.</param>
    public void Collect(SceneList scenes, Transform? unseen = null)
    {
        Begin();
        _unseen = unseen;
        for (var i = 0; i < scenes.All.Count; i++)
        {
            var shift = Join(scenes.All[i].DrawnShift, 0);
            foreach (var root in scenes.All[i].RootList) Visit(root, group: 0, shift);
        }

        Sort();
    }

    public void Begin()
    {
        _entries.Clear();
        _keys.Clear();
        _groupStarts.Clear();
        _groupStarts.Add() = 0;
        _shifts.Clear();
        _shifts.Add() = Matrix3x2.Identity;
    }

    /// <summary>The same order for only two, without looking at anything else.</summary>
    public static bool IsOver(Renderer a, Renderer b)
    {
        using var groupsA = GroupsAround(a);
        using var groupsB = GroupsAround(b);
        int left = groupsA.Items.Count - 1, right = groupsB.Items.Count - 1;
        // Both lists end with the outermost group, so this drops the shared groups from the end.
        // What remains is compared as neighbours: the outermost group that differs, or the
        // renderer itself where none is left.
        for (; left >= 0 && right >= 0 && ReferenceEquals(groupsA.Items[left], groupsB.Items[right]); left--) right--;

        var (partA, partB) = (left < 0 ? a : (Component)groupsA.Items[left], right < 0 ? b : (Component)groupsB.Items[right]);
        var order = KeyOf(partA).CompareTo(KeyOf(partB));
        return order == 0 ? partA.Transform.ComesAfter(partB.Transform) : order > 0;
    }

    /// <summary>Takes in an object and all below it.</summary>
    public void CollectFrom(Transform root) => Visit(root, group: 0, shift: 0);

    public void Sort()
    {
        _keys.Items.Sort();
        // Going backwards, the last write for each group is its lowest index, which is where its
        // run starts.
        for (var i = _keys.Count - 1; i >= 0; i--) _groupStarts[_keys[i].Group] = i;
    }

    /// <summary>Lets all renderers that the view sees hand over their surfaces, hindmost first.</summary>
    public void Draw(DrawBuffer buffer, in CameraView view)
    {
        _masks.Clear();
        if (_keys.Count > 0) DrawGroup(0, buffer, view);
    }

    /// <summary>Lists all renderers, hindmost first.</summary>
    public void ListTo(List<Renderer> renderers)
    {
        if (_keys.Count > 0) ListGroup(0, renderers);
    }

    /// <summary>The groups that it is drawn in, innermost first.</summary>
    private static PooledList<SortingGroup> GroupsAround(Renderer renderer)
    {
        var groups = PooledList<SortingGroup>.Rent();
        for (var at = renderer.Transform; at is not null; at = at.Parent)
        {
            if (OwnGroup(at.OwnerOrNull!.ComponentList) is not { } group) continue;

            groups.Items.Add(group);
            // Such a group is sorted among the outermost things, so groups further up have no say.
            if (group.StandsAlone) break;
        }

        return groups;
    }

    private static SortingGroup? OwnGroup(ReadOnlySpan<Component> parts)
    {
        foreach (var part in parts)
        {
            if (part is SortingGroup { Enabled: true } group) return group;
        }

        return null;
    }

    private static SortKey KeyOf(Component part)
    {
        var (layer, order) = part is SortingGroup group ? (group.SortingLayer, group.SortingOrder) : (((Renderer)part).SortingLayer, ((Renderer)part).SortingOrder);
        // Group and entry are 0 on both sides, so only layer, order and z count; the caller
        // settles a tie by the tree.
        return new SortKey(0, layer, order, part.Transform.Position.z, 0);
    }

    private void ListGroup(int group, List<Renderer> renderers)
    {
        var start = _groupStarts[group];
        // The test for i >= 0 ends the loop at once for an empty group, whose start is -1.
        for (var i = start; i >= 0 && i < _keys.Count && _keys[i].Group == group; i++)
        {
            ref readonly var entry = ref _entries[_keys[i].Entry];
            if (entry.Renderer is { } renderer) renderers.Add(renderer);
            else ListGroup(entry.Group, renderers);
        }
    }

    private void Visit(Transform at, int group, int shift)
    {
        var thing = at.OwnerOrNull!;
        // Returning here leaves out the whole branch, as children are only reached through their
        // parent.
        if (!thing.IsActiveInHierarchy || ReferenceEquals(at, _unseen)) return;

        shift = Join(at.DrawnShift, shift);
        var parts = thing.ComponentList[1..];
        // An object's own group also takes in the renderers beside it and passes on to all its
        // children.
        if (parts.Length > 0) group = Add(parts, at, group, shift);
        foreach (var child in at.ChildList) Visit(child, group, shift);
    }

    /// <summary>The number of a shift within another one.</summary>
    private int Join(in Matrix3x2? own, int outer)
    {
        if (own is not { } shift) return outer;

        // The own shift is applied first, then the outer one. An object without a shift shares its
        // parent's number, so nothing is added for it.
        shift *= _shifts[outer];
        _shifts.Add() = shift;
        return _shifts.Count - 1;
    }

    private int Add(ReadOnlySpan<Component> parts, Transform at, int group, int shift)
    {
        if (OwnGroup(parts) is { } own)
        {
            // The entry must be added before the list grows, as the count is the number the new
            // group is about to get. Its shift is 0 because each member carries its own joined
            // shift.
            Add(null, _groupStarts.Count, 0, own.SortingLayer, own.SortingOrder, at.Position.z, own.StandsAlone ? 0 : group);
            group = _groupStarts.Count;
            _groupStarts.Add() = -1;
        }

        foreach (var part in parts)
        {
            if (part is Renderer { Enabled: true } renderer) Add(renderer, 0, shift, renderer.SortingLayer, renderer.SortingOrder, at.Position.z, group);
        }

        return group;
    }

    private void Add(Renderer? renderer, int ownGroup, int shift, int layer, int order, float z, int group)
    {
        _keys.Add() = new SortKey(group, layer, order, z, _entries.Count);
        _entries.Add() = new Entry(renderer, ownGroup, shift);
    }

    private void DrawGroup(int group, DrawBuffer buffer, in CameraView view)
    {
        var start = _groupStarts[group];
        if (start < 0) return;

        // Kept now because the nested calls below change what reaches; Reach is given both sets
        // anew before each entry.
        var outerMasks = _masks.Reaching;
        var ownMasks = 0UL;
        // Masks go first, in a pass of their own, so that a mask can also cut what is drawn before
        // its own place in the order.
        for (var i = start; i < _keys.Count && _keys[i].Group == group; i++)
        {
            ref readonly var entry = ref _entries[_keys[i].Entry];
            if (entry.Renderer is not SpriteMask mask || !view.Sees(mask.WorldBounds)) continue;

            var first = buffer.Items.Count;
            ownMasks |= _masks.Add(mask, buffer);
            if (entry.Shift > 0) buffer.Shift(first, _shifts[entry.Shift]);
        }

        for (var i = start; i < _keys.Count && _keys[i].Group == group; i++)
        {
            ref readonly var key = ref _keys[i];
            ref readonly var entry = ref _entries[key.Entry];
            // Keys rise by layer within a group, so all that follows in the outermost group is too
            // far in front as well. Layers inside nested groups are not compared with this limit.
            if (group == 0 && key.Layer > view.Camera.LastLayer) break;

            _masks.Reach(outerMasks, ownMasks, key.Layer, key.Order);
            if (entry.Renderer is not { } renderer)
            {
                DrawGroup(entry.Group, buffer, view);
            }
            else if (view.Sees(renderer.WorldBounds) && _masks.CutFor(renderer.MaskInteraction) is >= 0 and var cut)
            {
                var first = buffer.Items.Count;
                buffer.BeginRenderer(renderer, cut);
                renderer.Draw(buffer);
                // Only the items this renderer has just added are moved, counted from before it
                // drew.
                if (entry.Shift > 0) buffer.Shift(first, _shifts[entry.Shift]);
            }
        }
    }

    private readonly record struct Entry(Renderer? Renderer, int Group, int Shift);
}

/// <summary>Sorts by group, layer, order, distance and at last by the place in the tree, so that no two are equal.</summary>
internal readonly struct SortKey(int group, int layer, int order, float z, int entry) : IComparable<SortKey>
{
    /// <summary>
    /// Group from bit 40, layer in bits 32 to 39, order below, so one comparison settles all three.
    /// Group 2, layer 3, order -1 gives 0x2037FFFFFFF. Layers outside 0 to 255 count as the nearest
    /// bound.
    /// </summary>
    private readonly ulong _high = (ulong)group << 40 | (ulong)(byte)Math.Clamp(layer, 0, 255) << 32 | ToSortable(order);
    /// <summary>
    /// Negated so that a greater z sorts first and is drawn behind. Subtracting from 0f turns both
    /// zeros into +0, which a plain minus would not. The entry number breaks ties in favour of what
    /// was visited later.
    /// </summary>
    private readonly ulong _low = (ulong)ToSortable(0f - z) << 32 | (uint)entry;

    public int Group => (int)(_high >> 40);

    public int Layer => (byte)(_high >> 32);

    public int Order => (int)((uint)_high ^ 0x80000000);

    public int Entry => (int)(uint)_low;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public int CompareTo(SortKey other) => _high != other._high ? _high.CompareTo(other._high) : _low.CompareTo(other._low);

    /// <summary>
    /// Flipping the sign bit makes unsigned order match signed order: -1 becomes 0x7FFFFFFF, 0
    /// becomes 0x80000000.
    /// </summary>
    private static uint ToSortable(int value) => (uint)value ^ 0x80000000;

    private static uint ToSortable(float value)
    {
        var bits = BitConverter.SingleToInt32Bits(value);
        // Negative floats grow in bits as they fall in value, so all bits are flipped; others only
        // get the top bit. So -1 gives 0x407FFFFF, 0 gives 0x80000000 and 1 gives 0xBF800000.
        return (uint)(bits < 0 ? ~bits : bits | int.MinValue);
    }
}
