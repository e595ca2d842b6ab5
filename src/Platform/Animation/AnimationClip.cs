namespace Platform;

/// <summary>A short piece of movement: curves for properties, changing sprites, and calls at certain times.</summary>
public sealed class AnimationClip : DataAsset
{
    public bool Loops { get; set; }

    public AnimationTrack[] Tracks { get; set; } = [];

    public SpriteTrack[] SpriteTracks { get; set; } = [];

    public AnimationCall[] Calls { get; set; } = [];

    /// <summary>Seconds up to the last key, picture or call.</summary>
    public float Length
    {
        get
        {
            var length = 0f;
            foreach (var track in Tracks)
            {
                if (track.Curve is { Count: > 0 } curve) length = MathF.Max(length, curve[^1].time);
            }

            foreach (var track in SpriteTracks) length = MathF.Max(length, track.Length);
            foreach (var call in Calls) length = MathF.Max(length, call.Time);
            return length;
        }
    }
}

/// <summary>Moves one property along a curve.</summary>
[Serializable]
public sealed class AnimationTrack
{
    /// <summary>Names of children with slashes between; empty for the animated object itself.</summary>
    public string Path { get; set; } = "";

    public AnimatedProperty Property { get; set; }

    public AnimationCurve? Curve { get; set; }
}

/// <summary>Shows one sprite after the other.</summary>
[Serializable]
public sealed class SpriteTrack
{
    /// <inheritdoc cref="AnimationTrack.Path"/>
    public string Path { get; set; } = "";

    public Sprite[] Sprites { get; set; } = [];

    /// <summary>How many sprites a second.</summary>
    public float Rate { get; set; } = 12;

    internal float Length => Rate > 0 ? Sprites.Length / Rate : 0;

    internal Sprite? At(float time) => Sprites.Length == 0 ? null : Sprites[Math.Clamp((int)(time * Rate + 0.001f), 0, Sprites.Length - 1)];
}

/// <summary>Calls an operation of the components on the animated object.</summary>
[Serializable]
public sealed class AnimationCall
{
    public float Time { get; set; }

    public string Operation { get; set; } = "";

    /// <summary>For operations that take a whole number.</summary>
    public int Number { get; set; }
}

/// <summary>What a curve can move. Places and sizes are those within the parent, angles are in degrees.</summary>
public enum AnimatedProperty
{
    X,
    Y,
    Rotation,
    Scale,
    ScaleX,
    ScaleY,
    Red,
    Green,
    Blue,
    Alpha,

    /// <summary>Shown while the curve is above one half.</summary>
    Active,
}
