/*
 * Paints twelve coloured discs circling the middle of the screen, and a dark one at each touch.
 */
using SkiaSharp;

namespace Desktop;

internal static class TestPicture
{
    public static void Draw(Stage stage, SKCanvas canvas)
    {
        using var paint = new SKPaint { IsAntialias = true };
        canvas.Clear(new SKColor(0xFFFFF1DC));
        for (var i = 0; i < 12; i++)
        {
            paint.Color = SKColor.FromHsv(i * 30, 60, 95);
            var angle = stage.Clock.Now + i * MathF.Tau / 12;
            canvas.DrawCircle(stage.Screen.Width / 2f + 200 * MathF.Cos(angle), stage.Screen.Height / 2f + 200 * MathF.Sin(angle), 30, paint);
        }

        paint.Color = new SKColor(0xFF4A3B35);
        // Touches count y from the bottom, the canvas from the top: on a height of 720, 100
        // becomes 620.
        foreach (var touch in stage.Input.Touches) canvas.DrawCircle(touch.Position.x, stage.Screen.Height - touch.Position.y, 20, paint);
    }
}
