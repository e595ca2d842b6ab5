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

    /// <summary>The picture that each can over the wall showed last.</summary>
    private readonly Dictionary<Draggable, int> _cans = [];

    public Texture2D GetTexture2D() => _renderTexture ??= SetupRenderTexture();

    /// <summary>Stamps once, up and to the right of a place in the room.</summary>
    public void UpdateTexture(Vector2 position, bool clear)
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

        var (paint, place) = (GetTexture2D(), position - (Vector2)Transform.Position);
        Stamp(paint, (int)(Maths.InverseLerp(0, area.Size.x, place.x) * paint.Width), (int)(Maths.InverseLerp(0, area.Size.y, place.y) * paint.Height), picture);
        if (updateTimer >= updateEveryXDrag) Show();
    }

    protected override void WhenStarted()
    {
        (clickable, zone) = (Get<Clickable>(), Get<Zone>());
        if (clickable is null) Log.Info("The clickable is null!", this);
        if (zone is null) Log.Info("The zone is null!", this);
        if (clickable is null || zone is null) return;

        clickable.TakesManyFingers = true;
        clickable.onPointerHold += Clickable_onPointerHold;
        clickable.onPointerUp += Clickable_onPointerUp;
        zone.onDraggableEnter += Zone_onDraggableEnter;
        zone.onDraggableDrag += Zone_onDraggableDrag;
        zone.onDraggableExit += Zone_onDraggableExit;
        Destroy(Get<SpriteRenderer>());
    }

    protected override void WhenDestroyed()
    {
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
    private void Stamp(Texture2D paint, int left, int bottom, Texture2D? picture)
    {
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

    private bool IsCan(Draggable thing) => thing.Name.ToLowerInvariant().Contains(draggableName, StringComparison.Ordinal);

    private void Clickable_onPointerHold(HoldInputData inputData) => UpdateTexture(inputData.worldPosition, clear: true);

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

        _cans[can] = graffitiIndex = choice.GetValue();
        UpdateTexture(can.Transform.Position, clear: false);
    }

    private void Zone_onDraggableExit(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!_cans.Remove(draggableEventData.draggable, out graffitiIndex)) return;

        UpdateTexture(draggableEventData.draggable.Transform.Position, clear: false);
        Show();
    }
}
