namespace Platform;

/// <summary>The part of the screen that the game has: the inside of its window.</summary>
public sealed class Screen
{
    internal Screen()
    {
    }

    /// <summary>Raised after the size has changed.</summary>
    public event Action? OnResized;

    public int Width { get; private set; } = 1280;

    public int Height { get; private set; } = 720;

    /// <summary>Dots per inch; 0 when nobody knows.</summary>
    public float Dpi { get; private set; }

    /// <summary>
    /// What hides the whole stage while it is opaque, so that new pictures may take several frames to be unpacked. The
    /// first frame in which it lets anything through has them all.
    /// </summary>
    public Graphic? Curtain { get; set; }

    internal bool IsCovered => Curtain.OrNull() is { IsActiveAndEnabled: true, Color.a: >= 1 };

    /// <summary>For whoever owns the window. A window of no size changes nothing: nobody can see it.</summary>
    public void Resize(int width, int height, float dpi = 0)
    {
        if (width <= 0 || height <= 0) return;

        var changed = width != Width || height != Height;
        (Width, Height, Dpi) = (width, height, float.IsFinite(dpi) ? MathF.Max(dpi, 0) : 0);
        if (changed) OnResized?.Invoke();
    }
}
