namespace Platform;

/// <summary>How particles are turned towards the player. All but stretched ones look alike on this flat stage.</summary>
public enum ParticleRenderMode
{
    Billboard = 0,

    /// <summary>Drawn out along their way, as rain and sparks are.</summary>
    Stretch = 1,
    Horizontal = 2,
    Vertical = 3,
    Mesh = 4,

    /// <summary>Not shown.</summary>
    None = 5,
}

/// <summary>
/// Shows the particles of the system beside it: with its sprite, the picture of its material or as soft dots. Settings that were never
/// set keep the mark they have in saves and count as the usual ones.
/// </summary>
public sealed class ParticleRenderer : Renderer, IHasSprite
{
    private const ParticleRenderMode UnsetMode = (ParticleRenderMode)int.MinValue;
    private const float Unset = float.MinValue;

    [ThreadStatic]
    private static Texture2D? t_softDot;

    private ParticleSystem? _system;

    /// <summary>What each particle shows; its width is the size of the particle.</summary>
    public Sprite? Sprite { get; set; }

    public ParticleRenderMode Mode { get; set; } = UnsetMode;

    /// <summary>Only kept: how much the movement of the camera stretches the particles.</summary>
    public float CameraVelocityScale { get; set; } = Unset;

    /// <summary>How much longer stretched particles get per unit a second.</summary>
    public float VelocityScale { get; set; } = Unset;

    /// <summary>How long stretched particles are when they stand still, in widths.</summary>
    public float LengthScale { get; set; } = Unset;

    public override Bounds WorldBounds => System is { Count: > 0 } system ? system.WorldBounds : new Bounds(Transform.Position, default);

    private ParticleSystem? System => _system.OrNull() ?? (_system = Get<ParticleSystem>());

    protected internal override void Draw(DrawBuffer buffer)
    {
        if (Mode == ParticleRenderMode.None || System is not { Count: > 0 } system) return;

        var sprite = Sprite.OrNull();
        var picture = sprite?.Texture.OrNull() ?? PictureOf(Material) ?? SoftDot();
        var pixels = sprite?.Rect ?? new Rect(0, 0, picture.Width, picture.Height);
        buffer.Use(picture, Material);
        ParticleStretch? stretch = Mode == ParticleRenderMode.Stretch ? new ParticleStretch(OrUsual(LengthScale, 2), OrUsual(VelocityScale, 0)) : null;
        var look = new ParticleLook(system, pixels, stretch);
        foreach (ref readonly var particle in system.Particles) look.Draw(particle, buffer);
    }

    private static float OrUsual(float value, float usual) => value == Unset || !float.IsFinite(value) ? usual : value;

    /// <summary>Looks right for steam, sparks and drops alike.</summary>
    private static Texture2D SoftDot()
    {
        if (t_softDot.OrNull() is { } made) return made;

        const int size = 32;
        var dot = new Texture2D(size, size) { Name = "Soft dot" };
        for (var y = 0; y < size; y++)
        {
            for (var x = 0; x < size; x++)
            {
                var way = new Vector2(x + 0.5f - size / 2f, y + 0.5f - size / 2f).Length / (size / 2f);
                dot.SetPixel(x, y, Color.White.WithAlpha(Eases.At(Ease.InOutSine, Math.Clamp((1 - way) * 2, 0, 1))));
            }
        }

        dot.Apply();
        return t_softDot = dot;
    }
}
