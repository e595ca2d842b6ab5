using Framework.Core;

namespace Framework.Extensions;

/// <summary>Shows, while the thing is carried, what it would be put on.</summary>
public partial class DraggableStackable
{
    private readonly List<DraggableStackable> _tintedStackable = [];
    private Color _originalSpriteColor;
    private SpriteRenderer? _tinted;

    public void TintSprite(Color color)
    {
        if (!Enabled || !addTint || (_tinted.OrNull() ?? GetBelow<SpriteRenderer>()) is not { } picture) return;

        // Two fingers may each hold something over it.
        if (_tinted is null) _originalSpriteColor = picture.Color;

        (_tinted, picture.Color) = (picture, color);
    }

    public void ResetTint()
    {
        if (_tinted != null) _tinted.Color = _originalSpriteColor;

        _tinted = null;
    }

    void IPutToRest.PutToRest()
    {
        ResetTint();
        ResetTints();
    }

    protected virtual void Draggable_OnZoneEnter(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!addTint || FindTop(zoneEventData) is not { } top) return;

        top.TintSprite(stackTopColor);
        _tintedStackable.Add(top);
    }

    /// <summary>A pile has a zone for each of its things; its top keeps the colour until the last is left.</summary>
    protected virtual void Draggable_OnZoneExit(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (zoneEventData.Zone.OrNull()?.Get<DraggableStackable>() is not { } left) return;

        if (_tintedStackable.Find(top => top != null && top.Transform.IsChildOf(left.Transform)) is not { } tinted)
        {
            ResetTints();
            return;
        }

        _tintedStackable.Remove(tinted);
        if (!_tintedStackable.Contains(tinted)) tinted.ResetTint();
    }

    private void ResetTints()
    {
        foreach (var top in _tintedStackable) top.OrNull()?.ResetTint();

        _tintedStackable.Clear();
    }
}
