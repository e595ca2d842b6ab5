namespace Platform;

/// <summary>The colour of a gradient at a time from 0 to 1.</summary>
[Serializable]
public struct GradientColor(Color color, float time)
{
    public Color color = color;
    public float time = time;
}

/// <summary>The opacity of a gradient at a time from 0 to 1.</summary>
[Serializable]
public struct GradientAlpha(float alpha, float time)
{
    public float alpha = alpha;
    public float time = time;
}

/// <summary>A colour that changes from 0 to 1. Colour and opacity have keys of their own; without any it is white.</summary>
[Serializable]
public sealed class Gradient
{
    private GradientColor[] _colors = [];
    private GradientAlpha[] _alphas = [];

    public Gradient()
    {
    }

    public Gradient(GradientColor[] colors, GradientAlpha[] alphas)
    {
        Colors = colors;
        Alphas = alphas;
    }

    /// <summary>In the order of their times; reading gives a copy.</summary>
    public GradientColor[] Colors
    {
        get => [.. _colors];
        set => _colors = value is null ? [] : [.. value.OrderBy(static key => key.time)];
    }

    /// <inheritdoc cref="Colors"/>
    public GradientAlpha[] Alphas
    {
        get => [.. _alphas];
        set => _alphas = value is null ? [] : [.. value.OrderBy(static key => key.time)];
    }

    /// <summary>Evenly from one colour to the other.</summary>
    public static Gradient Between(Color start, Color end) => new(
        [new GradientColor(start, 0), new GradientColor(end, 1)],
        [new GradientAlpha(start.a, 0), new GradientAlpha(end.a, 1)]);

    public Color Evaluate(float time) => ColorAt(time).WithAlpha(AlphaAt(time));

    private Color ColorAt(float time)
    {
        if (_colors.Length == 0) return Color.White;

        var next = 0;
        while (next < _colors.Length && _colors[next].time <= time) next++;
        if (next == 0) return _colors[0].color;
        if (next == _colors.Length) return _colors[^1].color;

        var (a, b) = (_colors[next - 1], _colors[next]);
        return Color.Lerp(a.color, b.color, (time - a.time) / (b.time - a.time));
    }

    private float AlphaAt(float time)
    {
        if (_alphas.Length == 0) return 1;

        var next = 0;
        while (next < _alphas.Length && _alphas[next].time <= time) next++;
        if (next == 0) return _alphas[0].alpha;
        if (next == _alphas.Length) return _alphas[^1].alpha;

        var (a, b) = (_alphas[next - 1], _alphas[next]);
        return a.alpha + (b.alpha - a.alpha) * (time - a.time) / (b.time - a.time);
    }
}
