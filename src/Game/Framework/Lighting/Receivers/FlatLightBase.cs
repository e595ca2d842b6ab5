using Framework.Utility;

namespace Framework.Core.FlatLight;

/// <summary>
/// Makes things lit. It has one light for all its targets: that of the room, and on top what the sources give that reach
/// its pivot.
/// </summary>
public abstract class FlatLightBase : FlatLightPrimitive
{
    /// <summary>Less than this is no movement.</summary>
    private const float Step = 0.01f;

    public FrameworkEvent BeforeLightChange = new();
    public FrameworkEvent AfterLightChange = new();

    /// <summary>Whether the pictures below its object are its targets too.</summary>
    public bool recursive = true;

    /// <summary>Which light it lies in; none for that of its room.</summary>
    public EnvironmentType ambientOverride = EnvironmentType.None;

    /// <summary>0 for walls and skies, which are too large to take one lamp's light all over.</summary>
    public float receiveSources = 1;

    /// <summary>1 for what shines by itself.</summary>
    [Saved]
    protected float selfLight;

    /// <summary>From its object to where sources measure.</summary>
    public Vector2 pivotOffset;

    /// <summary>Only kept for saves, as is <see cref="tweenerTime"/>: a tween minds its own delay.</summary>
    public float tweenerDelay;

    public float tweenerTime;

    /// <summary>While set, pictures keep the light they have. Each visit begins without.</summary>
    public bool suspend;

    /// <summary>The light of the room as last shown.</summary>
    [Saved]
    protected Color lastLight;

    /// <summary>Those that reach it, and how strongly.</summary>
    public readonly Dictionary<FlatLightSource, float> sources = [];

    private (Vector2 Offset, float Sources, float Self) _seen;

    public event Action? OnBeforeLightChange;

    public event Action? OnAfterLightChange;

    public Vector2 pivot => (Vector2)Transform.Position + pivotOffset;

    public float SelfLight { get => selfLight; set => selfLight = value; }

    /// <summary>What its targets show is no longer right.</summary>
    internal bool IsStale { get; set; }

    /// <summary>Where it was when it last moved.</summary>
    internal Vector2 Place { get; private set; }

    internal bool TakesSources => !Maths.NearlyEqual(receiveSources, 0);

    /// <summary>What the weights of the sources are multiplied by.</summary>
    protected virtual float SourceShare => receiveSources;

    /// <summary>Light changes wait.</summary>
    protected virtual bool IsSuspended => false;

    /// <summary>Code has changed its list of targets.</summary>
    protected virtual bool HasNewTargets => false;

    /// <summary>The receiver on the object itself, or else the nearest above it if that has a target there.</summary>
    public static FlatLightBase? GetReceiver(Transform t)
    {
        if (t.Get<FlatLightBase>() is { } own) return own;

        return t.GetAbove<FlatLightBase>(includeInactive: true) is { } above && above.IsItMyRenderersTransform(t) ? above : null;
    }

    /// <summary>Lights its targets anew.</summary>
    public virtual void Refresh()
    {
        if (manager is { enabled: true }) OnLightChange(manager.GetLightFor(ambientOverride));
    }

    /// <param name="light">That of the room, without any source.</param>
    public virtual void OnLightChange(Color light)
    {
        IsStale = IsSuspended;
        if (IsSuspended) return;

        OnBeforeLightChange?.Invoke();
        BeforeLightChange.Invoke();
        Show(WithSources(light));
        lastLight = light;
        OnAfterLightChange?.Invoke();
        AfterLightChange.Invoke();
    }

    /// <summary>Drops targets that are gone.</summary>
    public abstract void CleanTargets();

    /// <summary>Drops sources that are gone.</summary>
    public void ClearSources()
    {
        foreach (var source in sources.Keys)
        {
            if (source == null) sources.Remove(source!);
        }
    }

    public virtual bool IsItMyRenderersTransform(Transform t) => true;

    public virtual int RendererIndexInMyList(Component? renderer) => -1;

    public virtual Component? GetRendererInMyList(int index) => null;

    /// <summary>A tween has changed the unlit colour of a target.</summary>
    public virtual void TweenerAfterUpdate(int index)
    {
    }

    public virtual Color GetOriginalColor(int index) => Color.White;

    public virtual void SetOriginalColor(int rendererIndex, Color color, bool refresh = true)
    {
    }

    internal static bool HasMoved(Vector2 from, Vector2 to) => (to - from).LengthSquared > Step * Step;

    /// <summary>Its turn in a broadcast: nothing is written unless something has changed.</summary>
    internal void KeepUp(Color light)
    {
        if (!TakesPart) return;

        if (_seen != (pivotOffset, receiveSources, selfLight) || (TakesSources && HasMoved(Place, Transform.Position))) FindSources();
        if (IsStale || light != lastLight || HasNewTargets) OnLightChange(light);
    }

    /// <summary>Has the targets show their unlit colours times this one.</summary>
    protected abstract void Show(Color light);

    protected override void Join(FlatLightManager lighting)
    {
        lighting.receivers.Add(this);
        IsStale = true;
        FindSources();
        Refresh();
    }

    protected override void Leave(FlatLightManager lighting)
    {
        lighting.receivers.Remove(this);
        foreach (var source in lighting.sources) source.Unlink(this);
    }

    private void FindSources()
    {
        IsStale |= _seen.Sources != receiveSources || _seen.Self != selfLight;
        _seen = (pivotOffset, receiveSources, selfLight);
        Place = Transform.Position;
        foreach (var source in manager!.sources) source.Shine(this);
    }

    private Color WithSources(Color light)
    {
        if (TakesSources)
        {
            foreach (var (source, weight) in sources)
            {
                if (source != null) light += source.color * (weight * SourceShare);
            }
        }

        return selfLight >= 1 ? Color.White : Color.Lerp(light, Color.White, selfLight);
    }
}
