using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;
using System.Runtime.InteropServices;

namespace FastSerializer;

/// <summary>
/// How one of the layer's own kinds is saved: a list of settings, each under a small tag. Tags stand in files: a new
/// setting goes to the end, and the tag of one that is gone stays unused.
/// </summary>
internal abstract class SavedKind
{
    private static readonly ConcurrentQueue<SavedKind> Kinds = new();

    /// <summary>The settings by tag, for whoever shows a file.</summary>
    public abstract IEnumerable<(int Tag, SavedFieldName Field)> Fields { get; }

    /// <summary>Registers a kind. Its list is made when the first object of the kind turns up, or by <see cref="PrepareAll"/>.</summary>
    public static void Register<T>(Action<SavedKind<T>> list) where T : Object
    {
        var kind = new SavedKind<T>(list);
        SerializationMappings.RegisterObjectSerializeDeserializeMethods(kind.Serialize, kind.Deserialize, typeof(T));
        Kinds.Enqueue(kind);
    }

    /// <summary>Makes the lists of all kinds on another thread, so that the first room need not wait for them.</summary>
    public static void PrepareAll() => Task.Run(static () =>
    {
        while (Kinds.TryDequeue(out SavedKind? kind)) kind.Prepare();
    });

    protected abstract void Prepare();
}

/// <inheritdoc/>
internal sealed class SavedKind<T> : SavedKind where T : Object
{
    private readonly List<Setting> _settings = [];
    private readonly Lazy<Dictionary<int, Setting>> _byTag;
    private Action<T>? _beforeReading;
    private int _nextTag = 1;

    public SavedKind(Action<SavedKind<T>> list) => _byTag = new(() =>
    {
        list(this);
        return _settings.ToDictionary(static setting => setting.Tag);
    });

    public override IEnumerable<(int Tag, SavedFieldName Field)> Fields =>
        _byTag.Value.Values.Select(static setting => (setting.Tag, new SavedFieldName(setting.Name, setting.Type)));

    /// <summary>The tag of the next setting; they count up from 1.</summary>
    public SavedKind<T> From(int tag)
    {
        _nextTag = tag;
        return this;
    }

    /// <summary>Properties that are stored by the rule of their type.</summary>
    public SavedKind<T> Add(params Expression<Func<T, object?>>[] properties) => AddIf(null, properties);

    /// <summary>Properties that are written only when they matter.</summary>
    public SavedKind<T> AddIf(Func<T, bool>? matters, params Expression<Func<T, object?>>[] properties)
    {
        foreach (Expression<Func<T, object?>> expression in properties)
        {
            // Values stand in a conversion to object.
            Expression body = expression.Body is UnaryExpression conversion ? conversion.Operand : expression.Body;
            var property = (PropertyInfo)((MemberExpression)body).Member;
            MethodInfo add = typeof(SavedKind<T>).GetMethod(nameof(AddProperty), BindingFlags.Instance | BindingFlags.NonPublic)!;
            add.MakeGenericMethod(property.PropertyType).Invoke(this, [property, matters]);
        }

        return this;
    }

    /// <summary>A value that is not quite a property.</summary>
    public SavedKind<T> Add<TValue>(string name, Func<T, TValue> get, Action<T, TValue> set) => Add(name, null, get, set, StoredValue<TValue>.Rule);

    /// <summary>A number that, unlike all others, may be endless.</summary>
    public SavedKind<T> AddLimit(string name, Func<T, float> get, Action<T, float> set) => Add(name, null, get, set, StoredValues.Limit);

    /// <summary>A setting with records of its own: none, one or several under its tag.</summary>
    public SavedKind<T> AddOwn(string name, Action<T, int, SerializationTree> write, Action<T, DeserializationTree> read)
    {
        _settings.Add(new Setting(_nextTag++, name, null, write, read));
        return this;
    }

    /// <summary>What a record leaves out is not what the object had, but what this makes of it.</summary>
    public SavedKind<T> BeforeReading(Action<T> prepare)
    {
        _beforeReading = prepare;
        return this;
    }

    public void Serialize(Object instance, SerializationTree tree)
    {
        Prepare();
        var thing = (T)instance;
        foreach (Setting setting in CollectionsMarshal.AsSpan(_settings))
        {
            setting.Write(thing, setting.Tag, tree);
        }
    }

    public void Deserialize(Object instance, DeserializationTree tree, int end)
    {
        var thing = (T)instance;
        Dictionary<int, Setting> settings = _byTag.Value;
        SerializationReader reader = tree.reader;
        if (reader.InObject(end)) _beforeReading?.Invoke(thing);
        while (reader.InObject(end))
        {
            int tag = reader.ReadInt();
            int next = reader.GetEndOfField(end);
            if (settings.TryGetValue(tag, out Setting? setting)) setting.Read(thing, tree);
            reader.SetPosition(next);
        }
    }

    protected override void Prepare() => _ = _byTag.Value;

    private void AddProperty<TValue>(PropertyInfo property, Func<T, bool>? matters) => Add(
        property.Name,
        matters,
        property.GetMethod!.CreateDelegate<Func<T, TValue>>(),
        property.SetMethod!.CreateDelegate<Action<T, TValue>>(),
        StoredValue<TValue>.Rule);

    private SavedKind<T> Add<TValue>(string name, Func<T, bool>? matters, Func<T, TValue> get, Action<T, TValue> set, StoredValue<TValue> stored)
    {
        _settings.Add(new Setting(_nextTag++, name, stored.ShownAs, Write, Read));
        return this;

        void Write(T instance, int tag, SerializationTree tree)
        {
            if (matters is null || matters(instance)) stored.Write(tree, tag, get(instance));
        }

        void Read(T instance, DeserializationTree tree)
        {
            if (stored.TryRead(tree, out TValue? value)) set(instance, value!);
        }
    }

    private sealed record Setting(int Tag, string Name, Type? Type, Action<T, int, SerializationTree> Write, Action<T, DeserializationTree> Read);
}
