using System.Runtime.CompilerServices;

namespace Services;

/// <summary>A service: born in the boot scene, it outlives every change of scenes. Of two of a kind the first one counts.</summary>
[NotSaved]
public abstract class BaseManager<T> : Behaviour where T : BaseManager<T>
{
    private static readonly ConditionalWeakTable<Stage, T> s_instances = [];

    [NotSaved]
    public bool IsInitialized;

    /// <summary>Begins its lines in the log.</summary>
    protected string Tag = "";

    public static T? Instance => s_instances.TryGetValue(Stage.Current, out var first) ? first : null;

    public virtual void Initialize()
    {
        IsInitialized = false;
        Tag = $"### {typeof(T).Name}: ";
        Log.Info($"### Initializing: {typeof(T).Name}");
    }

    protected override void WhenCreated()
    {
        GameObject.KeepAcrossScenes();
        s_instances.TryAdd(Stage.Current, (T)this);
    }
}
