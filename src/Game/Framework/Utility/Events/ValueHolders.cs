/*
 * Closes ParameterGenericBase over one type per class, so that each kind of argument has a
 * concrete class. Most inherit all their behaviour; the object holder reports a narrower type than
 * it is declared with, and the enumeration and type holders turn their value into storable fields
 * before saving and back after loading.
 */
using FastSerializer;

namespace Framework.Utility;

// One class per kind of argument. Listeners keep the first twelve kinds; the others serve code that stores single values.

[Serializable]
public class BoolValueHolder : ParameterGenericBase<bool>;

[Serializable]
public class ByteValueHolder : ParameterGenericBase<byte>;

[Serializable]
public class FloatValueHolder : ParameterGenericBase<float>;

[Serializable]
public class IntValueHolder : ParameterGenericBase<int>;

[Serializable]
public class StringValueHolder : ParameterGenericBase<string>;

[Serializable]
public class ObjectValueHolder : ParameterGenericBase<Object>
{
    /// <summary>What its provider finds, else what it holds; a holder without either stands for any object.</summary>
    public override Type GetSerializedType()
    {
        // GetValue in the base class compares this same type with the provider's, so a provider
        // that names a type is accepted. One that names none falls through to the held value.
        if (valueProvider.OrNull()?.GetObjectType() is { } provided) return provided;

        return value.OrNull()?.GetType() ?? typeof(Object);
    }
}

[Serializable]
public class Vector2ValueHolder : ParameterGenericBase<Vector2>
{
    /// <summary>
    /// Changes only the stored value; while a provider supplies the argument, GetValue does not
    /// show it.
    /// </summary>
    public void Add(Vector2 vector) => value += vector;

    public void Substract(Vector2 vector) => value -= vector;
}

[Serializable]
public class Vector3ValueHolder : ParameterGenericBase<Vector3>;

[Serializable]
public class Vector4ValueHolder : ParameterGenericBase<Vector4>;

[Serializable]
public class ColorValueHolder : ParameterGenericBase<Color>;

/// <summary>A member of any enumeration, stored by the number of its type and its name.</summary>
[Serializable]
public class EnumValueHolder : ParameterGenericBase<Enum>, IStoreHooks
{
    /// <summary>
    /// Zero means that no type is known, and loading then stops early.
    /// </summary>
    public long typeID;
    /// <summary>
    /// Storing the name lets members be reordered or renumbered, but a renamed member is no longer
    /// found. Combined flags are kept as a list such as "A, B", which parsing reads back.
    /// </summary>
    public string? stringValue;

    public override Type GetSerializedType() => value?.GetType() ?? typeof(Enum);

    /// <summary>Takes the first member when nothing is held yet.</summary>
    public override void SetSerializedType(Type type)
    {
        if (!type.IsEnum) throw new ArgumentException($"{type} is not an enumeration.", nameof(type));

        // GetValues sorts by number, not by declaration: for { B = 2, A = 1 } the first member is
        // A. An enumeration without members leaves the value null.
        if (value is null && Enum.GetValues(type) is { Length: > 0 } members) value = (Enum)members.GetValue(0)!;
        typeID = type.GetTypeID();
    }

    public void OnBeforeSerialize()
    {
        if (value is null) return;

        stringValue = value.ToString();
        typeID = value.GetType().GetTypeID();
    }

    public void OnAfterDeserialize()
    {
        if (typeID == 0 || string.IsNullOrEmpty(stringValue) || typeID.GetTypeFromID() is not { IsEnum: true } type) return;

        // A failed parse only warns and leaves the value as it was, so loading goes on.
        if (Enum.TryParse(type, stringValue, out var member)) value = (Enum)member;
        else Log.Warning($"{type.FullName} has no member \"{stringValue}\".");
    }
}

[Serializable]
public class TypeValueHolder : ParameterGenericBase<Type>, IStoreHooks
{
    public long typeID;

    /// <summary>
    /// The holder itself must not be null, though its value may be.
    /// </summary>
    public static implicit operator Type?(TypeValueHolder holder) => holder.value;

    /// <summary>
    /// A null type gives no holder at all, not a holder of null.
    /// </summary>
    public static implicit operator TypeValueHolder?(Type? type) => type is null ? null : new TypeValueHolder { value = type };

    public void OnBeforeSerialize() => typeID = value?.GetTypeID() ?? 0;

    /// <summary>
    /// Replaces the value in every case, unlike the enumeration holder, which keeps its own when
    /// nothing can be restored.
    /// </summary>
    public void OnAfterDeserialize() => value = typeID.GetTypeFromID();
}

[NotSaved]
public class CharValueHolder : ParameterGenericBase<char>;

[NotSaved]
public class DoubleValueHolder : ParameterGenericBase<double>;

/// <summary>
/// SetValue unboxes to exactly this type: a boxed int 5 throws InvalidCastException, a boxed 5L is
/// taken. The other number holders are just as strict.
/// </summary>
[NotSaved]
public class LongValueHolder : ParameterGenericBase<long>;

[NotSaved]
public class QuaternionValueHolder : ParameterGenericBase<Quaternion>;

[NotSaved]
public class SByteValueHolder : ParameterGenericBase<sbyte>;

[NotSaved]
public class ShortValueHolder : ParameterGenericBase<short>;

[NotSaved]
public class UIntValueHolder : ParameterGenericBase<uint>;

[NotSaved]
public class ULongValueHolder : ParameterGenericBase<ulong>;

[NotSaved]
public class UShortValueHolder : ParameterGenericBase<ushort>;
