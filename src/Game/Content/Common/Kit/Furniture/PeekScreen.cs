using Framework.Core.FlatLight;
using Framework.Core.Sockets;

namespace Content.Common;

/// <summary>Shows small pictures of what lies in a box, side by side.</summary>
[SavedLast]
public class PeekScreen : Behaviour
{
    public Socket? Box;

    /// <summary>The room for all pictures together.</summary>
    public Vector2 Size = new(1, 1);

    private FlatLightReceiver? _receiver;

    protected override void WhenStarted()
    {
        if (Box == null) return;

        _receiver = GetAbove<FlatLightReceiver>();
        Box.Listen(ShowContent, ShowContent);
        ShowContent(Box!, null);
    }

    protected override void WhenDestroyed() => Box.StopListening(ShowContent, ShowContent);

    private void ShowContent(Socket box, SocketHandlerBase? changed)
    {
        _receiver?.CleanTargets();
        for (var i = Transform.ChildCount - 1; i >= 0; i--) Destroy(Transform.GetChild(i).GameObject);

        var pictures = box.elements.Where(static thing => thing != null).Select(static thing => thing.GetBelow<SpriteRenderer>(includeInactive: true)).ToList();
        for (var i = 0; i < pictures.Count; i++)
        {
            if (pictures[i]?.Sprite is { } sprite) Add(sprite, pictures[i]!.Color, (i + 0.5f) / pictures.Count - 0.5f);
        }
    }

    private void Add(Sprite sprite, Color color, float place)
    {
        // Drawn anew on each visit.
        var picture = new GameObject(sprite.Name, Transform) { HideFlags = DoNotSave }.Add<SpriteRenderer>();
        (picture.Sprite, picture.Color) = (sprite, color);
        _receiver?.AddTarget(picture, color);
        var size = sprite.Rect.Size / sprite.PixelsPerUnit;
        var scale = MathF.Min(Size.y / size.y, Size.x / 3 / size.x);
        picture.Transform.LocalScale = new Vector3(scale, scale, 1);
        picture.Transform.LocalPosition = new Vector3(place * Size.x, 0);
    }
}
