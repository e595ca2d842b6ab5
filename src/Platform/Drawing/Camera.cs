using SkiaSharp;

namespace Platform;

/// <summary>
/// Looks at the stage along z and shows a part of it in the window or, given a target, in a texture. Screen points are
/// pixels from the lower left corner.
/// </summary>
public sealed class Camera : Behaviour
{
    /// <summary>The label that tells the main camera from others.</summary>
    public const string MainLabel = "MainCamera";

    /// <summary>The camera the player looks through: the first active one with the main label, else the first without a target.</summary>
    public static Camera? Main
    {
        get
        {
            Camera? first = null;
            foreach (var camera in Stage.Current.Drawing.Cameras)
            {
                if (!camera.IsActiveAndEnabled || camera.Target.IsAlive()) continue;
                if (camera.GameObject.Label == MainLabel) return camera;
                first ??= camera;
            }

            return first;
        }
    }

    /// <summary>Stored; a flat world looks the same either way.</summary>
    public bool IsOrthographic { get; set; } = true;

    /// <summary>Half the height of the view, in world units.</summary>
    public float OrthographicSize { get; set; } = 5;

    /// <summary>The part of the screen it fills, as fractions from the lower left.</summary>
    public Rect Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>Cameras with a higher depth are drawn over others.</summary>
    public float Depth { get; set; }

    /// <summary>Whatever is nearer than this is cut off.</summary>
    public float NearPlane { get; set; } = 0.3f;

    public float FarPlane { get; set; } = 1000;

    /// <summary>What shows where there is nothing.</summary>
    public Color Background { get; set; } = new(0.19f, 0.3f, 0.47f);

    /// <summary>What it draws into; null is the screen.</summary>
    public RenderTexture? Target { get; set; }

    /// <summary>A thing that it looks past, with all below it.</summary>
    public Transform? Unseen { get; set; }

    /// <summary>It also looks past all that lies in sorting layers in front of this one.</summary>
    public int LastLayer { get; set; } = int.MaxValue;

    /// <summary>Width of the view for a height of 1.</summary>
    public float Aspect => PixelWidth / (float)Math.Max(PixelHeight, 1);

    public int PixelWidth => (int)MathF.Round(PixelRect.width);

    public int PixelHeight => (int)MathF.Round(PixelRect.height);

    /// <summary>The part of the screen or target that it fills, in pixels.</summary>
    public Rect PixelRect
    {
        get
        {
            var size = TargetSize;
            var view = ClampedViewport;
            return new Rect(view.x * size.x, view.y * size.y, view.width * size.x, view.height * size.y);
        }
    }

    /// <summary>The part of the world in view, as long as the camera is not turned.</summary>
    public Rect WorldRect
    {
        get
        {
            var half = new Vector2(OrthographicSize * Aspect, OrthographicSize);
            Vector2 center = Transform.Position;
            return Rect.FromMinMax(center - half, center + half);
        }
    }

    private Vector2 TargetSize => Target.OrNull() is { } target
        ? new Vector2(target.Width, target.Height)
        : new Vector2(Stage.Current.Screen.Width, Stage.Current.Screen.Height);

    private Rect ClampedViewport => Rect.FromMinMax(
        Vector2.Max(Vector2.Zero, Vector2.Min(Vector2.One, Viewport.Min)),
        Vector2.Max(Vector2.Zero, Vector2.Min(Vector2.One, Viewport.Max)));

    /// <summary>The world point under a screen point; z is the distance from the camera.</summary>
    public Vector3 ScreenToWorld(Vector3 point) => ViewportToWorld(ScreenToViewport(point));

    /// <summary>A screen point as fractions of the camera's part of the screen.</summary>
    public Vector3 ScreenToViewport(Vector3 point)
    {
        var pixels = PixelRect;
        return new Vector3((point.x - pixels.x) / MathF.Max(pixels.width, 1), (point.y - pixels.y) / MathF.Max(pixels.height, 1), point.z);
    }

    public Vector3 ViewportToWorld(Vector3 point)
    {
        var height = 2 * OrthographicSize;
        var inView = new Vector3((point.x - 0.5f) * height * Aspect, (point.y - 0.5f) * height, point.z);
        return Transform.Position + Transform.Rotation * inView;
    }

    public Vector3 WorldToViewport(Vector3 point)
    {
        var inView = Transform.Rotation.Inverse * (point - Transform.Position);
        var height = 2 * OrthographicSize;
        return new Vector3(inView.x / (height * Aspect) + 0.5f, inView.y / height + 0.5f, inView.z);
    }

    /// <summary>Where a world point shows on the screen; z is its distance from the camera.</summary>
    public Vector3 WorldToScreen(Vector3 point)
    {
        var view = WorldToViewport(point);
        var pixels = PixelRect;
        return new Vector3(pixels.x + view.x * pixels.width, pixels.y + view.y * pixels.height, view.z);
    }

    /// <summary>Draws into the target right now, whether the camera is switched on or not.</summary>
    public void Render()
    {
        if (Target.OrNull() is not { } target) throw new InvalidOperationException($"{Name} has no texture to draw into; the screen is drawn at the end of the frame.");

        target.Show(this);
        Stage.Current.Drawing.Pages.EndFrame(isOnScreen: false);
    }

    /// <summary>Its part of a canvas, whose pixels count from the upper left.</summary>
    internal SKRect PartOf(int width, int height)
    {
        var view = ClampedViewport;
        return new SKRect(view.x * width, (1 - view.Max.y) * height, view.Max.x * width, (1 - view.y) * height);
    }

    private protected override void WhenAttached() => Stage.Current.Drawing.Cameras.Add(this);

    private protected override void WhenDetached() => Stage.Current.Drawing.Cameras.Remove(this);
}
