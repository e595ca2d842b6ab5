namespace Platform;

/// <summary>Loading scenes from world files, over several frames.</summary>
public sealed partial class SceneList
{
    private bool _hasBegun;

    /// <summary>The game being played: its scenes can be loaded by number.</summary>
    public GameFile? Game { get; private set; }

    /// <summary>Loads the first scene of a game; without a name, of the first game there is.</summary>
    public SceneLoad StartGame(string? name = null)
    {
        var games = Stage.Current.Resources.Games;
        Game = name is null ? games.FirstOrDefault() : games.FirstOrDefault(game => game.Name == name);
        if (Game is null)
        {
            throw new ArgumentException(
                games.Count == 0 ? "The world has not been built: there is no game in it." : $"There is no game \"{name}\". There is {string.Join(", ", games.Select(static game => game.Name))}.");
        }

        return Replace(0);
    }

    /// <summary>Adds a scene to those that are there.</summary>
    public SceneLoad LoadLater(string name)
    {
        var entry = Stage.Current.Resources.FindScene(name);
        if (entry is null) Log.Error($"There is no scene \"{name}\".");
        return Stage.Current.Works.Add(new SceneLoad(entry, replaces: false));
    }

    /// <summary>Loads a scene of the game by its number; once it is there, all others go.</summary>
    public SceneLoad Replace(int index)
    {
        var scenes = Game?.Scenes ?? [];
        var entry = (uint)index < (uint)scenes.Length ? Stage.Current.Resources.FindScene(scenes[index]) : null;
        if (entry is null) Log.Error($"The game has no scene {index}.");
        return Stage.Current.Works.Add(new SceneLoad(entry, replaces: true));
    }

    /// <summary>Takes the scene off the stage before the next frame. From now on it counts as leaving.</summary>
    public PendingWork UnloadLater(Scene scene)
    {
        scene.IsUnloading = true;
        return Stage.Current.Works.Add(new SceneUnload(scene));
    }

    internal Scene Build(SceneResource entry, bool replaces)
    {
        if (!_hasBegun) StartUp.RunBefore();

        var scene = Create(entry.Name, entry.Path);
        scene.IsLoaded = false;
        if (replaces)
        {
            _active = scene;
            foreach (var other in _scenes.ToArray())
            {
                if (other != scene && other != Kept) Unload(other);
            }
        }

        Stage.Current.Resources.Fill(scene, entry);
        scene.IsLoaded = true;

        if (!_hasBegun) StartUp.RunAfter();
        _hasBegun = true;
        return scene;
    }
}
