/*
 * Copies game objects with everything below them, single components and data assets. MakeTree
 * builds the twins and notes each pair in _copies and _components; TakeOverMembers then runs
 * CopyRecord over the pairs, which goes down through records and lists by way of CopyValue.
 * References are looked up in _copies: what was copied along is replaced by its twin, anything
 * else stays shared with the original. Each copy needs a Copier of its own, since _copies holds
 * the answers for just that one.
 */
using System.Collections;
using System.Runtime.CompilerServices;

namespace Platform;

internal readonly record struct Pose(Vector3 Position, Quaternion Rotation);

/// <summary>
/// One copy under way. First all objects and components are made, then their members are taken over, so that references
/// can be turned to the copies whichever way they point. Hooks run when the load closes.
/// </summary>
internal sealed class Copier
{
    /// <summary>
    /// Compared by identity, because two records that are equal by value must still become two
    /// records.
    /// </summary>
    private readonly Dictionary<object, object> _copies = new(ReferenceEqualityComparer.Instance);
    private readonly List<(Component From, Component To)> _components = [];
    /// <summary>
    /// When true, members marked StartsAnew are taken over too; when false, they stay as the new
    /// object has them.
    /// </summary>
    private readonly bool _fromTemplate;

    private Copier(bool fromTemplate) => _fromTemplate = fromTemplate;

    /// <summary>
    /// For a component its whole game object is copied, and the twin of that component is returned.
    /// </summary>
    public static T Copy<T>(T original, Transform? parent, Scene scene, Pose? pose = null) where T : Object
    {
        if (original.IsGone()) throw new ArgumentNullException(nameof(original), "There is nothing to copy.");

        return original switch
        {
            GameObject thing => (T)(Object)CopyThing(thing, thing, parent, scene, pose),
            Component component => (T)CopyThing(component.GameObject, component, parent, scene, pose),
            DataAsset asset => (T)(Object)CopyAsset(asset),
            _ => throw new ArgumentException($"A {original.GetType().Name} cannot be copied this way.", nameof(original)),
        };
    }

    /// <summary>Copies a template as part of a load that is under way, under a name of its own.</summary>
    public static GameObject CopyPart(GameObject template, string name, Transform? parent, Scene scene)
    {
        var copier = new Copier(fromTemplate: true);
        var copy = copier.MakeTree(template, scene);
        copy.Name = name;
        if (parent is not null) copy.Transform.SetParent(parent, keepWorld: false);
        copier.TakeOverMembers();
        return copy;
    }

    public static T CopyOnto<T>(T original, GameObject destination) where T : Component
    {
        using var load = Stage.Current.Loads.Open();
        var copier = new Copier(!original.GameObject.Scene.IsLive);
        var twin = destination.AddAlone(original.GetType());
        // Only this pair is known, so references to the component itself turn to the twin, while
        // those to its neighbours or its game object still point to the originals.
        copier._copies[original] = twin;
        copier._components.Add((original, twin));
        copier.TakeOverMembers();
        return (T)twin;
    }

    private static Object CopyThing(GameObject original, Object wanted, Transform? parent, Scene scene, Pose? pose)
    {
        using var load = Stage.Current.Loads.Open();
        var copier = new Copier(!original.Scene.IsLive);
        var copy = copier.MakeTree(original, scene);
        copy.Name = original.Name + Object.CopyMark;
        if (parent is not null) copy.Transform.SetParent(parent, keepWorld: false);
        copier.TakeOverMembers();
        if (pose is { } place)
        {
            // Comes after the parent and the members, so that neither can move the copy away from
            // the place asked for.
            copy.Transform.Rotation = place.Rotation;
            copy.Transform.Position = place.Position;
        }

        return (Object)copier._copies[wanted];
    }

    private static DataAsset CopyAsset(DataAsset original)
    {
        var copier = new Copier(fromTemplate: true);
        var copy = DataAsset.Create(original.GetType());
        copy.Name = original.Name + Object.CopyMark;
        // Known before its members are read, so an asset that refers to itself gives a copy that
        // refers to itself.
        copier._copies[original] = copy;
        copier.CopyRecord(original, copy);
        return copy;
    }

    private GameObject MakeTree(GameObject original, Scene scene)
    {
        var copy = new GameObject(original.Name, scene)
        {
            HideFlags = original.HideFlags,
            Layer = original.Layer,
            Label = original.Label,
            IsStatic = original.IsStatic,
        };
        copy.SetActive(original.IsActive);
        _copies[original] = copy;

        foreach (var component in original.Components)
        {
            // A new game object already has its Transform, so that one is used instead of adding a
            // second.
            var twin = component.GetType() == typeof(Transform) ? copy.Transform : copy.AddAlone(component.GetType());
            twin.HideFlags = component.HideFlags;
            _copies[component] = twin;
            _components.Add((component, twin));
        }

        foreach (var child in original.Transform.ChildList)
        {
            MakeTree(child.GameObject, scene).Transform.SetParent(copy.Transform, keepWorld: false);
        }

        return copy;
    }

    private void TakeOverMembers()
    {
        foreach (var (from, to) in _components)
        {
            CopyRecord(from, to);
            // Later pairs do not have their members yet, so a component must not count on the
            // others being filled here.
            to.WhenCopied(from);
        }
    }

    private void CopyRecord(object from, object to)
    {
        StoreHooks.Before(from);
        foreach (var member in TypeMembers.Of(from.GetType()).All)
        {
            if (member.StartsAnew && !_fromTemplate) continue;

            var value = member.Get(from);
            member.Set(to, member.Kind == MemberKind.Value ? value : CopyValue(value, member.Kind));
        }

        StoreHooks.After(to);
    }

    private object? CopyValue(object? value, MemberKind kind)
    {
        if (value is null) return null;

        switch (kind)
        {
            case MemberKind.Reference:
                return _copies.GetValueOrDefault(value, value);
            case MemberKind.Record:
                // A record met twice stays one record, also when it holds itself.
                if (_copies.TryGetValue(value, out var known)) return known;
                var copy = MakeRecord(value.GetType());
                // Entered before it is filled, or a record that holds itself would be copied
                // without end. A struct has no identity by which it could be met again.
                if (!value.GetType().IsValueType) _copies[value] = copy;
                CopyRecord(value, copy);
                return copy;
            case MemberKind.List:
                // Lists are not entered in _copies: one list held by two members becomes two
                // lists.
                return CopyList((IList)value);
            default:
                return value;
        }
    }

    private IList CopyList(IList list)
    {
        var kind = MemberKinds.Of(MemberKinds.ElementOf(list.GetType())!);
        if (list is Array array)
        {
            // Clone gives the right length and element type but still holds the original's items,
            // so all but plain values are replaced one by one.
            var copy = (Array)array.Clone();
            if (kind == MemberKind.Value) return copy;

            for (var i = 0; i < copy.Length; i++) copy.SetValue(CopyValue(copy.GetValue(i), kind), i);
            return copy;
        }

        var items = (IList)Activator.CreateInstance(list.GetType())!;
        foreach (var item in list) items.Add(CopyValue(item, kind));
        return items;
    }

    /// <summary>
    /// Classes need a constructor without parameters; a struct is made without running any, as its
    /// members are filled next.
    /// </summary>
    private static object MakeRecord(Type type) =>
        type.IsValueType ? RuntimeHelpers.GetUninitializedObject(type) : Activator.CreateInstance(type)!;
}
