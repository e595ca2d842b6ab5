/*
 * Mirrors what a socket holds as a row of small sprites, built anew on each change the box
 * reports, and turns a press back into the thing shown there. Drawing and pressing both number the
 * things through ThingsIn, so their slots agree.
 */
using Framework.Core;
using Framework.Core.FlatLight;
using Framework.Core.Sockets;

namespace Content.Common;

/// <summary>Shows small pictures of what lies in a box, side by side. With a clickable beside it, a press on one takes out the thing.</summary>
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
        Get<Clickable>()?.onPointerDown += TakeOut;
        Box.Listen(ShowContent, ShowContent);
        ShowContent(Box!, null);
    }

    protected override void WhenDestroyed()
    {
        Get<Clickable>()?.onPointerDown -= TakeOut;
        Box.StopListening(ShowContent, ShowContent);
    }

    private static List<SocketHandlerBase> ThingsIn(Socket box) => [.. box.elements.Where(static thing => thing != null)];

    private void TakeOut(DownInputData inputData)
    {
        var things = ThingsIn(Box!);
        // Undoes the spacing of ShowContent: with Size.x 1 and three things, a press at local x
        // 0.2 gives (0.2 + 0.5) * 3 = 2.1, the third thing. An index past the last finds nothing.
        var place = (Transform.WorldToLocal(inputData.worldPosition).x / Size.x + 0.5f) * things.Count;
        if (things.ElementAtOrDefault((int)place)?.Get<Draggable>() is not { } thing) return;

        thing.Transform.Position = inputData.worldPosition;
        thing.TakeFinger(inputData.target, inputData.worldPosition);
    }

    private void ShowContent(Socket box, SocketHandlerBase? changed)
    {
        _receiver?.CleanTargets();
        for (var i = Transform.ChildCount - 1; i >= 0; i--) Destroy(Transform.GetChild(i).GameObject);

        var things = ThingsIn(box);
        for (var i = 0; i < things.Count; i++)
        {
            var picture = things[i].GetAllBelow<SpriteRenderer>().Find(static picture => picture is { Enabled: true, Sprite: not null });
            // Of two things the middles lie at -0.25 and 0.25 of the width. One or two get no more
            // than a third of it each. A thing without a visible sprite leaves its slot empty, so
            // the others still match their presses.
            if (picture is not null) Add(picture.Sprite!, picture.Color, (i + 0.5f) / things.Count - 0.5f, Size.x / Math.Max(things.Count, 3));
        }
    }

    private void Add(Sprite sprite, Color color, float place, float width)
    {
        // Drawn anew on each visit.
        var picture = new GameObject(sprite.Name, Transform) { HideFlags = DoNotSave }.Add<SpriteRenderer>();
        (picture.Sprite, picture.Color) = (sprite, color);
        _receiver?.AddTarget(picture, color);
        var size = sprite.Rect.Size / sprite.PixelsPerUnit;
        // The tighter of height and width decides, so the picture fits both and keeps its
        // proportions.
        var scale = MathF.Min(Size.y / size.y, width / size.x);
        picture.Transform.LocalScale = new Vector3(scale, scale, 1);
        picture.Transform.LocalPosition = new Vector3(place * Size.x, 0);
    }
}
