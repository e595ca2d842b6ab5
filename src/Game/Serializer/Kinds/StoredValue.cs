/*
 * Chooses and holds the way in which a value of a given type is written under a tag and read back.
 * SavedKind asks StoredValue<TValue>.Rule, which has StoredValues.MakeRule pick a rule once for
 * each type and then keeps it. Special rules come first, then those for enums, object references
 * and arrays of references, and last the plain one, which uses the writer and reader methods for
 * the type. Some rules build on others: a converted value is handed to the rule of the type it is
 * stored as.
 */
using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace FastSerializer;

/// <summary>How a setting of that type is stored.</summary>
internal abstract class StoredValue<TValue>
{
    /// <summary>
    /// Made once for each type. The cast holds only if MakeRule returns a rule for exactly this
    /// type.
    /// </summary>
    public static StoredValue<TValue> Rule { get; } = (StoredValue<TValue>)StoredValues.MakeRule(typeof(TValue));

    /// <summary>The type that the bytes are of.</summary>
    public virtual Type ShownAs => typeof(TValue);

    /// <summary>
    /// The tag has to go out with the value, since SavedKind writes nothing around it.
    /// </summary>
    public abstract void Write(SerializationTree tree, int tag, TValue value);

    /// <summary>False for a value that this game does not know: the setting stays as it is.</summary>
    public abstract bool TryRead(DeserializationTree tree, [MaybeNull] out TValue value);
}

internal static class StoredValues
{
    /// <summary>
    /// These are searched before the general rules, so a type listed here never reaches them.
    /// Conversions chain: a ParticleRange becomes a Vector2 and then takes the MeasureValue rule,
    /// while a LayerMask becomes an int and takes the plain one. A ParticleColor is stored as two
    /// colours, and a row of any other length is read as white.
    /// </summary>
    private static readonly object[] OwnRules =
    [
        new ConvertedValue<LayerMask, int>(mask => mask, number => number),
        new ConvertedValue<ParticleRange, Vector2>(range => new Vector2(range.min, range.max), pair => new ParticleRange(pair.x, pair.y)),
        new ConvertedValue<ParticleColor, Color[]>(
            colors => [colors.min, colors.max], pair => pair.Length == 2 ? new ParticleColor(pair[0], pair[1]) : Color.White),
        new ConvertedValue<Margins, Vector4>(
            margins => new Vector4(margins.left, margins.right, margins.top, margins.bottom), row => new Margins(row.x, row.y, row.z, row.w)),
        new MeasureValue<float>(), new MeasureValue<Vector2>(), new MeasureValue<Vector3>(), new MeasureValue<Vector4>(),
        new MeasureValue<Quaternion>(), new MeasureValue<Rect>(), new MeasuresValue<Vector2>(), new MeasuresValue<Vector3>(),
        new CurveValue(),
        new GradientValue(),
    ];

    /// <summary>
    /// Kept out of OwnRules because it is a rule for float as well: the search takes the first
    /// match, so the two would compete for every float setting.
    /// </summary>
    public static StoredValue<float> Limit { get; } = new LimitValue();

    /// <summary>
    /// The order of the tests matters, because the plain rule takes whatever is left. Vector2[] is
    /// found among the own rules, Material[] gets ReferencesValue&lt;Material&gt;, and int[] falls
    /// through to PlainValue&lt;int[]&gt;.
    /// </summary>
    public static object MakeRule(Type type)
    {
        Type wanted = typeof(StoredValue<>).MakeGenericType(type);
        if (Array.Find(OwnRules, wanted.IsInstanceOfType) is { } own) return own;
        if (type.IsEnum) return Make(typeof(CodeValue<>), type);
        if (typeof(Object).IsAssignableFrom(type)) return Make(typeof(ReferenceValue<>), type);
        if (type.IsArray && typeof(Object).IsAssignableFrom(type.GetElementType())) return Make(typeof(ReferencesValue<>), type.GetElementType()!);

        return Make(typeof(PlainValue<>), type);
    }

    /// <summary>
    /// The rule classes need a constructor without parameters. An exception thrown in it, such as
    /// the one from Find, arrives wrapped in a TargetInvocationException.
    /// </summary>
    private static object Make(Type rule, Type argument) => Activator.CreateInstance(rule.MakeGenericType(argument))!;

    /// <summary>Numbers, texts, vectors, colours and arrays of them.</summary>
    private class PlainValue<TValue> : StoredValue<TValue>
    {
        /// <summary>
        /// Both methods are looked up when the rule is made, so a type without a writer or reader
        /// fails at that point and not in the middle of a record.
        /// </summary>
        private readonly Action<SerializationWriter, int, TValue> _write = Find(SerializationWriter.GetWriterMethod).CreateDelegate<Action<SerializationWriter, int, TValue>>();
        private readonly Func<SerializationReader, TValue> _read = Find(SerializationReader.GetReaderMethod).CreateDelegate<Func<SerializationReader, TValue>>();

        public override void Write(SerializationTree tree, int tag, TValue value) => _write(tree.writer, tag, value);

        public override bool TryRead(DeserializationTree tree, [MaybeNull] out TValue value)
        {
            value = Read(tree.reader);
            return true;
        }

        /// <summary>
        /// Derived rules override this to check what was read; TryRead stays the same for them.
        /// </summary>
        protected virtual TValue Read(SerializationReader reader) => _read(reader);

        private static MethodInfo Find(Func<Type, MethodInfo?> methods) =>
            methods(typeof(TValue)) ?? throw new NotSupportedException($"There is no rule by which a {typeof(TValue)} is saved.");
    }

    /// <summary>A place, size or speed.</summary>
    private sealed class MeasureValue<TValue> : PlainValue<TValue> where TValue : unmanaged
    {
        /// <summary>
        /// The value passes through Measures on the way out and again on the way in, so a bad
        /// number in a file is dealt with even if this code did not write it.
        /// </summary>
        public override void Write(SerializationTree tree, int tag, TValue value) => base.Write(tree, tag, Measures.Storable(value));

        protected override TValue Read(SerializationReader reader) => Measures.Checked(base.Read(reader), reader);
    }

    private sealed class MeasuresValue<TValue> : PlainValue<TValue[]?> where TValue : unmanaged
    {
        public override void Write(SerializationTree tree, int tag, TValue[]? values) => base.Write(tree, tag, Measures.Storable(values));

        protected override TValue[]? Read(SerializationReader reader) => Measures.Checked(base.Read(reader), reader);
    }

    /// <summary>What something can bear; endless when it never gives way.</summary>
    private sealed class LimitValue : PlainValue<float>
    {
        public override void Write(SerializationTree tree, int tag, float value) => base.Write(tree, tag, Measures.StorableNumber(value));

        protected override float Read(SerializationReader reader) => Measures.CheckedNumber(base.Read(reader), reader);
    }

    /// <summary>Stored as another type that can hold the same.</summary>
    private sealed class ConvertedValue<TValue, TStored>(Func<TValue, TStored> store, Func<TStored, TValue> restore) : StoredValue<TValue>
    {
        // Not before it is used: the rules are still being made when this one is.
        private static StoredValue<TStored> Stored => StoredValue<TStored>.Rule;

        /// <summary>
        /// Whoever shows a file needs the type of the bytes, so a LayerMask is reported as int.
        /// </summary>
        public override Type ShownAs => typeof(TStored);

        public override void Write(SerializationTree tree, int tag, TValue value) => Stored.Write(tree, tag, store(value));

        public override bool TryRead(DeserializationTree tree, [MaybeNull] out TValue value)
        {
            Stored.TryRead(tree, out TStored? stored);
            // Only a stored type that can be null can fail here: a null colour row returns false
            // and leaves the setting alone, while an int or Vector2 is always restored.
            value = stored is null ? default : restore(stored);
            return stored is not null;
        }
    }

    /// <summary>Enums, by their number.</summary>
    private sealed class CodeValue<TValue> : StoredValue<TValue> where TValue : unmanaged, Enum
    {
        /// <summary>
        /// Looked up once for each enum type, as it is needed on every read.
        /// </summary>
        private readonly bool _isSet = typeof(TValue).IsDefined(typeof(FlagsAttribute), inherit: false);

        /// <summary>
        /// BitCast demands equal sizes, so the enum must be four bytes wide; one based on byte
        /// would throw.
        /// </summary>
        public override void Write(SerializationTree tree, int tag, TValue value) =>
            tree.writer.WriteIntField(tag, Unsafe.BitCast<TValue, int>(value));

        public override bool TryRead(DeserializationTree tree, out TValue value)
        {
            value = Unsafe.BitCast<int, TValue>(tree.reader.ReadIntField());
            // A combination of flags often has no name of its own: 1 and 2 together give 3, which
            // IsDefined would refuse. Flag enums are therefore accepted as they are, and other
            // enums only with a known number.
            return _isSet || Enum.IsDefined(value);
        }
    }

    private sealed class ReferenceValue<TValue> : StoredValue<TValue?> where TValue : Object
    {
        public override void Write(SerializationTree tree, int tag, TValue? value) => tree.SerializeObject(tag, value);

        /// <summary>
        /// True even for null, so an empty reference in the record clears the property.
        /// </summary>
        public override bool TryRead(DeserializationTree tree, out TValue? value)
        {
            value = tree.DeserializeObject<TValue>();
            return true;
        }
    }

    private sealed class ReferencesValue<TElement> : StoredValue<TElement[]?> where TElement : Object
    {
        public override void Write(SerializationTree tree, int tag, TElement[]? value) => tree.SerializeArrayObject(tag, value);

        public override bool TryRead(DeserializationTree tree, out TElement[]? value)
        {
            value = tree.DeserializeArrayObject<TElement>();
            return true;
        }
    }

    private sealed class CurveValue : StoredValue<AnimationCurve?>
    {
        /// <summary>
        /// The curve is a nested record, whose content AnimationCurveSerializer writes and reads;
        /// ClassSerialization puts the tag to it.
        /// </summary>
        public override void Write(SerializationTree tree, int tag, AnimationCurve? value) =>
            ClassSerialization<AnimationCurve>.Serialize(tag, value, tree, AnimationCurveSerializer.SerializerForAnimationCurve);

        public override bool TryRead(DeserializationTree tree, out AnimationCurve? value)
        {
            value = ClassSerialization<AnimationCurve>.Deserialize(tree, AnimationCurveSerializer.DeserializerForAnimationCurve);
            return true;
        }
    }

    /// <summary>A row of numbers: how many colours, each with its time, then each opacity with its time.</summary>
    private sealed class GradientValue : StoredValue<Gradient?>
    {
        public override Type ShownAs => typeof(float[]);

        public override void Write(SerializationTree tree, int tag, Gradient? value)
        {
            // Null gets a field of its own, so that reading sets the property to null; with no
            // field it would keep its old gradient.
            if (value is null)
            {
                tree.writer.WriteNullField(tag);
                return;
            }

            GradientColor[] colors = value.Colors;
            IEnumerable<float> row = colors.SelectMany(static key => new[] { key.color.r, key.color.g, key.color.b, key.color.a, key.time });
            row = row.Concat(value.Alphas.SelectMany(static key => new[] { key.alpha, key.time }));
            // The count comes first because nothing else marks where the opacities begin. Two
            // colours and two opacities give 1 + 2 * 5 + 2 * 2 = 15 numbers.
            tree.writer.WriteFloatArrayField(tag, [colors.Length, .. row]);
        }

        public override bool TryRead(DeserializationTree tree, out Gradient? value)
        {
            value = null;
            // A missing or empty row counts as a null gradient, which is a valid value and not a
            // failed read.
            if (tree.reader.ReadFloatArrayField() is not { Length: > 0 } row) return true;

            // Finds where the colours end: a count of 2 gives 1 + 2 * 5 = 11, so the colours stand
            // at 1 to 10 and the opacities start at 11.
            int colorsEnd = 1 + (int)Math.Clamp(row[0], 0, row.Length / 5) * 5;
            // Numbers are regrouped in the order in which Write laid them out, five for a colour
            // and two for an opacity. A single number left over at the end is dropped.
            value = new Gradient(
                [.. row[1..colorsEnd].Chunk(5).Select(static key => new GradientColor(new Color(key[0], key[1], key[2], key[3]), key[4]))],
                [.. row[colorsEnd..].Chunk(2).Where(static key => key.Length == 2).Select(static key => new GradientAlpha(key[0], key[1]))]);
            return true;
        }
    }
}
