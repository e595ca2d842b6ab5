using SkiaSharp;

namespace Platform;

/// <summary>What one camera sees, and where on a canvas it shows.</summary>
internal readonly struct CameraView
{
    /// <param name="camera">Whose view it is.</param>
    /// <param name="target">The part of the canvas that it fills, in pixels from the upper left.</param>
    public CameraView(Camera camera, SKRect target)
    {
        Camera = camera;
        Target = target;
        var halfHeight = MathF.Max(MathF.Abs(camera.OrthographicSize), 1e-4f);
        var halfWidth = halfHeight * target.Width / target.Height;
        var place = camera.Transform.Position;
        var (sin, cos) = MathF.SinCos(camera.Transform.EulerAngles.z * (MathF.PI / 180));
        var scale = target.Height / (2 * halfHeight);

        // Turns about the camera's place against its own turn, scales, flips y and moves to the middle of the target.
        ToCanvas = new SKMatrix(
            cos * scale, sin * scale, target.MidX - scale * (cos * place.x + sin * place.y),
            sin * scale, -cos * scale, target.MidY - scale * (sin * place.x - cos * place.y),
            0, 0, 1);

        var reach = new Vector2(
            MathF.Abs(cos) * halfWidth + MathF.Abs(sin) * halfHeight,
            MathF.Abs(sin) * halfWidth + MathF.Abs(cos) * halfHeight);
        Area = Rect.FromMinMax((Vector2)place - reach, (Vector2)place + reach);
        Near = place.z + camera.NearPlane;
        Far = place.z + camera.FarPlane;
    }

    public Camera Camera { get; }

    public SKRect Target { get; }

    /// <summary>World points to pixels.</summary>
    public SKMatrix ToCanvas { get; }

    /// <summary>The part of the world that may show.</summary>
    public Rect Area { get; }

    /// <summary>Whatever lies before this z is cut off.</summary>
    public float Near { get; }

    public float Far { get; }

    public bool Sees(in Bounds bounds) =>
        MathF.Abs(bounds.center.x - Area.Center.x) <= bounds.extents.x + Area.width / 2 &&
        MathF.Abs(bounds.center.y - Area.Center.y) <= bounds.extents.y + Area.height / 2 &&
        bounds.center.z + bounds.extents.z >= Near && bounds.center.z - bounds.extents.z <= Far;
}
