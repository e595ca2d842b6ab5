namespace Framework.Utility;

/// <summary>One stored argument of a listener's call.</summary>
public abstract class ParameterBase
{
    /// <summary>The position in the call that it fills.</summary>
    public abstract byte Index { get; set; }

    /// <summary>Finds the value at the moment of the call, if there is one.</summary>
    public abstract DynamicEventParameter? Provider { get; set; }

    /// <summary>The type that stands at its position when a fitting method is looked for.</summary>
    public abstract Type GetSerializedType();

    public abstract object? GetValue();

    public abstract void SetValue(object? value);

    /// <summary>Gets ready for a parameter of that type.</summary>
    public abstract void SetSerializedType(Type type);
}

/// <summary>An argument of one kind: a value kept here, or a provider that finds it at the moment of the call.</summary>
public abstract class ParameterGenericBase<T> : ParameterBase
{
    public T? value;
    public DynamicEventParameter? valueProvider;
    public byte index;

    public override byte Index
    {
        get => index;
        set => index = value;
    }

    public override DynamicEventParameter? Provider
    {
        get => valueProvider;
        set => valueProvider = value;
    }

    public override Type GetSerializedType() => typeof(T);

    public override object? GetValue() =>
        valueProvider.OrNull() is { } provider && GetSerializedType().IsAssignableFrom(provider.GetObjectType()) ? provider.GetObject() : value;

    public override void SetValue(object? value)
    {
        if (value is null && default(T) is not null) throw new InvalidCastException($"Nothing is no {typeof(T).Name}.");

        this.value = (T?)value;
    }

    public override void SetSerializedType(Type type)
    {
    }
}
