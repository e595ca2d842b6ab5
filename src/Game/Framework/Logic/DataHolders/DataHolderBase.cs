using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// A short list of values on an object: what a thing has seen, counts or chooses from. Designers read it, change it and
/// pass its values on; conditions look into it.
/// </summary>
public abstract class DataHolderBase<T> : Behaviour, IStoreHooks
{
    [Saved]
    protected List<T?> values = [];

    public FrameworkEvent ValueAdded = new();
    public FrameworkEvent ValueRemoved = new();
    public FrameworkEvent ValueChanged = new();
    public FrameworkEvent CountChanged = new();

    /// <summary>Get each value that is read.</summary>
    public FrameworkEventListener[] ValueRequested = [];

    /// <summary>Get each value that is taken from another holder.</summary>
    public FrameworkEventListener[] ValueTransferred = [];

    [Saved]
    private int current;

    public int Count => values.Count;

    public virtual void OnBeforeSerialize()
    {
    }

    public virtual void OnAfterDeserialize()
    {
        foreach (var listener in (ValueRequested ?? []).Concat(ValueTransferred ?? []))
        {
            if (listener is not null) listener.dynamicTypesProvider = TypeProvider;
        }
    }

    public Type[] TypeProvider() => [typeof(T)];

    /// <summary>Moves on to the next value, round and round. The first call on a new holder gives the second value.</summary>
    public virtual T? GetValue() => values.Count == 0 ? default : Read((current + 1) % values.Count);

    public virtual string GetValueAsString() => TextOf(GetValue());

    /// <summary>Makes the index the current one. Outside the list it gives nothing and changes nothing.</summary>
    public virtual T? GetValue(int index) => Has(index) ? Read(index) : default;

    public virtual string GetValueAsString(int index) => TextOf(GetValue(index));

    /// <summary>Any value but the current one, if there is another.</summary>
    public virtual T? GetRandomValue()
    {
        if (values.Count < 2) return GetValue(0);
        if (!Has(current)) return Read(Dice.Shared.Int(values.Count));

        var index = Dice.Shared.Int(values.Count - 1);
        return Read(index < current ? index : index + 1);
    }

    public virtual string GetRandomValueAsString() => TextOf(GetRandomValue());

    /// <summary>Replaces a value; past the end it is added if allowed.</summary>
    public virtual void SetValue(T? value, int index, bool add)
    {
        if (index >= values.Count && add)
        {
            AddValue(value, index);
        }
        else if (Has(index))
        {
            values[index] = value;
            ValueChanged?.Invoke();
        }
    }

    /// <summary>Inserts a value before a position; -1 and positions past the end append.</summary>
    public virtual void AddValue(T? value, int index)
    {
        if (Has(index)) values.Insert(index, value);
        else values.Add(value);
        ValueAdded?.Invoke();
        CountChanged?.Invoke();
    }

    public virtual void RemoveValue(int index)
    {
        if (!Has(index)) return;

        values.RemoveAt(index);
        ValueRemoved?.Invoke();
        CountChanged?.Invoke();
    }

    public virtual bool ValueExists(T? value) => values.Contains(value);

    /// <summary>Reads a value of the holder of the same kind on another object, and keeps it if asked to.</summary>
    public virtual void TransferValue(Transform? target, int index, bool saveValue, int saveToIndex)
    {
        if (target.OrNull()?.Get<DataHolderBase<T>>() is { } other) Take(other.GetValue(index), saveValue, saveToIndex);
    }

    public virtual void TransferRandomValue(Transform? target, bool saveValue, int saveToIndex)
    {
        if (target.OrNull()?.Get<DataHolderBase<T>>() is { } other) Take(other.GetRandomValue(), saveValue, saveToIndex);
    }

    /// <summary>Calls listeners with a value and returns their answers.</summary>
    public object?[] Invoke(FrameworkEventListener[]? listeners, T? value) => [.. (listeners ?? []).Select(listener => listener?.Invoke(value))];

    protected bool Has(int index) => index >= 0 && index < values.Count;

    private static string TextOf(T? value) => value.IsAlive() ? value.ToString() ?? "" : "";

    private T? Read(int index)
    {
        current = index;
        var value = values[index];
        Invoke(ValueRequested, value);
        return value;
    }

    private void Take(T? value, bool saveValue, int saveToIndex)
    {
        Invoke(ValueTransferred, value);
        if (saveValue) AddValue(value, saveToIndex);
    }
}
