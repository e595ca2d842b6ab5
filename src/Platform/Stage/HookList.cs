namespace Platform;

/// <summary>
/// Components with one kind of frame hook, by run order and then in the order of joining. Leaving is cheap and allowed
/// while the hooks are being called; who joins meanwhile is called from the next frame on.
/// </summary>
internal sealed class HookList(HookList.SlotOf slot)
{
    // Replaced, never changed, so that a new group cannot disturb the hooks being called.
    private Group[] _groups = [];

    public delegate ref int SlotOf(ref HookSlots slots);

    public void Add(Component component)
    {
        if (slot(ref component.Slots) >= 0) return;

        var group = GroupOf(component.RunOrder);
        slot(ref component.Slots) = group.Items.Count;
        group.Items.Add(component);
    }

    public void Remove(Component component)
    {
        ref var index = ref slot(ref component.Slots);
        if (index < 0) return;

        var group = GroupOf(component.RunOrder);
        group.Items[index] = null;
        group.Gaps++;
        index = -1;
    }

    public void Call(Action<Component> hook)
    {
        foreach (var group in _groups)
        {
            Close(group);
            for (int i = 0, count = group.Items.Count; i < count; i++)
            {
                if (group.Items[i] is { } component) Guarded.Call(component, hook);
            }
        }
    }

    private Group GroupOf(int order)
    {
        var at = 0;
        while (at < _groups.Length && _groups[at].Order < order) at++;
        if (at == _groups.Length || _groups[at].Order != order) _groups = [.. _groups[..at], new Group(order), .. _groups[at..]];
        return _groups[at];
    }

    /// <summary>Moves the rest up over the gaps that leaving components left.</summary>
    private void Close(Group group)
    {
        if (group.Gaps == 0) return;

        var to = 0;
        for (var i = 0; i < group.Items.Count; i++)
        {
            if (group.Items[i] is not { } component) continue;

            slot(ref component.Slots) = to;
            group.Items[to++] = component;
        }

        group.Items.RemoveRange(to, group.Items.Count - to);
        group.Gaps = 0;
    }

    private sealed class Group(int order)
    {
        public readonly int Order = order;
        public readonly List<Component?> Items = [];
        public int Gaps;
    }
}
