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

        if (draggable!.GetBelow<SpriteRenderer>(includeInactive: true) is not { } picture || KeptPicture.BlankOf(picture) is not { } blank)
        {
            Log.Warning($"{GetType().FullName} draggable has no sprite renderer with a picture: {draggable.Name}", this);
            return;
        }

        // It must not get into its own picture.
        draggable.GameObject.SetActive(false);
        var size = blank.Rect.Size * ModuleCameraCapture.DEFAULT_PIXELS_PER_UNIT / blank.PixelsPerUnit;
        var taken = captureModule.Capture((int)size.x, (int)size.y, format, quality);
        draggable.GameObject.SetActive(true);
        if (taken is not null) KeptPicture.Keep(picture, taken);
    }

    protected override void WhenStarted()
    {
        if (cam == null) Log.Warning($"{GetType().FullName} no camera defined on {Name}", this);
        else captureModule = new ModuleCameraCapture(cam);
    }
}
