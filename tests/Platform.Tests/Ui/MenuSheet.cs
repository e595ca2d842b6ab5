using Platform.Tests.Drawing;

namespace Platform.Tests.Ui;

/// <summary>
/// A canvas before the camera of a <see cref="DrawnRoom"/>. It is 1000 x 1000 units large with the origin in the middle:
/// 10 units to a pixel, 100 to a unit of the world.
/// </summary>
public sealed class MenuSheet : IDisposable
{
    public MenuSheet()
    {
        Canvas = new GameObject("menu").Add<Canvas>();
        Canvas.DesignSize = new Vector2(1000, 1000);
        Canvas.Rebuild();
    }

    public DrawnRoom Room { get; } = new();

    public Canvas Canvas { get; }

    public void Dispose() => Room.Dispose();

    public T Add<T>(Rect place, Transform? parent = null, string name = "part") where T : Component
    {
        var part = new GameObject(name, parent ?? Canvas.Transform).Add<T>();
        var rect = part.GameObject.GetOrAdd<RectTransform>();
        rect.SizeDelta = place.Size;
        rect.AnchoredPosition = place.Center;
        return part;
    }

    public Image Box(Color color, Rect place, Transform? parent = null)
    {
        var box = Add<Image>(place, parent);
        box.Color = color;
        return box;
    }

    /// <summary>Moves a finger to a point of the canvas and lets a frame pass.</summary>
    public void Touch(Func<int, Vector2, InputEvent> what, float x, float y, int finger = 1)
    {
        Room.Stage.Input.Post(what(finger, new Vector2(50 + x / 10, 50 + y / 10)));
        Room.Stage.RunFrame(0.1f);
    }
}
