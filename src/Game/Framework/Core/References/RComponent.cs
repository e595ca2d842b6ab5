using FastSerializer;

namespace Framework.Core;

/// <summary>Refers to a component that may be in another room just now: its runtime identifier outlives the component.</summary>
[Serializable]
public class RComponent
{
    private const int IdentifierKey = 1;

    private int _runtimeIdentifier;

    [DesignerSet]
    private Component? _component;

    /// <summary>It refers to something, whether or not that is on the stage.</summary>
    public bool HasIdentifier => _component != null || _runtimeIdentifier != 0;

    /// <summary>0 until the first save.</summary>
    public int RuntimeIdentifier => _runtimeIdentifier;

    /// <summary>The component, or null while it is not on the stage.</summary>
    public Component? StoredComponent
    {
        get => _component.OrNull();
        set
        {
            _component = value;
            _runtimeIdentifier = 0;
        }
    }

    /// <summary>Finds a socket or surface that has come to the scene later than whoever refers to it.</summary>
    public void LookAgain(Scene scene, RuntimeAssetDatabase database)
    {
        if (_component != null || _runtimeIdentifier == 0) return;

        _component = scene.GetAll<IHoldGameObject>(includeInactive: true).OfType<Component>()
            .FirstOrDefault(holder => database.ContainsObject(holder.InstanceId) && database.GetIdentifier(holder.InstanceId) == _runtimeIdentifier);
    }

    public static void SerializeRComponent(RComponent instance, SerializationTree tree)
    {
        var database = tree.GetAssetDatabase();

        // Also of somebody who has left the room before it was ever saved with them.
        if (instance._component is { } component && (component.IsAlive() || database.ContainsObject(component.InstanceId)))
        {
            instance._runtimeIdentifier = database.GetIdentifier(component.InstanceId);
        }

        tree.writer.WriteIntField(IdentifierKey, instance._runtimeIdentifier);
    }

    public static RComponent DeserializeRComponent(DeserializationTree tree, int end)
    {
        var instance = new RComponent();
        var reader = tree.reader;
        while (reader.InObject(end))
        {
            var key = reader.ReadInt();
            var next = reader.GetEndOfField(end);
            if (key == IdentifierKey)
            {
                instance._runtimeIdentifier = reader.ReadIntField();
                instance._component = tree.GetObjectDependency(instance._runtimeIdentifier, DeserializeLoadFlags.DependencyLoad) as Component;
            }

            reader.SetPosition(next);
        }

        return instance;
    }
}

/// <summary>Tells tools which components a field of type <see cref="RComponent"/> is meant for.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RComponentTypeAttribute(Type targetType) : Attribute
{
    public Type TargetType { get; } = targetType;
}
