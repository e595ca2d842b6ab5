namespace Framework.Core.Managers;

/// <summary>
/// Through which everything makes its sounds. It lends out players, several per clip when sounds overlap, and knows what
/// things sound like when they land or are eaten.
/// </summary>
[Manager(isUnique: false)]
public class SoundManager : ManagerBase
{
    private const int LinearRolloff = 2;

    private static readonly Dictionary<string, SoundManager> soundManagers = [];

    public SoundManagerData? soundManagerData;

    /// <summary>By the name of the clip: one from the asset file is unpacked anew for each visit.</summary>
    private readonly Dictionary<string, List<AudioController>> _controllers = [];
    private GameObject? _instanceExample;
    private AudioListener? _listener;

    public override int Order => ManagerOrder.SOUND_MANAGER;

    public AudioListener? Listener
    {
        get
        {
            if (_listener == null) _listener = Stage.Current.Scenes.Get<AudioListener>();
            return _listener;
        }
    }

    /// <summary>The sound manager of the running scene.</summary>
    public static SoundManager? GetSoundManager() =>
        ManagerRunner.FindManagerRunner() is { } runner ? soundManagers.GetValueOrDefault(runner.GameObject.Scene.Path) : null;

    public override void HandleAwake(ManagerRunner runner)
    {
        base.HandleAwake(runner);
        _controllers.Clear();
        soundManagers[runner.GameObject.Scene.Path] = this;
    }

    public override void HandleStart(ManagerRunner runner)
    {
        base.HandleStart(runner);
        _listener = Listener;
    }

    /// <summary>Plays a clip; with a target it comes from there and moves with it. Null without a clip.</summary>
    public AudioController? Play(
        AudioClip? clip, float volume = 1, float delay = 0, bool loop = false, bool is3D = false, Transform? target = null,
        bool fadeIn = false, bool fadeOut = false, float distance = 1)
    {
        if (clip == null) return null;

        var controller = GetControllerFromDictionary(clip!);
        controller.is3D = is3D;
        if (target != null)
        {
            Place(controller, target!, minDistance: distance, maxDistance: 30);
            controller.Spread = 0.25f;
        }

        controller.Loop = loop;
        controller.Volume = volume;
        if (fadeIn == fadeOut) controller.Play(delay);
        else if (fadeIn) controller.FadeIn(1);
        else controller.FadeOut(1);
        return controller;
    }

    /// <summary>Plays what a thing of that kind sounds like when it lands; a volume below 0 takes the table's own.</summary>
    public AudioController? Play(
        DefaultDropSounds type, float volume = -1, float delay = 0, bool loop = false, bool is3D = false, Transform? target = null,
        bool fadeIn = false, bool fadeOut = false, float distance = 1)
    {
        if (GetDropData(type) is { } data) return Play(data.clip, data.volume * OwnVolume(volume), delay, loop, is3D, target, fadeIn, fadeOut, distance);

        Log.Warning("Dropsound not found: " + type, this);
        return null;
    }

    /// <summary>Plays one of the sounds of eating or drinking.</summary>
    public AudioController? Play(
        DefaultConsumeSounds type, float volume = -1, float delay = 0, bool loop = false, bool is3D = false, Transform? target = null,
        bool fadeIn = false, bool fadeOut = false, float distance = 1)
    {
        if (GetFoodSoundData(type) is { } data) return Play(data.GetClip(), data.volume * OwnVolume(volume), delay, loop, is3D, target, fadeIn, fadeOut, distance);

        Log.Warning("ConsumeSound not found: " + type, this);
        return null;
    }

    /// <summary>Gets a player ready without playing it.</summary>
    public AudioController? Get(
        AudioClip? clip, float volume = 1, float delay = 0, bool loop = false, bool is3D = false, Transform? target = null, float distance = 1)
    {
        if (clip == null) return null;

        var controller = GetControllerFromDictionary(clip!);
        if (target != null)
        {
            controller.is3D = is3D;
            Place(controller, target!, minDistance: distance, maxDistance: 25);
        }

        controller.Loop = loop;
        controller.Volume = volume;
        return controller;
    }

    /// <summary>Hands out a player for the caller to keep; a locked one is never lent to anybody else.</summary>
    public AudioController Allocate(AudioClip? clip, bool lockController, bool is3D, Transform? target)
    {
        var controller = clip == null ? CreateController(null) : GetControllerFromDictionary(clip!);
        if (lockController && clip != null) _controllers[clip.Name].Remove(controller);
        if (target != null)
        {
            controller.is3D = is3D;
            Place(controller, target!, minDistance: 1, maxDistance: 25);
        }

        return controller;
    }

    /// <summary>Leaves all players of a clip to those who have them.</summary>
    public void LockAudio(AudioClip clip) => _controllers.Remove(clip.Name);

    public DropData? GetDropData(DefaultDropSounds type) =>
        soundManagerData.OrNull()?.dropSounds.FirstOrDefault(data => data.type == type);

    public ConsumeData? GetFoodSoundData(DefaultConsumeSounds type) =>
        soundManagerData.OrNull()?.consumingSounds.FirstOrDefault(data => data.type == type);

    protected override void WhenDestroyed()
    {
        if (managerRunner is null) return;

        foreach (var (path, manager) in soundManagers.ToArray())
        {
            if (ReferenceEquals(manager, this)) soundManagers.Remove(path);
        }
    }

    private static float OwnVolume(float volume) => volume < 0 ? 1 : volume;

    private static void Place(AudioController controller, Transform target, float minDistance, float maxDistance)
    {
        controller.MaxDistance = maxDistance;
        controller.Rolloff = LinearRolloff;
        controller.Parent = target;
        controller.MinDistance = minDistance;
    }

    /// <summary>The first idle player of the clip, or a new one.</summary>
    private AudioController GetControllerFromDictionary(AudioClip clip)
    {
        if (!_controllers.TryGetValue(clip.Name, out var pool)) return AddClipToDictionary(clip);

        pool.RemoveAll(static controller => controller == null);
        if (pool.Find(static controller => !controller.IsBusy) is not { } idle) return AddClipToDictionary(clip);

        idle.Reset();
        idle.Parent = managerRunner!.Transform;
        idle.Source!.Clip = clip;
        return idle;
    }

    private AudioController AddClipToDictionary(AudioClip clip)
    {
        // Those that went with their thing would hold it, and the room around it, until their clip is played again.
        foreach (var players in _controllers.Values) players.RemoveAll(static controller => controller == null);

        var controller = CreateController(clip);
        if (!_controllers.TryGetValue(clip.Name, out var pool)) _controllers[clip.Name] = pool = [];
        pool.Add(controller);
        return controller;
    }

    private AudioController CreateController(AudioClip? clip)
    {
        var home = managerRunner!.Transform;
        if (_instanceExample == null)
        {
            _instanceExample = new GameObject("instanceExample", home);
            _instanceExample.Add<AudioSource>().DopplerLevel = 0;
            _instanceExample.Add<AudioController>();
        }

        var controller = Copy(_instanceExample!, home).Get<AudioController>()!;
        controller.GameObject.Name = clip == null ? "empty_sound" : "sound_" + clip.Name;
        controller.Source!.Clip = clip;
        return controller;
    }

    /// <summary>What a kind of thing sounds like when it lands.</summary>
    [Serializable]
    public class DropData
    {
        public DefaultDropSounds type;
        public AudioClip? clip;
        public float volume = 1;
    }

    /// <summary>The sounds of eating or drinking something.</summary>
    [Serializable]
    public class ConsumeData
    {
        public DefaultConsumeSounds type;
        public AudioClip[] clips = [];
        public float volume = 1;

        public AudioClip? GetClip() => clips.Length == 0 ? null : Dice.Shared.Pick(clips);
    }

    /// <summary>A sound with a name.</summary>
    [Serializable]
    public class SoundData
    {
        public string? name;
        public AudioClip? audio;
        public float volume = 1;
    }
}
