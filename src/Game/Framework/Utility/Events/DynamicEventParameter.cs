namespace Framework.Utility;

/// <summary>
/// Finds an object at the moment of a call: the real target of a stored listener, or the value of one of its arguments.
/// </summary>
public abstract class DynamicEventParameter : Behaviour
{
    public abstract object? GetObject();

    /// <summary>The type of what it will find; null when it cannot tell.</summary>
    public abstract Type? GetObjectType();
}
