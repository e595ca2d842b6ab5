/*
 * Compares painting in memory with painting through a card canvas, for two crowds of sprites.
 * Compare runs the same scene through both painters and puts the two medians into one figure. Time
 * builds that scene on a fresh stage, then turns the sprites and calls the given draw action in
 * each timed frame. The card is set on StageRenderer, which is shared, only for the second half of
 * a comparison.
 */
namespace Bench;

/// <summary>
/// Whole frames of 1280 x 720 in which everything moves and is tinted, painted in memory and by the graphics card, or by
/// what stands in for one on this machine.
/// </summary>
internal sealed class PaintingFigures : IFigures
{
    private const int Width = 1280;
    private const int Height = 720;
    private const int Frames = 100;

    public IEnumerable<Figure> Measure()
    {
        yield return Compare("2,000 turning, tinted sprites", "no slower than the software card", count: 2000, size: 0.5f);
        yield return Compare("sixteen people's worth of them: 720, each a unit wide", "under 16 ms", count: 720, size: 1);
    }

    private static Figure Compare(string what, string wanted, int count, float size)
    {
        using var frame = new MemoryFrame(Width, Height);
        // Runs while no card is set; the reset to null at the end of the method keeps this so for
        // the next comparison.
        var inMemory = Time(count, size, () => StageRenderer.Draw(frame));

        using var canvas = new CardCanvas(Width, Height);
        StageRenderer.GraphicsCard = canvas.Card;
        // Finish belongs to the timed action, so the card's time covers it as well as the drawing
        // calls.
        var byCard = Time(count, size, () =>
        {
            StageRenderer.Draw(canvas.Canvas, Width, Height);
            canvas.Finish();
        });
        StageRenderer.GraphicsCard = null;
        return new Figure(
            $"{what}, painted in memory", wanted, $"{inMemory.Median:0.0} ms; with `--card` {byCard.Median:0.0} ms on {byCard.Cores:0.0} cores", inMemory.Cores);
    }

    private static Timing Time(int count, float size, Action draw)
    {
        using var stage = new Stage();
        var camera = new GameObject("Camera").Add<Camera>();
        camera.OrthographicSize = 3.84f;
        camera.Transform.Position = new Vector3(0, 0, -10);

        // The fixed seed gives both painters the same balls in the same places, so that their
        // times can be compared.
        var dice = new Random(1);
        // Pixels at 200 to the unit: a size of 0.5 gives 100 pixels, a size of 1 gives 200.
        var side = (int)(size * 200);
        // ToArray makes the 64 balls now, before the places draw from the same dice; left lazy,
        // they would be made anew on each use.
        var balls = Enumerable.Range(0, 64).Select(_ => Sprite.Create(Ball.Make(dice, side), 200)).ToArray();
        var places = Enumerable.Range(0, count).Select(_ =>
        {
            var sprite = new GameObject("Sprite").Add<SpriteRenderer>();
            (sprite.Sprite, sprite.Color) = (balls[dice.Next(balls.Length)], new Color(0.5f, 0.6f, 0.9f));
            // Centres fall within 6.5 units to either side and 3.5 up and down, just inside the
            // camera's half height of 3.84 and its half width of about 6.8 at 16:9.
            sprite.Transform.Position = new Vector3(dice.NextSingle() * 13 - 6.5f, dice.NextSingle() * 7 - 3.5f);
            return sprite.Transform;
        }).ToList();

        return Timing.Of(Frames, () =>
        {
            foreach (var place in places) place.Turn(1);
            draw();
        });
    }
}
