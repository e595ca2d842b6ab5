namespace Framework.Extensions;

internal static class Strokes
{
    /// <summary>A soft stroke has a fainter band, so much wider than its line.</summary>
    private const float Halo = 1.3f;

    /// <summary>Paints a piece of a stroke on a sheet of the given size. The scale is half its width, as a part of the whole sheet.</summary>
    public static void PaintStroke(this RenderTexture sheet, Material? material, Vector2 size, Vector2 from, Vector2 to, float scale, Color colour, bool isSoft)
    {
        var (start, end) = (new Vector2(from.x / size.x, from.y / size.y), new Vector2(to.x / size.x, to.y / size.y));
        var side = new Vector2(end.y - start.y, start.x - end.x).Normalized * scale;
        using var painting = sheet.StartPainting(material.OrNull());
        painting.AddQuad(start + side, start - side, end - side, end + side, colour);
        side *= Halo;
        if (isSoft) painting.AddQuad(start + side, start - side, end - side, end + side, colour.WithAlpha(colour.a / 3));
    }
}
