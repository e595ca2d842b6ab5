namespace Platform;

/// <summary>
/// A scene on its way. Its files are read and its pictures prepared on other threads; then all objects are built between
/// two frames, and only after their hooks have run is it done.
/// </summary>
public sealed class SceneLoad : PendingWork
{
    /// <summary>How far it gets before the scene is activated.</summary>
    public const float Ready = 0.9f;

    private readonly SceneResource? _entry;
    private readonly bool _replaces;
    private readonly Task _reading;
    private readonly int _count;
    private int _read;

    internal SceneLoad(SceneResource? entry, bool replaces)
    {
        _entry = entry;
        _replaces = replaces;
        var needs = entry is null ? [] : Stage.Current.Resources.WithNeeds(entry);
        _count = Math.Max(needs.Count, 1);
        _reading = needs.Count == 0 ? Task.CompletedTask : Preparation.Start(needs, priority: 0, () => Interlocked.Increment(ref _read));
    }

    /// <summary>While this is false, the load stops at <see cref="Ready"/>.</summary>
    public bool MayActivate { get; set; } = true;

    /// <summary>Null until it is done, and when there is no such scene.</summary>
    public Scene? Scene { get; private set; }

    public override float Progress => IsDone ? 1 : _reading.IsCompleted ? Ready : Ready * _read / _count;

    internal override bool Advance()
    {
        if (!Stage.Current.Works.HasEnded(_reading) || !MayActivate) return false;
        if (_entry is null) return true;

        Scene = Stage.Current.Scenes.Build(_entry, _replaces);
        return true;
    }
}

internal sealed class SceneUnload(Scene scene) : PendingWork
{
    internal override bool Advance()
    {
        Stage.Current.Scenes.Unload(scene);
        return true;
    }
}
