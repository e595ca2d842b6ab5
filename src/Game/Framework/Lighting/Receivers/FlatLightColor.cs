namespace Framework.Core.FlatLight;

/// <summary>
/// Lights what has a colour of its own. That colour stays the unlit one, whoever sets, tweens or animates it: the light is
/// kept beside it, in <see cref="Renderer.Light"/>, and the two meet only when the picture is drawn.
/// </summary>
public abstract partial class FlatLightColor<T> : FlatLightBase, IStoreHooks where T : Renderer, IHasColor
{
    /// <summary>Found once, and kept wherever they go afterwards.</summary>
    public T?[] renderers = [];

    /// <summary>The unlit colours of the targets, as last noted.</summary>
    public Color[] originals = [];

    /// <summary>In world files a pivot that is left out lies in the middle of the pictures.</summary>
    [DesignerSet]
    private bool _findsMiddle;

    private T?[]? _lit;
    private bool _isPrepared;

    protected override float SourceShare => 1;

    protected override bool IsSuspended => suspend;

    protected override bool HasNewTargets => _lit != renderers;

    /// <summary>Takes the pictures on and below its object; a receiver further down keeps its own.</summary>
    public virtual void GetRenderers(bool getColorsToo)
    {
        renderers = recursive
            ? [.. GetAllBelow<T>(includeInactive: true).Where(target => target.GetAbove<FlatLightColor<T>>(includeInactive: true) == this)]
            : [Get<T>()];
        if (getColorsToo) GetColors();
    }

    public virtual void GetColors()
    {
        if (originals.Length != renderers.Length) originals = new Color[renderers.Length];
        for (var i = 0; i < renderers.Length; i++) originals[i] = renderers[i].OrNull()?.Color ?? Color.Clear;
    }

    public Color GetRendererColor(T? element) => element.OrNull()?.Color ?? Color.White;

    public void SetRendererColor(T? element, Color color) => element.OrNull()?.Color = color;

    /// <summary>Clear for what is none of its targets.</summary>
    public Color GetOriginalColor(T? renderer) => RendererIndexInMyList(renderer) >= 0 ? renderer!.Color : Color.Clear;

    public override Color GetOriginalColor(int index) => GetRendererColor(GetRendererInMyList(index));

    /// <param name="renderer">One of its targets.</param>
    /// <param name="color">Null for the one it has.</param>
    /// <param name="refresh">Whether the light is worked out anew as well.</param>
    public void SetOriginalColor(T? renderer, Color? color = null, bool refresh = true) =>
        SetOriginalColor(RendererIndexInMyList(renderer), color ?? GetRendererColor(renderer), refresh);

    public override void SetOriginalColor(int rendererIndex, Color color, bool refresh = true)
    {
        if (GetRendererInMyList(rendererIndex) is not { } target) return;

        SetRendererColor(target, color);
        GetColors();
        if (refresh) Refresh();
    }

    public override void TweenerAfterUpdate(int index) => SetOriginalColor(index, GetOriginalColor(index), refresh: false);

    public override bool IsItMyRenderersTransform(Transform t) => Array.Exists(renderers, target => target.OrNull()?.Transform == t);

    public override int RendererIndexInMyList(Component? renderer) => renderer.OrNull() is T target ? Array.IndexOf(renderers, target) : -1;

    public override T? GetRendererInMyList(int index) => (uint)index < (uint)renderers.Length ? renderers[index].OrNull() : null;

    public void Respawned(Draggable draggable) => suspend = false;

    public void OnBeforeSerialize() => GetColors();

    public void OnAfterDeserialize()
    {
        renderers ??= [];
        originals ??= [];
        suspend = false;
    }

    protected override void WhenDesigned() => _findsMiddle = true;

    protected override void Prepare()
    {
        if (!_isPrepared && Get<Draggable>() is { } thing) thing.onRespawned += Respawned;
        _isPrepared = true;
        if (inited)
        {
            CleanTargets();
            return;
        }

        GetRenderers(getColorsToo: true);
        if (_findsMiddle && TakesSources && pivotOffset == Vector2.Zero) FindMiddle();
    }

    protected override void Show(Color light)
    {
        _lit = renderers;
        foreach (var target in renderers) target?.Light = light;
    }

    protected override void WhenDestroyed()
    {
        if (Get<Draggable>() is { } thing) thing.onRespawned -= Respawned;
        base.WhenDestroyed();
    }

    private void FindMiddle()
    {
        if (Array.FindAll(renderers, static target => target is { GameObject.IsActive: true }) is not [var first, .. var others]) return;

        var all = first!.WorldBounds;
        foreach (var target in others) all.Encapsulate(target!.WorldBounds);
        pivotOffset = all.center - Transform.Position;
    }
}

/// <summary>Lights sprites.</summary>
public class FlatLightReceiver : FlatLightColor<SpriteRenderer>;

/// <summary>Lights lettering and other screen controls that stand in a room.</summary>
public class FlatLightReceiverUI : FlatLightColor<Graphic>;
