namespace Framework.Extensions;

/// <summary>Makes a sprite of what a camera sees. Whoever gets it destroys it, and its texture.</summary>
[NotSaved]
public class ModuleCameraCapture(Camera? cam) : Module
{
    public const int DEFAULT_PIXELS_PER_UNIT = 100;

    /// <summary>In pixels.</summary>
    public const int LargestSide = 4096;

    public Camera? cam = cam;

    /// <summary>The size counts in hundredths of a unit. The quality gives the sprite more or fewer pixels, never another size.</summary>
    public Sprite? Capture(int width, int height, RenderTextureFormat format, float quality)
    {
        if (cam.OrNull() is not { } camera)
        {
            Log.Error($"{GetType().FullName} has no Camera refference!");
            return null;
        }

        var (across, up) = (MathF.Truncate(width * quality), MathF.Truncate(height * quality));
        if (!(quality > 0 && across is >= 1 and <= LargestSide && up is >= 1 and <= LargestSide))
        {
            Log.Error($"{GetType().FullName} can not take a picture of {across} x {up} pixels.", camera);
            return null;
        }

        using var film = new RenderTexture((int)across, (int)up) { Name = "photograph" };
        try
        {
            camera.Target = film;
            camera.Render();
        }
        finally
        {
            (camera.Enabled, camera.Target) = (false, null);
        }

        return Sprite.Create(Convert(film), DEFAULT_PIXELS_PER_UNIT * quality);
    }

    public Texture2D Convert(RenderTexture film) => film.ToTexture();
}
