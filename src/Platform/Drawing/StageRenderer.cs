using SkiaSharp;

namespace Platform;

/// <summary>The door for whoever owns a window or a picture in memory: puts the present stage onto a canvas.</summary>
public static class StageRenderer
{
    private static GRContext? s_card;

    /// <summary>
    /// The graphics card behind the window's canvas, so that textures that cameras draw into live there too. Null draws
    /// everything in memory. Set it back to null before the card goes. It becomes null by itself when the card has no room left.
    /// </summary>
    public static GRContext? GraphicsCard
    {
        get => s_card is { IsAbandoned: false } ? s_card : null;
        set => s_card = value;
    }

    /// <summary>Lets go of the card, while it is still there. What was drawn into textures there comes into memory.</summary>
    public static void LeaveCard()
    {
        GraphicsCard = null;
        foreach (var texture in Stage.Current.Drawing.TexturesOnCard.ToArray()) _ = texture.Canvas;
    }

    /// <summary>In how many pieces the last view went to its canvas, and how many pages small pictures share.</summary>
    public static (int Pieces, int SharedPages) Figures => (Stage.Current.Drawing.BatchCount, Stage.Current.Drawing.Pages.PageCount);

    /// <summary>The memory that unpacked pictures take.</summary>
    public static long UnpackedBytes => Stage.Current.Drawing.Pages.Bytes;

    /// <summary>Lets all switched-on cameras draw, those with textures first. A canvas of no size is left alone.</summary>
    public static void Draw(SKCanvas canvas, int width, int height)
    {
        if (width > 0 && height > 0) Stage.Current.Drawing.DrawAll(canvas, width, height);
    }

    /// <summary>The same without a graphics card.</summary>
    public static void Draw(MemoryFrame frame) => Stage.Current.Drawing.DrawAll(frame);

    /// <summary>All that is drawn in the scenes, in view or not, hindmost first.</summary>
    public static List<Renderer> ListAll()
    {
        var (order, all) = (new DrawOrder(), new List<Renderer>());
        order.Collect(Stage.Current.Scenes);
        order.ListTo(all);
        return all;
    }
}
