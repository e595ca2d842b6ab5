using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>
/// What everything on the stage has in common: scene objects, their components and the assets they use.
/// <para>
/// A destroyed object counts as absent: <c>==</c> and <c>!=</c> treat it as null. Where only an interface or plain
/// <c>object</c> is at hand, ask <see cref="ObjectLife.IsAlive"/>. <c>is null</c> still tells a true null apart.
/// </para>
/// </summary>
public abstract partial class Object
{
    /// <summary>The marks of a thing that is never saved: in no file of the designers and in none of the player.</summary>
    public const HideFlags DoNotSave = HideFlags.NotSavedByTools | HideFlags.NotSavedInGame | HideFlags.KeepWhenUnused;

    private string _name = "";
    private Life _life;

    protected Object()
    {
        InstanceId = InstanceIds.Next();
    }

    private enum Life : byte
    {
        Alive,
        Leaving,
        Dismantling,
        Destroyed,
    }

    /// <summary>Unique and never 0: above 0 for assets and templates, below 0 for things made while playing.</summary>
    public int InstanceId { get; private set; }

    public virtual string Name
    {
        get => _name;
        set => _name = value ?? "";
    }

    public HideFlags HideFlags { get; set; }

    /// <summary>
    /// Somebody asked for its destruction. Until the end of the frame it still works, but saves leave it out.
    /// </summary>
    public virtual bool IsLeaving => _life != Life.Alive;

    internal bool IsDestroyed => _life == Life.Destroyed;

    /// <summary>Its destroyed hooks are running or have run.</summary>
    internal bool IsDismantling => _life >= Life.Dismantling;

    /// <summary>Destroys the thing, with all below it, at the end of this frame or after <paramref name="delay"/> seconds.</summary>
    public static void Destroy(Object? thing, float delay = 0)
    {
        if (thing is null || thing.IsDestroyed || thing.IsKeptForLife()) return;

        if (delay > 0)
        {
            Stage.Current.Destructions.AddLater(thing, delay);
            return;
        }

        if (thing._life == Life.Leaving) return;

        thing._life = Life.Leaving;
        Stage.Current.Destructions.Add(thing);
    }

    /// <summary>Destroys the thing, with all below it, before the call returns.</summary>
    public static void DestroyNow(Object? thing)
    {
        if (thing is null || thing.IsDismantling || thing.IsKeptForLife()) return;

        thing._life = Life.Dismantling;
        thing.Dismantle();
    }

    /// <summary>Holds the place of a thing that is not to be had. It counts as destroyed, but can be told from all others.</summary>
    public static Object Absent(Type type)
    {
        var absent = (Object)RuntimeHelpers.GetUninitializedObject(type);
        (absent.InstanceId, absent._name, absent._life) = (InstanceIds.Next(), "", Life.Destroyed);
        return absent;
    }

    public static bool operator ==(Object? a, Object? b)
    {
        if (ReferenceEquals(a, b)) return true;
        if (a is null) return b!._life == Life.Destroyed;
        return b is null && a._life == Life.Destroyed;
    }

    public static bool operator !=(Object? a, Object? b) => !(a == b);

    // Identity, not presence: maps and sets must still find and list the entries of destroyed keys.
    public override bool Equals(object? obj) => ReferenceEquals(this, obj);

    public override int GetHashCode() => InstanceId;

    public override string ToString() => IsDestroyed ? $"(destroyed {GetType().Name})" : $"{Name} ({GetType().Name})";

    /// <summary>Takes the thing apart and ends with <see cref="MarkDestroyed"/>.</summary>
    private protected virtual void Dismantle() => MarkDestroyed();

    /// <summary>Whoever asks for the end of such a part is told so, and it stays.</summary>
    private protected virtual bool IsKeptForLife() => false;

    private protected void MarkDestroyed() => _life = Life.Destroyed;

    private protected void MarkDismantling()
    {
        if (_life < Life.Dismantling) _life = Life.Dismantling;
    }

    private protected void ThrowIfDestroyed()
    {
        if (_life == Life.Destroyed) ThrowDestroyed();
    }

    [DoesNotReturn]
    private void ThrowDestroyed() => throw new DestroyedObjectException(GetType());
}

/// <summary>Tests for things that may be known only by an interface.</summary>
public static class ObjectLife
{
    /// <summary>Neither null nor destroyed.</summary>
    public static bool IsAlive([NotNullWhen(true)] this object? thing) =>
        thing is not null && thing is not Object { IsDestroyed: true };

    /// <summary>Null or destroyed.</summary>
    public static bool IsGone([NotNullWhen(false)] this object? thing) => !thing.IsAlive();

    /// <summary>The thing itself, or null when it has been destroyed: for <c>?.</c> and <c>??</c>.</summary>
    public static T? OrNull<T>(this T? thing) where T : class => thing.IsAlive() ? thing : null;
}

[Flags]
public enum HideFlags
{
    None = 0,
    HiddenInTree = 1,
    HiddenInInspector = 2,
    NotSavedByTools = 4,
    NotEditable = 8,
    NotSavedInGame = 16,
    KeepWhenUnused = 32,
}

/// <summary>Somebody used a thing that is no longer there. Callers that expect it may catch it like any null reference.</summary>
public sealed class DestroyedObjectException(Type type)
    : NullReferenceException($"A {type.Name} was used after it had been destroyed.");
