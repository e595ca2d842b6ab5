namespace Platform;

/// <summary>Where a component stands in the lists of the frame hooks; -1 for none.</summary>
internal struct HookSlots
{
    public int Frame;
    public int LateFrame;
    public int PhysicsStep;

    public static HookSlots None => new() { Frame = -1, LateFrame = -1, PhysicsStep = -1 };
}

/// <summary>Calls the first-frame and frame hooks of all components that have them and are switched on.</summary>
internal sealed class HookQueue
{
    private readonly List<Component> _toStart = [];
    private readonly HookList _frame = new(static (ref HookSlots slots) => ref slots.Frame);
    private readonly HookList _lateFrame = new(static (ref HookSlots slots) => ref slots.LateFrame);
    private readonly HookList _physicsStep = new(static (ref HookSlots slots) => ref slots.PhysicsStep);

    private const HookFlags Timed = HookFlags.Started | HookFlags.Frame | HookFlags.LateFrame | HookFlags.PhysicsStep;

    public void Add(Component component)
    {
        if ((component.Hooks & Timed) == 0) return;

        if (component.WasStarted)
        {
            Join(component);
            return;
        }

        component.AwaitsStart = true;
        _toStart.Add(component);
    }

    public void Remove(Component component)
    {
        if ((component.Hooks & Timed) == 0) return;

        component.AwaitsStart = false;
        _frame.Remove(component);
        _lateFrame.Remove(component);
        _physicsStep.Remove(component);
    }

    /// <summary>First frames. Whatever is switched on meanwhile gets its first frame in the same go.</summary>
    public void Start()
    {
        while (_toStart.Count > 0)
        {
            using var batch = PooledList<Component>.Rent();
            batch.Items.AddRange(_toStart);
            batch.Items.SortStable(Component.ByRunOrder);
            _toStart.Clear();
            foreach (var component in batch.Items)
            {
                // Its turn may have gone by: switched off or destroyed by one before it.
                if (!component.AwaitsStart) continue;

                component.AwaitsStart = false;
                component.WasStarted = true;
                if ((component.Hooks & HookFlags.Started) != 0) Guarded.Call(component, static c => c.WhenStarted());
                if (component.IsRaised) Join(component);
            }
        }
    }

    public void Frame() => _frame.Call(static component => component.WhenFrame());

    public void LateFrame() => _lateFrame.Call(static component => component.WhenLateFrame());

    public void PhysicsStep() => _physicsStep.Call(static component => component.WhenPhysicsStep());

    private void Join(Component component)
    {
        if ((component.Hooks & HookFlags.Frame) != 0) _frame.Add(component);
        if ((component.Hooks & HookFlags.LateFrame) != 0) _lateFrame.Add(component);
        if ((component.Hooks & HookFlags.PhysicsStep) != 0) _physicsStep.Add(component);
    }
}
