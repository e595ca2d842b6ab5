using Framework.Core.FlatLight;
using Framework.Extensions;

namespace Framework.Core.Managers;

/// <summary>Day and night, which the whole family of games shares, and the weather, which lasts until the game ends.</summary>
[Manager(isUnique: false)]
public partial class EnvironmentManager : ManagerBase, IDaytime
{
    public EnvironmentManagerData? data;
    public FlatLightManager? flatLightManager = new();
    public bool enableFlatLight = true;
    public bool enableWeather;

    private SaveManager? _saveManager;

    /// <summary>True for day. It comes with every swap, and with every room that has loaded.</summary>
    public event Action<bool>? onDaytimeChanging;

    public override int Order => ManagerOrder.ENVIRONMENT_MANAGER;

    public bool isDaytime => flatLightManager?.isDaytime ?? true;

    public override void HandleStart(ManagerRunner runner)
    {
        base.HandleStart(runner);
        if (data == null)
        {
            Log.Error("No EnvironmentManagerData assigned to the EnvironmentManager.");
            enableFlatLight = enableWeather = false;
            return;
        }

        // Before the light listens: the time of day is settled when the lights of a new room are made ready.
        runner.GetManager<RoomManager>()?.OnRoomLoaded += RoomLoaded;
        flatLightManager?.Init(runner);
        SetActiveFlatLight(enableFlatLight);
        runner.FillManager(ref _saveManager);
        MakeWeather(data!, runner.GameObject.Scene);
    }

    public void SetDayTime(bool dayTime)
    {
        if (flatLightManager is not { } light || !enableFlatLight) return;

        light.isDaytime = dayTime;
        light.SetAmbient(dayTime ? 0 : 1);
        onDaytimeChanging?.Invoke(dayTime);
        _saveManager?.IsDaytime = dayTime;
    }

    public void SwapDayTime()
    {
        flatLightManager?.isDaytime = !isDaytime;
        SetDayTime(isDaytime);
    }

    public void SetActiveFlatLight(bool active)
    {
        enableFlatLight = active;
        flatLightManager?.enabled = active && flatLightManager.data != null;
    }

    private void RoomLoaded(Room room)
    {
        if (flatLightManager is not { } light) return;

        light.isDaytime = _saveManager?.IsDaytime ?? true;
        // The curtain is still closed: a game that was left at night does not begin with a dusk.
        if (enableFlatLight) light.currentPercent = light.isDaytime ? 0 : 1;
        SetDayTime(light.isDaytime);
    }
}

/// <summary>The templates of the weather.</summary>
[NotSaved]
public class EnvironmentManagerData : DataAsset
{
    public EnvironmentParticles? rain;
    public EnvironmentParticles? snow;

    /// <summary>Further kinds, known by their numbers.</summary>
    public EnvironmentParticles?[] particles = [];
}
