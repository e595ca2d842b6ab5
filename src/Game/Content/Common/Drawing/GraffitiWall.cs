using Framework.Core;
using Framework.Core.FlatLight;

namespace Framework.Extensions;

/// <summary>
/// A wall on which each spray can uncovers a picture of its own, and a finger wipes it away. The paint is not saved. The wall
/// stands on its lower left corner, and its collider is as large as the paint; what it is made of belongs on a child.
/// </summary>
public class GraffitiWall : Behaviour
{
    private const float TexelsPerUnit = 100;

    /// <summary>Where something moves fast, so many stamps make up the width of one.</summary>
    private const int StampsInWidth = 3;

    public int textureWidth = 330;
    public int textureHeight = 146;

    /// <summary>Read texel for texel. A can names one by its <see cref="DataHolderInt"/>.</summary>
    public Texture2D?[] graffityTextures = [];

    /// <summary>Only the alpha of the two masks counts.</summary>
    public Texture2D? brushTexture;

    /// <summary>Its size is that of every stamp.</summary>
    public Texture2D? eraserTexture;

    /// <summary>What a can has in its name, in small letters.</summary>
    public string draggableName = "graffitispray";

    /// <summary>The paint is shown anew after so many stamps.</summary>
    public int updateEveryXDrag;

    private int updateTimer;
    private Texture2D? _renderTexture;
    private Sprite? _sprite;
    private Zone? zone;
    private Clickable? clickable;
    private int graffitiIndex;

    /// <summary>The picture that each can over the wall showed last, and where.</summary>
    private readonly Dictionary<Draggable, (int Picture, Vector2 Place)> _cans = [];

    /// <summary>Where each finger wiped last, and in which frame.</summary>
    private readonly Dictionary<int, (Vector2 Place, int Frame)> _fingers = [];

    public Texture2D GetTexture2D() => _renderTexture ??= SetupRenderTexture();

    /// <summary>Stamps once, up and to the right of a place in the room.</summary>
    public void UpdateTexture(Vector2 position, bool clear) => UpdateTexture(position, position, clear);

    /// <summary>Stamps on the way from one place to another, however far a frame has brought the hand.</summary>
    private void UpdateTexture(Vector2 from, Vector2 to, bool clear)
    {
        var picture = clear ? null : graffityTextures.ElementAtOrDefault(graffitiIndex).OrNull();
        if (!clear && picture is null) return;

        updateTimer++;
        if (Get<BoxCollider2D>() is not { } area)
        {
            Log.Info("No box collider on gameObject", this);
            return;
        }

        if (eraserTexture == null || brushTexture == null)
        {
            Log.Info("eraserTexture or burshTexture are null!!", this);
            return;
        }

        var paint = GetTexture2D();
        var (start, end) = (TexelAt(from), TexelAt(to));
        var stamps = 1 + (int)((end - start).Length * StampsInWidth / eraserTexture.Width);
        for (var left = stamps - 1; left >= 0; left--) Stamp(paint, Vector2.Lerp(end, start, (float)left / stamps), picture);
        if (updateTimer >= updateEveryXDrag) Show();

        Vector2 TexelAt(Vector2 place)
        {
            place -= (Vector2)Transform.Position;
            return new Vector2(Maths.InverseLerp(0, area.Size.x, place.x) * paint.Width, Maths.InverseLerp(0, area.Size.y, place.y) * paint.Height);
        }
    }

    protected override void WhenStarted()
    {
        (clickable, zone) = (Get<Clickable>(), Get<Zone>());
        if (clickable is null) Log.Info("The clickable is null!", this);
        if (zone is null) Log.Info("The zone is null!", this);
        if (clickable is null || zone is null) return;

        clickable.TakesManyFingers = true;
        clickable.onPointerDown += Clickable_onPointerDown;
        clickable.onPointerHold += Clickable_onPointerHold;
        clickable.onPointerUp += Clickable_onPointerUp;
        zone.onDraggableEnter += Zone_onDraggableEnter;
        zone.onDraggableDrag += Zone_onDraggableDrag;
        zone.onDraggableExit += Zone_onDraggableExit;
        Destroy(Get<SpriteRenderer>());
    }

    protected override void WhenDestroyed()
    {
        clickable?.onPointerDown -= Clickable_onPointerDown;
        clickable?.onPointerHold -= Clickable_onPointerHold;
        clickable?.onPointerUp -= Clickable_onPointerUp;
        zone?.onDraggableEnter -= Zone_onDraggableEnter;
        zone?.onDraggableDrag -= Zone_onDraggableDrag;
        zone?.onDraggableExit -= Zone_onDraggableExit;
        Destroy(_sprite);
        Destroy(_renderTexture);
    }

    private Texture2D SetupRenderTexture()
    {
        var paint = new Texture2D(textureWidth, textureHeight, mipmaps: false) { Name = "graffiti", HideFlags = DoNotSave };
        paint.Apply();
        _sprite = Sprite.Create(paint, new Rect(0, 0, textureWidth, textureHeight), Vector2.Zero, TexelsPerUnit);
        _sprite.HideFlags = DoNotSave;

        var renderer = GameObject.Add<SpriteRenderer>();
        (renderer.HideFlags, renderer.Sprite) = (DoNotSave, _sprite);
        if (Get<SortingGroup>() is { } group) (renderer.SortingOrder, renderer.SortingLayerName) = (group.SortingOrder, group.SortingLayerName);
        Get<FlatLightReceiver>()?.AddTarget(renderer, Color.White);
        return paint;
    }

    /// <summary>Without a picture it wipes.</summary>
    private void Stamp(Texture2D paint, Vector2 corner, Texture2D? picture)
    {
        var (left, bottom) = ((int)corner.x, (int)corner.y);
        var (mask, bounds) = picture is null ? (eraserTexture!, paint) : (brushTexture!, picture);
        var columns = Math.Min(Math.Min(eraserTexture!.Width, mask.Width), Math.Min(paint.Width, bounds.Width) - left);
        var rows = Math.Min(Math.Min(eraserTexture.Height, mask.Height), Math.Min(paint.Height, bounds.Height) - bottom);
        for (var row = 0; row < rows && columns > 0; row++)
        {
            var texels = paint.Pixels.Slice((bottom + row) * paint.Width + left, columns);
            var strengths = mask.Pixels.Slice(row * mask.Width, columns);
            var wanted = picture is null ? [] : picture.Pixels.Slice((bottom + row) * picture.Width + left, columns);
            for (var i = 0; i < columns; i++)
            {
                if (strengths[i].a == 0) continue;

                Color to = picture is null ? Color.Clear : wanted[i];
                texels[i] = Color.Lerp(texels[i], to, (picture is null ? 1 : to.a) * strengths[i].a / 255f);
            }
        }
    }

    private void Show()
    {
        _renderTexture?.Apply();
        updateTimer = 0;
    }

    private void Wipe(Vector2 place, int pointerIndex)
    {
        // A press may also come from a thing that presses others, without any finger.
        var finger = Stage.Current.Input.Touches.ElementAtOrDefault(pointerIndex).Id;
        var last = _fingers.GetValueOrDefault(finger);
        UpdateTexture(last.Frame == Time.Frame - 1 ? last.Place : place, place, clear: true);
        _fingers[finger] = (place, Time.Frame);
    }

    private bool IsCan(Draggable thing) => thing.Name.ToLowerInvariant().Contains(draggableName, StringComparison.Ordinal);

    private void Clickable_onPointerDown(DownInputData inputData) => Wipe(inputData.worldPosition, inputData.pointerIndex);

    private void Clickable_onPointerHold(HoldInputData inputData) => Wipe(inputData.worldPosition, inputData.pointerIndex);

    private void Clickable_onPointerUp(UpInputData inputData) => Show();

    private void Zone_onDraggableEnter(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (IsCan(draggableEventData.draggable)) updateTimer = 0;
    }

    private void Zone_onDraggableDrag(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        var can = draggableEventData.draggable;
        if (!IsCan(can)) return;

        if (can.Get<DataHolderInt>() is not { } choice)
        {
            Log.Error("Detected graffity but without data holder!", can);
            return;
        }

        graffitiIndex = choice.GetValue();
        Vector2 place = can.Transform.Position;
        UpdateTexture(_cans.TryGetValue(can, out var last) ? last.Place : place, place, clear: false);
        _cans[can] = (graffitiIndex, place);
    }

    private void Zone_onDraggableExit(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!_cans.Remove(draggableEventData.draggable, out var last)) return;

        graffitiIndex = last.Picture;
        UpdateTexture(last.Place, draggableEventData.draggable.Transform.Position, clear: false);
        Show();
    }
}
