/*
 * Works through a list of modules, each a condition with events for both directions. Execute and
 * Revert go through Run, which skips modules that are disabled or meant for the other direction,
 * asks CheckModule, invokes the events with target and then hands result to the module's
 * component. All modules share target, the thing judged, and result, which a check overwrites, so
 * each module is finished before the next is checked. The ModuleSet methods choose which modules
 * take part.
 */
using System.Reflection;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>A gate: told to act, it carries out those of its entries whose conditions hold for the target.</summary>
public class ActionConditions : ActionBase
{
    /// <summary>The source of conditions for all entries that share one.</summary>
    public GameObject? source;

    /// <summary>What the last condition was about.</summary>
    public Transform? result;

    public Module[] modules = [];

    public enum ModuleType
    {
        Execute = 0,
        Revert = 1,
        ExecuteAndRevert = 2,
    }

    /// <summary>Whom "source" means in the conditions of an entry.</summary>
    public enum SourceType
    {
        None = 0,
        Self = 1,
        General = 2,
        Custom = 3,
    }

    public enum TriggerType
    {
        None = 0,
        DraggableTap = 1,
        DraggablePointerDown = 2,
        DraggablePointerUp = 3,
        DraggableSocketEnter = 4,
        DraggableSocketExit = 5,
    }

    /// <summary>Judges this thing from now on.</summary>
    public void Execute(Component? component)
    {
        // The new target is stored before Execute asks whether commands are accepted, so it stays
        // even when the command is refused. A null component leaves no target.
        target = component.OrNull()?.Transform;
        Execute();
    }

    /// <inheritdoc cref="Execute(Component?)"/>
    public void Revert(Component? component)
    {
        target = component.OrNull()?.Transform;
        Revert();
    }

    public override void Execute()
    {
        if (!AcceptsCommand()) return;

        // Names the type to leave out, not the one wanted, so ExecuteAndRevert takes part both
        // ways without a case of its own.
        Run(ModuleType.Revert, static module => module.executeEvents);
        isOn = true;
    }

    public override void Revert()
    {
        if (!AcceptsCommand()) return;

        Run(ModuleType.Execute, static module => module.revertEvents);
        isOn = false;
    }

    public void ModuleSetActive(int index, bool active)
    {
        if (At(index) is { } module) module.enabled = active;
    }

    public void ModuleToggleActive(int index, bool active) => ModuleSetActive(index, !active);

    public void ModuleExclusiveActive(int index)
    {
        // An index outside the list changes nothing, where going on would switch every module off.
        if (At(index) is not { } chosen) return;

        foreach (var module in modules) module.enabled = module == chosen;
    }

    public void ModuleSetActiveAll(bool active)
    {
        foreach (var module in modules) module.enabled = active;
    }

    /// <summary>
    /// A module without a block passes. Check is not called then, so result keeps what the check
    /// before it left there.
    /// </summary>
    public bool CheckModule(Module module) => module.block?.Check(GetSource(module), target.OrNull()?.GameObject, out result) ?? true;

    public GameObject? GetSource(Module module) => module.sourceType switch
    {
        SourceType.Self => GameObject,
        SourceType.General => source,
        SourceType.Custom => module.source,
        _ => null,
    };

    /// <summary>Hands on what the last condition was about.</summary>
    public void SetComponentTarget(Component? component)
    {
        if (component == null) return;

        // An action gets its target by plain assignment. Any other component needs a public field
        // spelled exactly "target", found by reflection; a property of that name does not count.
        if (component is ActionBase action) action.target = result;
        else SetComponentFieldValue(component!, "target", result);
    }

    public void SetComponentFieldValue(Component component, string fieldName, object? value)
    {
        var type = component.GetType();
        if (type.GetField(fieldName, BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static) is not { } field)
        {
            Log.Error($"{type.FullName} has no field with the name {fieldName} on <b>{Name}</b>", this);
            return;
        }

        // A value that does not fit the field's type, such as a Transform for a string field, ends
        // in the log, and Run goes on with the next module. Exceptions of other kinds pass through
        // to the caller.
        try
        {
            field.SetValue(component, value);
        }
        catch (Exception refused) when (refused is ArgumentException or FieldAccessException)
        {
            Log.Error($"{type.FullName}.{fieldName}could not be set to {value} on <b>{Name}</b>", this);
        }
    }

    private void Run(ModuleType otherWay, Func<Module, FrameworkTransformDelegate?> eventsOf)
    {
        // Listeners may change the list.
        foreach (var module in modules.ToArray())
        {
            // The array was copied but not the modules in it, so a listener that disables a later
            // module still keeps it from acting in this round.
            if (!module.enabled || module.type == otherWay || !CheckModule(module)) continue;

            // The target can be null here, as a module without a block passes without one.
            // Listeners come before the hand-over below, so one that causes another check also
            // changes the result that is handed on.
            eventsOf(module)?.Invoke(target!);
            SetComponentTarget(module.component);
        }
    }

    /// <summary>
    /// Callers take null to mean an index out of range and then do nothing.
    /// </summary>
    private Module? At(int index) => index >= 0 && index < modules.Length ? modules[index] : null;

    /// <summary>Conditions and what to do when they hold.</summary>
    [Serializable]
    public class Module
    {
        public bool enabled = true;
        public ModuleType type;
        public SourceType sourceType;
        public FrameworkTransformDelegate executeEvents = new();
        public FrameworkTransformDelegate revertEvents = new();
        public GameObject? source;
        public RawConditions.Block? block = new();

        /// <summary>Gets what the condition was about as its target.</summary>
        public Component? component;

        public TriggerType[] triggerEvents = [];
    }

    [Serializable]
    public class FrameworkTransformDelegate : FrameworkEvent<Transform>;
}
