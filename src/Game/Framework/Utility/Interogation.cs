/*
 * Keeps ordered lists of yes/no listeners and sums up their answers. The base class holds the list
 * and its order; the sealed classes differ in how many values they pass to each listener.
 * Listeners come in by AddListener or +=, and leave by Remove or -=. The four questions of each
 * class all rest on its IsAnswered, which asks in order and stops at the first answer that settles
 * the matter, so later listeners may not be called at all.
 */
namespace Framework.Utility;

/// <summary>
/// An ordered chain of yes/no listeners that a component asks before it does something: others permit, forbid or claim
/// through it. Listeners are equal when they call the same method on the same object; a chain lists each once.
/// A listener must not change the chain that is asking it.
/// </summary>
public abstract class InterogationChain<TListener> where TListener : Delegate
{
    /// <summary>
    /// Sorted by rising Order, with no listener twice; AddListener upholds both, and the loops in
    /// IsAnswered rely on the sorting.
    /// </summary>
    protected readonly List<(TListener Listener, int Order)> interogations = [];

    /// <summary>Adds a listener; lower orders are asked first, equal ones in the order of adding.</summary>
    public void AddListener(TListener? func, int order)
    {
        // A listener already in the chain keeps its old order; to move it, remove it first.
        if (func is null || IndexOf(func) >= 0) return;

        // Walks back from the end past higher orders only, which puts equal ones behind those
        // already there. With orders 0, 5, 5, a new 3 goes in at index 1, a new 5 at the end.
        var at = interogations.Count;
        while (at > 0 && interogations[at - 1].Order > order) at--;
        interogations.Insert(at, (func, order));
    }

    /// <summary>
    /// The present count serves as the order, so this need not be the last place: beside a single
    /// listener of order 10 the new one gets 1 and is asked first.
    /// </summary>
    protected void Append(TListener? func) => AddListener(func, interogations.Count);

    public void Remove(TListener? func)
    {
        // A null or unknown listener changes nothing. To take out a lambda, keep the delegate that
        // was added and pass that one.
        if (func is not null && IndexOf(func) is var index and >= 0) interogations.RemoveAt(index);
    }

    private int IndexOf(TListener func) => interogations.FindIndex(entry => entry.Listener.Equals(func));
}

/// <inheritdoc cref="InterogationChain{TListener}"/>
public sealed class Interogation : InterogationChain<Interogation.InterogationDelegate>
{
    public delegate bool InterogationDelegate();

    /// <summary>
    /// Changes the target itself and returns it, so += stores the same chain back, and a plain +
    /// alters its left side too. The target must not be null; a null listener is ignored.
    /// </summary>
    public static Interogation operator +(Interogation target, InterogationDelegate? func)
    {
        target.Append(func);
        return target;
    }

    public static Interogation operator -(Interogation target, InterogationDelegate? func)
    {
        target.Remove(func);
        return target;
    }

    /// <summary>
    /// An empty chain gives false here and for AnyFalse, but true for AllTrue and AllFalse.
    /// </summary>
    public bool AnyTrue() => IsAnswered(true);

    public bool AnyFalse() => IsAnswered(false);

    /// <summary>
    /// Looks for one false and turns the result round: answers true, false, true give false after
    /// the second, and the third is not asked.
    /// </summary>
    public bool AllTrue() => !IsAnswered(false);

    public bool AllFalse() => !IsAnswered(true);

    private bool IsAnswered(bool decisive)
    {
        // The count is read once before the first call, so a listener that shortened the chain
        // could send the index past its end.
        for (int i = 0, count = interogations.Count; i < count; i++)
        {
            if (interogations[i].Listener() == decisive) return true;
        }

        return false;
    }
}

/// <inheritdoc cref="InterogationChain{TListener}"/>
public sealed class Interogation<T> : InterogationChain<Interogation<T>.InterogationDelegate>
{
    public delegate bool InterogationDelegate(T value);

    /// <summary>
    /// Like the operator without values, this returns the target it was given, not a new chain.
    /// </summary>
    public static Interogation<T> operator +(Interogation<T> target, InterogationDelegate? func)
    {
        target.Append(func);
        return target;
    }

    public static Interogation<T> operator -(Interogation<T> target, InterogationDelegate? func)
    {
        target.Remove(func);
        return target;
    }

    public bool AnyTrue(T value) => IsAnswered(true, value);

    public bool AnyFalse(T value) => IsAnswered(false, value);

    public bool AllTrue(T value) => !IsAnswered(false, value);

    public bool AllFalse(T value) => !IsAnswered(true, value);

    /// <summary>
    /// Each listener gets the same value; if it is a reference, what one listener changes in it the
    /// next one sees.
    /// </summary>
    private bool IsAnswered(bool decisive, T value)
    {
        for (int i = 0, count = interogations.Count; i < count; i++)
        {
            if (interogations[i].Listener(value) == decisive) return true;
        }

        return false;
    }
}

/// <inheritdoc cref="InterogationChain{TListener}"/>
public sealed class Interogation<T, T1> : InterogationChain<Interogation<T, T1>.InterogationDelegate>
{
    public delegate bool InterogationDelegate(T value, T1 value1);

    public static Interogation<T, T1> operator +(Interogation<T, T1> target, InterogationDelegate? func)
    {
        target.Append(func);
        return target;
    }

    public static Interogation<T, T1> operator -(Interogation<T, T1> target, InterogationDelegate? func)
    {
        target.Remove(func);
        return target;
    }

    public bool AnyTrue(T value, T1 value1) => IsAnswered(true, value, value1);

    public bool AnyFalse(T value, T1 value1) => IsAnswered(false, value, value1);

    public bool AllTrue(T value, T1 value1) => !IsAnswered(false, value, value1);

    public bool AllFalse(T value, T1 value1) => !IsAnswered(true, value, value1);

    /// <summary>
    /// An exception from a listener is not caught: it ends the round and reaches whoever asked.
    /// </summary>
    private bool IsAnswered(bool decisive, T value, T1 value1)
    {
        for (int i = 0, count = interogations.Count; i < count; i++)
        {
            if (interogations[i].Listener(value, value1) == decisive) return true;
        }

        return false;
    }
}

/// <inheritdoc cref="InterogationChain{TListener}"/>
public sealed class Interogation<T, T1, T2> : InterogationChain<Interogation<T, T1, T2>.InterogationDelegate>
{
    public delegate bool InterogationDelegate(T value, T1 value1, T2 value2);

    public static Interogation<T, T1, T2> operator +(Interogation<T, T1, T2> target, InterogationDelegate? func)
    {
        target.Append(func);
        return target;
    }

    public static Interogation<T, T1, T2> operator -(Interogation<T, T1, T2> target, InterogationDelegate? func)
    {
        target.Remove(func);
        return target;
    }

    public bool AnyTrue(T value, T1 value1, T2 value2) => IsAnswered(true, value, value1, value2);

    public bool AnyFalse(T value, T1 value1, T2 value2) => IsAnswered(false, value, value1, value2);

    /// <summary>
    /// With nobody listening this is true, so a question of permission is granted unless someone
    /// objects; AnyTrue suits a claim, which needs somebody to make it.
    /// </summary>
    public bool AllTrue(T value, T1 value1, T2 value2) => !IsAnswered(false, value, value1, value2);

    public bool AllFalse(T value, T1 value1, T2 value2) => !IsAnswered(true, value, value1, value2);

    /// <summary>
    /// The same loop as in the other classes, kept apart because the call passes three values; a
    /// change to the way of asking has to be made in each of them.
    /// </summary>
    private bool IsAnswered(bool decisive, T value, T1 value1, T2 value2)
    {
        for (int i = 0, count = interogations.Count; i < count; i++)
        {
            if (interogations[i].Listener(value, value1, value2) == decisive) return true;
        }

        return false;
    }
}
