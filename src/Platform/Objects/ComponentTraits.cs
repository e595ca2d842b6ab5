/*
 * Finds out by reflection which hooks a component class overrides, its run order and its
 * companions, and caches the answer by type. Component.AttachTo copies hooks and order into each
 * instance, so that a bit test can spare a call. GameObject.Add reads the companions before that,
 * to add missing ones first.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Platform;

/// <summary>
/// One bit per hook: a class that overrides WhenCreated and WhenFrame has 1 | 8 = 9. One of the
/// sixteen bits is still free.
/// </summary>
[Flags]
internal enum HookFlags : ushort
{
    None = 0,
    Created = 1,
    Enabled = 2,
    Started = 4,
    Frame = 8,
    LateFrame = 16,
    PhysicsStep = 32,
    Disabled = 64,
    Destroyed = 128,
    ChildrenChanged = 256,
    Paused = 512,
    Focused = 1024,
    ContactBegan = 2048,
    ContactEnded = 4096,
    TriggerEntered = 8192,
    TriggerLeft = 16384,
}

/// <summary>What the layer needs to know of a component's class; found out once per class.</summary>
internal sealed record ComponentTraits(HookFlags Hooks, int RunOrder, Type[] Companions)
{
    private static readonly ConcurrentDictionary<Type, ComponentTraits> s_known = new();

    /// <summary>
    /// A hook without a row here never gets its bit, and callers that test for it pass over the
    /// override.
    /// </summary>
    private static readonly (HookFlags Flag, string Method)[] s_hooks =
    [
        (HookFlags.Created, nameof(Component.WhenCreated)),
        (HookFlags.Enabled, nameof(Component.WhenEnabled)),
        (HookFlags.Started, nameof(Component.WhenStarted)),
        (HookFlags.Frame, nameof(Component.WhenFrame)),
        (HookFlags.LateFrame, nameof(Component.WhenLateFrame)),
        (HookFlags.PhysicsStep, nameof(Component.WhenPhysicsStep)),
        (HookFlags.Disabled, nameof(Component.WhenDisabled)),
        (HookFlags.Destroyed, nameof(Component.WhenDestroyed)),
        (HookFlags.ChildrenChanged, nameof(Component.WhenChildrenChanged)),
        (HookFlags.Paused, nameof(Component.WhenPaused)),
        (HookFlags.Focused, nameof(Component.WhenFocused)),
        (HookFlags.ContactBegan, nameof(Component.WhenContactBegan)),
        (HookFlags.ContactEnded, nameof(Component.WhenContactEnded)),
        (HookFlags.TriggerEntered, nameof(Component.WhenTriggerEntered)),
        (HookFlags.TriggerLeft, nameof(Component.WhenTriggerLeft)),
    ];

    public static ComponentTraits Of(Type type) => s_known.GetOrAdd(type, Read);

    private static ComponentTraits Read(Type type)
    {
        var hooks = HookFlags.None;
        foreach (var (flag, method) in s_hooks)
        {
            if (IsOverridden(type, method)) hooks |= flag;
        }

        // Without the attribute on the class or its bases the order is 0.
        return new ComponentTraits(
            hooks,
            type.GetCustomAttribute<RunOrderAttribute>(inherit: true)?.Order ?? 0,
            type.GetCustomAttributes<NeedsAttribute>(inherit: true).Select(need => need.Companion).ToArray());
    }

    /// <summary>
    /// Climbs to just below Component, so that an override inherited from a class in between counts
    /// too.
    /// </summary>
    private static bool IsOverridden(Type type, string method)
    {
        for (var at = type; at is not null && at != typeof(Component); at = at.BaseType)
        {
            const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            foreach (var member in at.GetMember(method, MemberTypes.Method, own))
            {
                // An overload or a method declared new shares only the name; its base definition
                // lies outside Component.
                if (((MethodInfo)member).GetBaseDefinition().DeclaringType == typeof(Component)) return true;
            }
        }

        return false;
    }
}
