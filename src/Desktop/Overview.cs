using Framework.Core.Managers;

namespace Desktop;

/// <summary>The present room from end to end in one picture. A wide room is broken into rows, as a long line of text is.</summary>
internal static class Overview
{
    private const int PixelsPerUnit = 64;
    private const int LongestRow = 1920;
    private const int Gap = 12;

    // All that one shot sees is unpacked at once.
    private const int ShotWidth = 480;

    public static byte[] TakePng()
    {
        if (ManagerRunner.FindManager<RoomManager>()?.CurrentRoom is not { } room || Camera.Main is not { } main) throw new ScriptFailure("There is no room to take a picture of.");

        var length = (room.RightLimit - room.LeftLimit) * PixelsPerUnit;
        var rows = (int)MathF.Ceiling(length / LongestRow);
        var (width, height) = ((int)(length / rows), (int)((room.UpperLimit - room.LowerLimit) * PixelsPerUnit));

        using var shot = new RenderTexture(ShotWidth, height);
        var whole = new Texture2D(width, rows * (height + Gap) - Gap, mipmaps: false);
        var camera = new GameObject(nameof(Overview)).Add<Camera>();
        (camera.Target, camera.OrthographicSize) = (shot, height / 2f / PixelsPerUnit);
        (camera.Background, camera.NearPlane, camera.FarPlane) = (main.Background, main.NearPlane, main.FarPlane);
        for (var i = 0; i < rows; i++)
        {
            for (var x = 0; x < width; x += ShotWidth)
            {
                var middle = room.LeftLimit + (i * width + x + ShotWidth / 2f) / PixelsPerUnit;
                camera.Transform.Position = new Vector3(middle, room.LowerLimit + camera.OrthographicSize, main.Transform.Position.z);
                camera.Render();
                shot.CopyTo(whole, x, (rows - 1 - i) * (height + Gap));
            }
        }

        var png = whole.Png;
        Object.DestroyNow(camera.GameObject);
        Object.DestroyNow(whole);
        return png;
    }
}
