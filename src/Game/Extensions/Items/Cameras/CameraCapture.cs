using Framework.Core;

namespace Framework.Extensions;

/// <summary>Turns a thing into a photograph of what its camera sees.</summary>
public class CameraCapture : Behaviour
{
    /// <summary>Switched off, and as far from the room as the main camera.</summary>
    public Camera? cam;

    private ModuleCameraCapture? captureModule;

    /// <summary>The thing's first picture is replaced by one of the same size. When that fails, it keeps the one it has.</summary>
    public virtual void Capture(Draggable? draggable, RenderTextureFormat format, float quality)
    {
        if (captureModule is null || draggable == null) return;

        if (draggable.GetBelow<SpriteRenderer>(includeInactive: true) is not { } picture)
        {
            Log.Warning($"{GetType().FullName} draggable has no sprite renderer: {draggable.Name}", this);
            return;
        }

        // It must not get into its own picture.
        draggable.GameObject.SetActive(false);
        CaptureInto(picture, format, quality);
        draggable.GameObject.SetActive(true);
    }

    /// <summary>The same for a picture that stays where it is, in a frame for one.</summary>
    public void CaptureInto(SpriteRenderer picture, RenderTextureFormat format, float quality)
    {
        if (KeptPicture.BlankOf(picture) is not { } blank)
        {
            Log.Warning($"{GetType().FullName} has no picture to take the size from: {picture.Name}", this);
            return;
        }

        var size = blank.Rect.Size * ModuleCameraCapture.DEFAULT_PIXELS_PER_UNIT / blank.PixelsPerUnit;
        if (captureModule?.Capture((int)size.x, (int)size.y, format, quality) is { } taken) KeptPicture.Keep(picture, taken);
    }

    protected override void WhenStarted()
    {
        if (cam == null) Log.Warning($"{GetType().FullName} no camera defined on {Name}", this);
        else captureModule = new ModuleCameraCapture(cam);
    }
}
