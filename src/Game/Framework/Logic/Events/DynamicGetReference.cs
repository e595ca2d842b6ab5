using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Stands for a component of an object in another scene, as long as that scene is there.</summary>
public class DynamicGetReference : DynamicEventParameter
{
    [SavedKey(0x5E33149A)]
    public CrossSceneReference crossSceneReference = new();

    [SerializableTypeFilter(nameof(ShouldShow))]
    public SerializableType serializableType = new();

    public override object? GetObject() =>
        serializableType.SerializedType is { } type ? crossSceneReference.Target.OrNull()?.Get(type) : null;

    public override Type? GetObjectType() => serializableType.SerializedType;

    public bool ShouldShow(Type type) => typeof(Component).IsAssignableFrom(type);
}
