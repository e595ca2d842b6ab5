namespace WorldBuilder.Pictures;

/// <summary>An artwork together with the size it has in the game: its longer side in units, or a scale of its own size.</summary>
public sealed record Piece(IArtwork Art, float? Size, float OwnScale = 1)
{
    public const float PixelsPerUnit = 100;

    /// <summary>World pixels per drawing unit.</summary>
    public float Scale => Size is { } size ? size * PixelsPerUnit / Math.Max(Art.Bounds.Width, Art.Bounds.Height) : OwnScale;

    public string Fingerprint => $"{Art.Fingerprint}|{Size}|{OwnScale}";
}
