using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Core.FlatLight;

/// <summary>
/// Knows the light of the room and all that gives or takes light in it. Once a frame it looks for what has changed and
/// tells those whom that concerns, so a room at rest is never coloured anew.
/// </summary>
[Serializable, NotSaved]
public class FlatLightManager
{
    public OptiDistance optiDistance;
    public OptiRefresh optiRefresh;
    public bool enabled;
    public FlatLightManagerData? data;

    /// <summary>The time of day that was asked for, from 0 (day) to 1 (night).</summary>
    public float percent;

    /// <summary>The time of day that is shown.</summary>
    public float currentPercent;

    /// <summary>Where <see cref="currentPercent"/> is going.</summary>
    public float realPercent;

    public bool allowDarkening = true;
    public bool allowLightening = true;
    public bool isDaytime = true;

    /// <summary>Those that are shown and switched on, as are the other two.</summary>
    public readonly HashSet<FlatLightBase> receivers = [];

    public readonly List<FlatLightAmbient> ambients = [];
    public readonly List<FlatLightSource> sources = [];

    // Listeners of a light change may show and hide other receivers.
    private readonly List<FlatLightBase> _toLight = [];
    private FlatLightEngine? engine;
    private RoomManager? roomManager;
    private bool _isBroadcasting;

    private EnvironmentType RoomType => roomManager?.CurrentRoom?.environmentType ?? EnvironmentType.None;

    public void Init(ManagerRunner runner)
    {
        if (data == null)
        {
            Log.Error("No FlatLightManagerData was give to the FlatLightManager!");
            enabled = false;
            return;
        }

        if (runner.FillManager(ref roomManager))
        {
            roomManager!.OnBeforeRoomLoaded += RoomBeforeLoad;
            roomManager.OnRoomLoaded += RoomLoaded;
        }

        engine = runner.GameObject.Add<FlatLightEngine>();
        engine.manager = this;
        Refresh();
    }

    /// <summary>Lets the shown time of day follow the one that was asked for.</summary>
    public void Refresh()
    {
        if (engine != null && enabled) engine.refresh = true;
    }

    public void RefreshAmbient()
    {
        if (enabled) SetAmbient(percent);
    }

    public void SetAmbient(float percent)
    {
        this.percent = realPercent = percent;
        Refresh();
    }

    /// <summary>Brings every receiver up to date whose light, place or sources have changed.</summary>
    public void RefreshLighting()
    {
        if (!enabled || _isBroadcasting || roomManager?.CurrentRoom is null) return;

        _isBroadcasting = true;
        try
        {
            Broadcast();
        }
        finally
        {
            _toLight.Clear();
            _isBroadcasting = false;
        }
    }

    internal bool IsRoomShown => roomManager is { IsChangingRoom: false };

    /// <summary>Dusk or dawn is passing.</summary>
    internal bool IsOnItsWay => currentPercent != realPercent;

    /// <summary>How far the room has sunk into night at a time of day, from 0 to 1, with all that lightens or darkens it.</summary>
    public float DarknessAt(float percent) => !enabled ? 0 : RoomType switch
    {
        EnvironmentType.Outdoors => percent,
        EnvironmentType.Indoors => GetRealAmbientAmount(percent),
        _ => 0,
    };

    /// <summary>What falls on a receiver before any source does.</summary>
    public Color GetLightFor(EnvironmentType ambientOverride)
    {
        var isOverridden = ambientOverride != EnvironmentType.None;
        var type = isOverridden ? ambientOverride : RoomType;
        return type == EnvironmentType.None ? Color.White : GetGlobalLight(type == EnvironmentType.Outdoors, isOverridden);
    }

    /// <param name="direct">Under the open sky, where ambients do nothing.</param>
    /// <param name="overriden">For receivers that do not go by their room.</param>
    public Color GetGlobalLight(bool direct, bool overriden)
    {
        if (data is null) return Color.White;

        return direct
            ? (overriden ? data.overrideOutside : data.outside).Evaluate(currentPercent)
            : (overriden ? data.overrideInside : data.inside).Evaluate(GetRealAmbientAmount(currentPercent));
    }

    /// <summary>The time of day indoors. It gets no darker than night, so that a lamp always helps as much.</summary>
    public float GetRealAmbientAmount(float startValue)
    {
        float darkening = 0, lightening = 0;
        foreach (var ambient in ambients)
        {
            var amount = ambient.PresentAmount;
            if (amount < 0 && allowDarkening) darkening -= amount;
            if (amount > 0 && allowLightening) lightening += amount;
        }

        return Math.Clamp(Math.Clamp(startValue + darkening, 0, 1) - lightening, 0, 1);
    }

    public bool IsOutisdeLight() => RoomType == EnvironmentType.Outdoors;

    /// <summary>What lives outside the rooms, as the weather does, keeps its light.</summary>
    public void RoomBeforeLoad(Room room)
    {
        receivers.RemoveWhere(static receiver => receiver == null);
        ambients.RemoveAll(static ambient => ambient == null);
        sources.RemoveAll(static source => source == null);
    }

    public void RoomLoaded(Room room)
    {
        GetFlatLightComponents();
        RefreshLighting();
    }

    /// <summary>Reaches the hidden ones too, which have had no hook yet.</summary>
    public void GetFlatLightComponents()
    {
        if (roomManager?.CurrentRoom is not { } room) return;

        if (room.SaveScene is { } saved) GetFlatLightComponentsFromAScene(saved);
        if (room.StaticHierarchy.IsAssigned && room.StaticHierarchy.Find() is { } walls) GetFlatLightComponentsFromAScene(walls);
    }

    public void GetFlatLightComponentsFromAScene(Scene scene)
    {
        foreach (var primitive in scene.FindComponents<FlatLightPrimitive>(includeInactive: true)) primitive.Init(this);
    }

    /// <summary>A light has come or gone: that shows at once, but one broadcast serves all the lights of a new room.</summary>
    internal void NoticeSwitch()
    {
        if (IsRoomShown) RefreshLighting();
    }

    private void Broadcast()
    {
        var room = GetLightFor(EnvironmentType.None);
        var indoors = GetLightFor(EnvironmentType.Indoors);
        var outdoors = GetLightFor(EnvironmentType.Outdoors);
        foreach (var source in sources) source.OnChangeForSources();

        foreach (var receiver in receivers) _toLight.Add(receiver);
        foreach (var receiver in _toLight)
        {
            receiver.KeepUp(receiver.ambientOverride switch
            {
                EnvironmentType.Indoors => indoors,
                EnvironmentType.Outdoors => outdoors,
                _ => room,
            });
        }
    }
}

/// <summary>How sources measure the way to a receiver.</summary>
public enum OptiDistance
{
    VectorDistance = 0,

    /// <summary>The squared distance against the squared radius: the light stays strong further out.</summary>
    SquareRoot = 1,
}

/// <summary>When sources work out whom they reach.</summary>
public enum OptiRefresh
{
    /// <summary>When something about them has changed.</summary>
    Discreet = 0,

    /// <summary>In every frame.</summary>
    Constant = 1,
}
