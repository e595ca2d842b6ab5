using FastSerializer;

namespace Framework.Core.Managers;

/// <summary>
/// Drives the managers of a game scene, of which there is one per scene, and is where everybody finds them.
/// </summary>
[NotSaved]
[RunOrder(-1000)]
public class ManagerRunner : Behaviour
{
    /// <summary>Whoever hammers on the back key wants to close what is open, and no more than that.</summary>
    private const double BackKeyRest = 0.6;

    private static readonly List<ManagerRunner> managerRunners = [];

    public List<ManagerBase> uniqueManagers = [];
    public List<ManagerBase> instanceManagers = [];

    /// <summary>How many mini-games are going on.</summary>
    [NotSaved]
    public int RunningMiniGames;

    private readonly List<ManagerBase> _runtimeManagersList = [];
    private RoomManager? _roomManager;
    private double _backPressed = double.MinValue;

    /// <summary>The player came back to the game.</summary>
    public event Action? OnFocus;

    /// <summary>The player left the game.</summary>
    public event Action? OnUnfocus;

    public event Action? OnBeforeUpdate;

    public event Action? OnAfterUpdate;

    /// <summary>The managers at work, in their order.</summary>
    public IReadOnlyList<ManagerBase> RuntimeManagers => _runtimeManagersList;

    /// <summary>The runner of a scene; without a scene, or when it has none and any will do, the first one.</summary>
    public static ManagerRunner? FindManagerRunner(Scene? scene = null, bool returnAny = true)
    {
        foreach (var runner in managerRunners)
        {
            if (runner.GameObject.Scene == scene) return runner;
        }

        return returnAny ? managerRunners.FirstOrDefault() : null;
    }

    /// <summary>What <see cref="GetManager{T}"/> of the first runner answers; null while there is none.</summary>
    public static T? FindManager<T>() where T : ManagerBase => FindManagerRunner()?.GetManager<T>();

    /// <summary>The first manager that is a T or derived from it.</summary>
    public T? GetManager<T>() where T : ManagerBase
    {
        foreach (var manager in _runtimeManagersList)
        {
            if (manager is T found) return found;
        }

        return null;
    }

    /// <summary>The manager of exactly that type.</summary>
    public ManagerBase? GetManager(Type type) => _runtimeManagersList.Find(manager => manager.GetType() == type);

    /// <summary>Leaves the given reference alone when there is no such manager.</summary>
    public bool FillManager<T>(ref T? manager) where T : ManagerBase
    {
        if (GetManager<T>() is not { } found) return false;

        manager = found;
        return true;
    }

    protected override void WhenCreated()
    {
        SerializationMappings.Initialize();
        managerRunners.Add(this);
        foreach (var manager in instanceManagers) _runtimeManagersList.Add(Copy(manager));
        _runtimeManagersList.AddRange(uniqueManagers);
        _runtimeManagersList.SortStable(static (a, b) => a.Order.CompareTo(b.Order));
        ForEachManager(manager => manager.HandleAwake(this));
    }

    protected override void WhenStarted() => ForEachManager(manager =>
    {
        _roomManager ??= manager as RoomManager;
        manager.HandleStart(this);
    });

    protected override void WhenFrame()
    {
        OnBeforeUpdate?.Invoke();
        for (int i = 0, count = _runtimeManagersList.Count; i < count; i++) _runtimeManagersList[i].HandleUpdate(this);
        if (Stage.Current.Input.BackPressed) AnswerBackKey();
    }

    protected override void WhenLateFrame()
    {
        OnAfterUpdate?.Invoke();
        for (int i = 0, count = _runtimeManagersList.Count; i < count; i++) _runtimeManagersList[i].HandleLateUpdate(this);
    }

    protected override void WhenPaused(bool paused)
    {
        if (paused) OnUnfocus?.Invoke();
        else OnFocus?.Invoke();
    }

    protected override void WhenDestroyed()
    {
        managerRunners.Remove(this);
        foreach (var manager in _runtimeManagersList)
        {
            // At once: at the end of the game no frame follows, and files must be let go.
            if (!uniqueManagers.Contains(manager)) DestroyNow(manager);
        }
    }

    private void AnswerBackKey()
    {
        if (_roomManager is { AsksForOtherGame: true })
        {
            // In full screen there is no other way out, and all is saved.
            Stage.Current.Device.Quit();
            return;
        }

        var now = Stage.Current.Clock.Seconds;
        var isHammered = now - _backPressed < BackKeyRest;
        _backPressed = now;
        if (!Overlays.CloseLast() && !isHammered) GoBack();
    }

    /// <summary>From a room to the main menu, and from there out of the game.</summary>
    private void GoBack()
    {
        if (_roomManager is not { IsChangingRoom: false, CurrentRoom: { IsLoading: false } room }) return;

        if (room.RoomType == Room.RoomTypes.MainMenu) Stage.Current.Device.Quit();
        else _roomManager.GoToMainMenu();
    }

    /// <summary>One that fails to begin must not keep the others from it, or there would be no room to play in.</summary>
    private void ForEachManager(Action<ManagerBase> action)
    {
        for (int i = 0, count = _runtimeManagersList.Count; i < count; i++)
        {
            try
            {
                action(_runtimeManagersList[i]);
            }
            catch (Exception error)
            {
                Log.Error(error, _runtimeManagersList[i]);
            }
        }
    }
}
