namespace Platform;

/// <summary>
/// A field that is not public but belongs into saves all the same. On a class: it is saved although its base is not.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Class, Inherited = false)]
public sealed class SavedAttribute : Attribute;

/// <summary>
/// A field, public or not, that joined the records after they were frozen and is written behind all others. On a
/// class: all its fields are.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Class | AttributeTargets.Struct, Inherited = false)]
public sealed class SavedLastAttribute : Attribute;

/// <summary>
/// A public field that starts anew on every visit and stays out of saves. On a type: neither its objects nor
/// references to them are saved, nor those of derived classes.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Class | AttributeTargets.Struct, Inherited = false)]
public sealed class NotSavedAttribute : Attribute;

/// <summary>A field that is not public, is set by designers and copied with its object, but never saved.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DesignerSetAttribute : Attribute;

/// <summary>Keeps the key a field has had in saves, where its name or type would give another one now.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SavedKeyAttribute(uint key) : Attribute
{
    public uint Key { get; } = key;
}

/// <summary>The module name in a type's saved id, for the few types whose folder does not tell it, or for a whole project.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Enum | AttributeTargets.Assembly)]
public sealed class SavedModuleAttribute(string module) : Attribute
{
    public string Module { get; } = module;
}

/// <summary>
/// Components with a lower order get their hooks before the others: created first in a load, called first each frame.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RunOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}

/// <summary>A companion that is added along with the component when the object lacks it.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class NeedsAttribute(Type companion) : Attribute
{
    public Type Companion { get; } = companion;
}

/// <summary>
/// A property of the layer that only shows other state from another side, such as a place in the world that follows
/// from the local one. Designers set, and copies take over, the state itself.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class DerivedAttribute : Attribute;
