/*
 * Holds one wired call as a target, a method name and arguments sorted into arrays by kind. An
 * argument's position in the call is the Index of its holder, not its place in an array, so the
 * indexes of all arrays together must run from 0 without gaps. The Create methods make holders
 * from values or types and hand them to SaveParametersToArrays, which numbers and sorts them.
 * Invoke reads them back by position and looks for a method that fits their types.
 */
namespace Framework.Utility;

/// <summary>
/// One entry of a designer-bound event: which method of which object to call, and with what. Arguments are stored in
/// holders, one array per kind; the remap gives single positions to the arguments of the event instead.
/// </summary>
[Serializable]
public partial class FrameworkEventListener
{
    /// <summary>
    /// Matters only when the target is a DynamicEventParameter: if set, the call goes to the object
    /// which that finds, otherwise to the target itself.
    /// </summary>
    public bool useDynamicParameter = true;
    public Object? targetObject;
    public string? methodName;
    public BoolValueHolder[]? boolParameters = [];
    public ByteValueHolder[]? byteParameters = [];
    public FloatValueHolder[]? floatParameters = [];
    public IntValueHolder[]? intParameters = [];
    public StringValueHolder[]? stringParameters = [];
    public ObjectValueHolder[]? objectParameters = [];
    public Vector2ValueHolder[]? vector2Parameters = [];
    public Vector3ValueHolder[]? vector3Parameters = [];
    public Vector4ValueHolder[]? vector4Parameters = [];
    public ColorValueHolder[]? colorParameters = [];
    public EnumValueHolder[]? enumParameters = [];
    public TypeValueHolder[]? typeParameters = [];
    /// <summary>
    /// Flat pairs of call position and event argument: [2, 0] puts the event's first argument at
    /// position 2. That position still needs a holder, because the holders alone decide how long
    /// the call is.
    /// </summary>
    public byte[]? remap;
    /// <summary>
    /// While this is null, a remapped position takes its type from its stored holder.
    /// </summary>
    public DynamicTypesDelegate? dynamicTypesProvider;

    public FrameworkEventListener()
    {
    }

    /// <summary>Listens with stored values. The full method name only tells overloads apart for readers.</summary>
    public FrameworkEventListener(Object? targetObject, string? methodName, string? fullMethodName, object?[]? objects)
    {
        this.targetObject = targetObject;
        this.methodName = methodName;
        if (objects is { Length: > 0 }) CreateFromValues(objects);
    }

    /// <summary>Listens with default values of the given types.</summary>
    public FrameworkEventListener(Object? targetObject, string? methodName, string? fullMethodName, Type[]? types)
    {
        this.targetObject = targetObject;
        this.methodName = methodName;
        if (types is { Length: > 0 }) CreateFromTypes(types);
    }

    /// <summary>Tells the types of the event's arguments.</summary>
    public delegate Type[] DynamicTypesDelegate();

    public bool CreateMethodFromValues(string methodName, object?[] objects)
    {
        this.methodName = methodName;
        return CreateFromValues(objects);
    }

    public bool CreateMethodFromTypes(string methodName, Type[] types)
    {
        this.methodName = methodName;
        return CreateFromTypes(types);
    }

    /// <summary>Replaces the arguments. False, with the old ones kept, when a value is of no kind that can be stored.</summary>
    public bool CreateFromValues(object?[] objects)
    {
        remap = [];
        var holders = new ParameterBase[objects.Length];
        for (var i = 0; i < objects.Length; i++)
        {
            // A null value has no type to choose a holder by, so it ends the attempt just like an
            // unknown kind.
            if (objects[i] is not { } value || GetInstantiator(value.GetType()) is not { } create) return false;

            holders[i] = create();
            // One kind of holder can serve many types, as EnumValueHolder does for enums, so the
            // exact type is kept for the method search.
            holders[i].SetSerializedType(value.GetType());
            holders[i].SetValue(value);
        }

        // Reached only when every value has its holder, so a failure halfway leaves the arrays as
        // they were.
        SaveParametersToArrays(holders);
        return true;
    }

    /// <inheritdoc cref="CreateFromValues"/>
    public bool CreateFromTypes(Type[] types)
    {
        remap = [];
        // GetFromTypes returns null for a type without a holder; this check makes sure that it
        // does not.
        if (!CanCreateFromTypes(types)) return false;

        SaveParametersToArrays(GetFromTypes(types)!);
        return true;
    }

    /// <summary>Replaces the arguments; their positions follow from their order.</summary>
    public void SaveParametersToArrays(ParameterBase[] parameters)
    {
        // Kinds that the new arguments lack must be emptied too, since GetSize counts the holders
        // of all arrays and a leftover would lengthen the call.
        boolParameters = [];
        byteParameters = [];
        floatParameters = [];
        intParameters = [];
        stringParameters = [];
        objectParameters = [];
        vector2Parameters = [];
        vector3Parameters = [];
        vector4Parameters = [];
        colorParameters = [];
        enumParameters = [];
        typeParameters = [];
        for (var i = 0; i < parameters.Length; i++)
        {
            // For an int, a string and an int the indexes are 0, 1 and 2; intParameters then holds
            // 0 and 2, stringParameters holds 1.
            parameters[i].Index = (byte)i;
            AddParameterToArray(parameters[i]);
        }
    }

    /// <summary>Gives a position of the call to an argument of the event.</summary>
    public void SetRemap(byte outputIndex, byte dynamicIndex)
    {
        // With remap [0, 1, 2, 0], giving argument 1 to position 2 overwrites the last byte, while
        // giving argument 0 to position 1 appends 1, 0. So a position gets no second pair.
        if (PairOf(outputIndex) is var pair and >= 0) remap![pair + 1] = dynamicIndex;
        else remap = [.. remap ?? [], outputIndex, dynamicIndex];
    }

    public void RemoveRemap(byte outputIndex)
    {
        // Taking position 0 out of [0, 1, 2, 0] leaves [2, 0]; the call then uses the stored
        // holder at position 0 again.
        if (PairOf(outputIndex) is var pair and >= 0) remap = [.. remap![..pair], .. remap[(pair + 2)..]];
    }

    /// <summary>Which argument of the event goes to a position of the call; -1 for none.</summary>
    public int TryGetDynamicParameterIndex(byte position) => PairOf(position) is var pair and >= 0 ? remap![pair + 1] : -1;

    private int PairOf(byte position)
    {
        // Steps from pair to pair and compares only the first byte of each, so an argument number
        // is not mistaken for a position. A single byte left at the end is ignored.
        for (var i = 0; i + 1 < (remap?.Length ?? 0); i += 2)
        {
            if (remap![i] == position) return i;
        }

        return -1;
    }

    /// <summary>
    /// A new kind of holder needs a case here and a place in SaveParametersToArrays, GetSize and
    /// GetParameterFromArray; without a case its argument is dropped silently.
    /// </summary>
    private void AddParameterToArray(ParameterBase parameter)
    {
        switch (parameter)
        {
            case BoolValueHolder holder: boolParameters = boolParameters!.Add(holder); break;
            case ByteValueHolder holder: byteParameters = byteParameters!.Add(holder); break;
            case FloatValueHolder holder: floatParameters = floatParameters!.Add(holder); break;
            case IntValueHolder holder: intParameters = intParameters!.Add(holder); break;
            case StringValueHolder holder: stringParameters = stringParameters!.Add(holder); break;
            case ObjectValueHolder holder: objectParameters = objectParameters!.Add(holder); break;
            case Vector2ValueHolder holder: vector2Parameters = vector2Parameters!.Add(holder); break;
            case Vector3ValueHolder holder: vector3Parameters = vector3Parameters!.Add(holder); break;
            case Vector4ValueHolder holder: vector4Parameters = vector4Parameters!.Add(holder); break;
            case ColorValueHolder holder: colorParameters = colorParameters!.Add(holder); break;
            case EnumValueHolder holder: enumParameters = enumParameters!.Add(holder); break;
            case TypeValueHolder holder: typeParameters = typeParameters!.Add(holder); break;
        }
    }

    private int GetSize() =>
        Count(boolParameters) + Count(byteParameters) + Count(floatParameters) + Count(intParameters) +
        Count(stringParameters) + Count(objectParameters) + Count(vector2Parameters) + Count(vector3Parameters) +
        Count(vector4Parameters) + Count(colorParameters) + Count(enumParameters) + Count(typeParameters);

    /// <summary>
    /// Null when no holder has that index, which RefreshTypes answers with an exception unless the
    /// event supplies the type.
    /// </summary>
    private ParameterBase? GetParameterFromArray(int position) =>
        At(boolParameters, position) ?? At(byteParameters, position) ?? At(floatParameters, position) ??
        At(intParameters, position) ?? At(stringParameters, position) ?? At(objectParameters, position) ??
        At(vector2Parameters, position) ?? At(vector3Parameters, position) ?? At(vector4Parameters, position) ??
        At(colorParameters, position) ?? At(enumParameters, position) ?? At(typeParameters, position);

    /// <summary>
    /// Arrays of each holder kind can be passed as ParameterBase[] because arrays of classes are
    /// covariant; a null array counts as empty.
    /// </summary>
    private static int Count(ParameterBase[]? parameters) => parameters?.Length ?? 0;

    private static ParameterBase? At(ParameterBase[]? parameters, int position)
    {
        foreach (var parameter in parameters ?? [])
        {
            if (parameter.Index == position) return parameter;
        }

        return null;
    }
}
