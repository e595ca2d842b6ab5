using Framework.Utility;

namespace Framework.Custom;

/// <summary>Puts parts of a machine in and out of use.</summary>
[SavedLast]
public class Zorvi1ComponentEnabler : Behaviour
{
    /// <summary>Each stands for the first behaviour of its object, and colliders are such: mind the order.</summary>
    public Component?[] components = [];

    public BoxCollider2D?[] colliders = [];

    /// <summary>It does the opposite of what it is told.</summary>
    public bool toggle;

    public void Execute(bool activate)
    {
        var state = activate != toggle;
        foreach (var collider in colliders) collider.OrNull()?.Enabled = state;
        foreach (var component in components) component.OrNull()?.ComponentSetActive<Behaviour>(state);
    }
}
