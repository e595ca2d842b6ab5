using System.Runtime.CompilerServices;

namespace Framework.Utility;

/// <summary>
/// Photographs one thing: it is held for a moment before a hidden camera far above the room, and its picture goes to the
/// caller.
/// </summary>
public class GameObjectCapture
{
    private const float mainCameraZ = -10;

    private static readonly ConditionalWeakTable<Stage, Camera> s_cameras = [];

    /// <summary>The hidden camera, made when it is first needed.</summary>
    public static Camera GetCamera(string name = "PhotoCamera")
    {
        if (s_cameras.TryGetValue(Stage.Current, out var photoCamera) && photoCamera.IsAlive()) return photoCamera;

        var main = Camera.Main!;
        var holder = new GameObject(name);
        holder.KeepAcrossScenes();
        photoCamera = holder.Add<Camera>();
        s_cameras.AddOrUpdate(Stage.Current, photoCamera);
        photoCamera.Enabled = false;
        photoCamera.IsOrthographic = main.IsOrthographic;
        photoCamera.Depth = main.Depth;
        photoCamera.NearPlane = main.NearPlane;
        photoCamera.FarPlane = main.FarPlane;
        photoCamera.Transform.Position = main.Transform.Position + new Vector3(0, 1000, 0);
        return photoCamera;
    }

    /// <summary>The area of the thing's pictures in the world; empty without any.</summary>
    /// <param name="gameObject">The thing.</param>
    /// <param name="onlySolid">Without the light it sheds and whatever else lies in the layer that no bounds count.</param>
    public static Rect CalculateSpritesView(GameObject gameObject, bool onlySolid = false)
    {
        Bounds? area = null;
        foreach (var renderer in gameObject.GetAllBelow<SpriteRenderer>())
        {
            if (renderer.Sprite == null || (onlySolid && renderer.GameObject.Layer == GameLayers.IgnoreBounds)) continue;

            var box = renderer.WorldBounds;
            if (area is { } known) box.Encapsulate(known);
            area = box;
        }

        return area is { } all ? Rect.FromMinMax(all.Min, all.Max) : default;
    }

    /// <summary>
    /// Takes the picture. With <paramref name="autoResize"/> the thing fills it; else the view is twice
    /// <paramref name="size"/> high and the thing stands off its middle by the offsets.
    /// </summary>
    public static Texture2D Capture(
        int width, int height, GameObject gameObject, Color bgColor,
        bool autoResize = true, float size = 4, float offsetX = 0, float offsetY = 0)
    {
        using var target = new RenderTexture(width, height);
        var camera = GetCamera();

        // A picture of a place in the room leaves it among the things, of which it then sees none.
        camera.Transform.Position = camera.Transform.Position with { z = mainCameraZ };
        var home = gameObject.Transform.Position;
        camera.Background = bgColor;
        camera.Target = target;
        try
        {
            if (autoResize)
            {
                FillView(camera, gameObject, width / (float)height);
            }
            else
            {
                gameObject.Transform.Position = camera.Transform.Position + new Vector3(offsetX, offsetY, 2);
                camera.OrthographicSize = size;
            }

            camera.Enabled = true;
            camera.Render();
        }
        finally
        {
            camera.Target = null;
            camera.Enabled = false;
            gameObject.Transform.Position = home;
        }

        var picture = target.ToTexture();
        picture.Name = "photograph of" + gameObject.Name;
        return picture;
    }

    /// <summary>The same on a clear background.</summary>
    public static Texture2D Capture(
        int width, int height, GameObject gameObject, bool autoResize = true, float size = 4, float offsetX = 0, float offsetY = 0) =>
        Capture(width, height, gameObject, Color.Clear, autoResize, size, offsetX, offsetY);

    /// <summary>Takes the picture, on a clear background, with the camera at a place in the room.</summary>
    public static Texture2D Capture(
        int width, int height, GameObject gameObject, Vector2 position,
        bool autoResize = true, float size = 4, float offsetX = 0, float offsetY = 0)
    {
        var camera = GetCamera().Transform;
        var before = camera.Position;
        camera.Position = new Vector3(position.x, position.y, mainCameraZ);
        try
        {
            return Capture(width, height, gameObject, Color.Clear, autoResize, size, offsetX, offsetY);
        }
        finally
        {
            camera.Position = new Vector3(before.x, before.y, 0);
        }
    }

    private static void FillView(Camera camera, GameObject gameObject, float aspect)
    {
        var view = CalculateSpritesView(gameObject);
        var thing = gameObject.Transform;
        var middle = (Vector2)camera.Transform.Position;
        thing.Position = (Vector3)middle + thing.Position - (Vector3)view.Center;
        if (view.width == 0 || view.height == 0) return;

        camera.OrthographicSize = MathF.Max(view.height, view.width / aspect) / 2;
    }
}
