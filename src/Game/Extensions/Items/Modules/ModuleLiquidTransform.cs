namespace Framework.Extensions;

/// <summary>Shows a liquid in a vessel that is not clear: its picture rises, grows and fades in with the amount.</summary>
[Serializable]
public class ModuleLiquidTransform : Module
{
    public Transform? target;

    /// <summary>Its place when empty.</summary>
    public Vector2 minPosition;

    public Vector2 maxPosition;

    /// <summary>These two go by the amount.</summary>
    public AnimationCurve scale = AnimationCurve.Linear(0, 0, 1, 1);

    public AnimationCurve alpha = AnimationCurve.Linear(0, 1, 1, 1);

    /// <summary>From 0 to 1; the liquid sets it.</summary>
    public float amount;

    /// <summary>As designed. The pictures themselves are saved faded.</summary>
    [SavedLast]
    private float[] alphas = [];

    private SpriteRenderer[] renderers = [];
    private bool inited;
    private float? _shown;

    public void Init()
    {
        if (target.OrNull() is not { } body) return;

        renderers = [.. body.GetAllBelow<SpriteRenderer>(includeInactive: !body.GameObject.IsActiveInHierarchy)];
        if (alphas?.Length != renderers.Length) alphas = [.. renderers.Select(static renderer => renderer.Color.a)];
        inited = true;
    }

    public void Update()
    {
        if (target.OrNull() is not { } body || _shown == amount) return;
        if (!inited) Init();

        for (var i = 0; i < renderers.Length; i++)
        {
            if (renderers[i].OrNull() is { } renderer) renderer.Color = renderer.Color.WithAlpha(AlphaOf(i));
        }

        var size = scale.Evaluate(amount);
        body.LocalScale = new Vector3(size, size, 0);
        body.LocalPosition = Vector2.Lerp(minPosition, maxPosition, Math.Clamp(amount, 0, 1));
        _shown = amount;
    }

    public void Tint(Color color)
    {
        if (target == null) return;
        if (!inited) Init();

        for (var i = 0; i < renderers.Length; i++) renderers[i].OrNull()?.Color = color.WithAlpha(color.a * AlphaOf(i));
        _shown = null;
    }

    private float AlphaOf(int renderer) => alphas[renderer] * alpha.Evaluate(amount);
}
