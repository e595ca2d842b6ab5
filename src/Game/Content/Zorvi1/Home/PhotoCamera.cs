using Framework.Extensions;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>A toy camera: what is around it goes onto the first of its photos.</summary>
[SavedLast]
public class PhotoCamera : Behaviour
{
    /// <summary>Below the camera; its children are the photos. The first picture of each has its pivot at the lower left.</summary>
    public Transform? imagePool;

    /// <summary>How much of the view's height gets into a picture.</summary>
    public float zoom = 1;

    private float zoomBase;

    public void CaptureImage()
    {
        // Sounds hang there too, while they are heard.
        var photo = imagePool.OrNull()?.Children.FirstOrDefault(static child => child.GameObject.HideFlags != DoNotSave)?.GetBelow<SpriteRenderer>();
        if (photo is null || zoomBase * zoom <= 0 || KeptPicture.BlankOf(photo) is not { } blank) return;

        // Only its pictures go: switching the camera off would knock it out of a hand.
        var seen = GetAllBelow<Renderer>().FindAll(static picture => picture.Enabled);
        var home = photo.Transform.LocalPosition;
        foreach (var picture in seen) picture.Enabled = false;
        try
        {
            var size = blank.Rect.Size;
            var film = GameObjectCapture.Capture((int)size.x, (int)size.y, photo.GameObject, (Vector2)Transform.Position, autoResize: false, zoomBase * zoom);
            KeptPicture.Keep(photo, Sprite.Create(film, new Rect(0, 0, (int)size.x, (int)size.y), Vector2.Zero, blank.PixelsPerUnit));
        }
        finally
        {
            photo.Transform.LocalPosition = home;
            foreach (var picture in seen) picture.Enabled = true;
        }
    }

    protected override void WhenStarted() => zoomBase = Camera.Main.OrNull()?.OrthographicSize ?? 0;
}
