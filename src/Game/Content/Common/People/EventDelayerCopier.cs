using Framework.Extensions;

namespace Framework.Custom;

/// <summary>Hands an alarm clock to whoever comes to a prop. It rings on him later, wherever he is by then.</summary>
public class EventDelayerCopier : Behaviour
{
    /// <summary>What is copied. It stays as it is and never runs itself.</summary>
    public EventDelayer? delayer;

    /// <summary>Where to look unless another place is given.</summary>
    public Transform? target;

    /// <summary>The copy goes beside the first component of this type.</summary>
    [SerializableTypeFilter(nameof(ShouldShow))]
    public SerializableType? searchComponent;

    /// <summary>For each listener of the first wait, the type of the component that it calls there.</summary>
    [SerializableTypeFilter(nameof(ShouldShow))]
    public SerializableType?[] components = [];

    public static bool ShouldShow(Type type) => type.IsAssignableTo(typeof(Component));

    /// <summary>The copy shares no waits, events or listeners with the original.</summary>
    public static T CopyComponent<T>(T original, GameObject destination) where T : Component => CopyOnto(original, destination);

    public void CopyDelay() => CopyDelay(null);

    public void CopyDelay(Transform? t)
    {
        if (delayer.OrNull() is not { modules: [var first, ..] } template || first.events.listeners.Length > components.Length)
        {
            Log.Warning($"{Name} copies nothing: it needs a delayer with a module, and a type for each of its listeners.", this);
            return;
        }

        Log.Info($"searchtype ={searchComponent?.SerializedType}", this);
        var receiver = Find(searchComponent, t.OrNull() ?? target.OrNull());
        Log.Info($"component c = {receiver}", this);
        if (receiver is null) return;

        var copy = CopyComponent(template, receiver.GameObject);
        Log.Info($"delay copy {copy}", this);
        copy.modules[0].component = copy;
        var listeners = copy.modules[0].events.listeners;
        for (var i = 0; i < listeners.Length; i++) listeners[i].targetObject = Find(components[i], copy.Transform);
        copy.StartDelay(0);
    }

    private static Component? Find(SerializableType? kind, Transform? place) =>
        kind?.SerializedType is { } type ? place?.GetAllBelow<Component>().Find(type.IsInstanceOfType) : null;
}
