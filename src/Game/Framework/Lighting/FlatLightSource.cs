namespace Framework.Core.FlatLight;

/// <summary>
/// A lamp, a fire, a torch. It draws nothing: it tells each receiver within its reach how much of its colour to add to the
/// light of the room. Code may write its fields at any time.
/// </summary>
public partial class FlatLightSource : FlatLightSwitchable
{
    /// <summary>Its alpha is added too: anything but 0 makes shadows solid.</summary>
    public Color color = Color.White;

    public float intensity = 1;

    /// <summary>How far points and spots reach.</summary>
    public float radius = 3;

    /// <summary>Points and spots leave out what is nearer than this.</summary>
    public float bias;

    /// <summary>The fully lit rectangle.</summary>
    public Vector2 area = Vector2.One;

    /// <summary>An unlit hole in the middle of the rectangle.</summary>
    public Vector2 biasArea;

    /// <summary>How much larger the rectangle is with its soft border.</summary>
    public Vector2 fadeArea = Vector2.One;

    public Vector2 fadeOffset;

    /// <summary>The share of the light, from the source at 0 to the end of its reach at 1.</summary>
    public AnimationCurve falloff = new();

    public LightType type;
    public AreaFadeType fadeType;

    /// <summary>The two sides of a spot, in degrees anticlockwise from the right, however the source is turned.</summary>
    public Vector2 angles;

    [Saved]
    private bool wasEnabled;

    private readonly HashSet<FlatLightBase> receivers = [];
    private Keyframe[] _seenKeys = [];
    private Settings _seen;
    private Vector2 position;

    public enum LightType
    {
        PointLight = 0,
        SpotLight = 1,
        RectangleArea = 2,
    }

    /// <summary>What is done to a distance before the falloff is read.</summary>
    public enum AreaFadeType
    {
        Simple = 0,
        Squared = 1,
        Cubed = 2,

        /// <summary>As simple, but a rectangle has no soft border.</summary>
        None = 3,
    }

    protected override bool WasEnabled { get => wasEnabled; set => wasEnabled = value; }

    private Settings Present => new(color, intensity, radius, bias, area, biasArea, fadeArea, fadeOffset, type, fadeType, angles, manager!.optiDistance);

    /// <summary>Works out anew whom it reaches.</summary>
    /// <param name="refresh">Whether they show it at once, and not at the end of the frame.</param>
    public void UpdateLighting(bool refresh)
    {
        if (manager is not { enabled: true } || !TakesPart) return;

        if (color != _seen.Color)
        {
            foreach (var receiver in receivers) receiver.IsStale = true;
        }

        if (!HasSeenFalloff()) _seenKeys = falloff.Keys;
        _seen = Present;
        position = Transform.Position;
        foreach (var receiver in manager.receivers) Shine(receiver);
        if (refresh) manager.RefreshLighting();
    }

    /// <summary>Its turn in a broadcast.</summary>
    public void OnChangeForSources()
    {
        if (manager is null) return;

        var hasChanged = _seen != Present || !HasSeenFalloff() || FlatLightBase.HasMoved(position, Transform.Position);
        if (hasChanged || manager.optiRefresh == OptiRefresh.Constant) UpdateLighting(refresh: false);
    }

    /// <summary>Links a receiver with it, as yet without any light.</summary>
    public bool Add(FlatLightBase? flBase)
    {
        if (manager is not { enabled: true } || flBase == null) return false;

        if (receivers.Add(flBase!)) flBase.sources[this] = 0;
        return true;
    }

    public bool Remove(FlatLightBase? flBase)
    {
        if (manager is not { enabled: true } || flBase == null) return false;

        Unlink(flBase!);
        return true;
    }

    /// <summary>Gives one receiver its share, or takes it away.</summary>
    internal void Shine(FlatLightBase receiver)
    {
        if (!receiver.TakesSources || WeightOn(receiver) is not { } weight)
        {
            Unlink(receiver);
            return;
        }

        if (!Add(receiver) || receiver.sources.GetValueOrDefault(this) == weight) return;

        receiver.sources[this] = weight;
        receiver.IsStale = true;
    }

    internal void Unlink(FlatLightBase receiver)
    {
        if (!receivers.Remove(receiver)) return;

        receiver.sources.Remove(this);
        receiver.IsStale = true;
    }

    protected override void Prepare()
    {
        if (falloff is not { Count: > 0 }) falloff = manager?.data is { } data ? new AnimationCurve(data.defaultFalloff) : new AnimationCurve();
        base.Prepare();
    }

    protected override void Join(FlatLightManager lighting)
    {
        _seen = default;
        position = Transform.Position;
        lighting.sources.Add(this);
        lighting.NoticeSwitch();
    }

    protected override void Leave(FlatLightManager lighting)
    {
        lighting.sources.Remove(this);
        foreach (var receiver in receivers.ToArray()) Unlink(receiver);
        lighting.NoticeSwitch();
    }

    private bool HasSeenFalloff()
    {
        if (falloff.Count != _seenKeys.Length) return false;

        for (var i = 0; i < _seenKeys.Length; i++)
        {
            if (falloff[i] != _seenKeys[i]) return false;
        }

        return true;
    }

    private readonly record struct Settings(
        Color Color, float Intensity, float Radius, float Bias, Vector2 Area, Vector2 Hole, Vector2 Border, Vector2 BorderOffset,
        LightType Type, AreaFadeType Fade, Vector2 Angles, OptiDistance Measure);
}
