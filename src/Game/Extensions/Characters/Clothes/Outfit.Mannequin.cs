using Framework.Utility;

namespace Framework.Extensions;

/// <summary>On a mannequin a garment is taken where its copies are drawn.</summary>
public sealed partial class Outfit
{
    private const float SecondsToLock = 0.05f;

    private bool IsStretched => originalDraggableCollider != default;

    private void InteractiveEquip()
    {
        if (IsStretched || Owner is not { } thing || TouchArea is not { } area) return;

        // While none of its copies is drawn it keeps its own area, or no finger could take it off.
        var drawn = this.CalculateBoundsFromRenderers(GetClonedRenderers(needTorso: true, needArms: false, needLegs: true, needInactives: false));
        if (drawn.width <= 0) return;

        var box = area as BoxCollider2D;
        originalDraggableCollider = new Vector4(area.Offset.x, area.Offset.y, box?.Size.x ?? 0, box?.Size.y ?? 0);
        (yOffsetInHand, thing.yOffsetInHand) = (thing.yOffsetInHand, 0);

        // Measured in the room; the mannequin may be larger or smaller than life.
        var scale = area.Transform.WorldScale;
        area.Offset = area.Transform.WorldToLocal(new Vector3(drawn.x, drawn.y));
        if (box is not null) box.Size = new Vector2(drawn.width / MathF.Abs(scale.x), drawn.height / MathF.Abs(scale.y));
    }

    private void InteractiveUnequip()
    {
        if (!IsStretched || GameObject.IsLeaving || Owner is not { } thing || TouchArea is not { } area) return;

        area.Offset = new Vector2(originalDraggableCollider.x, originalDraggableCollider.y);
        if (area is BoxCollider2D box) box.Size = new Vector2(originalDraggableCollider.z, originalDraggableCollider.w);
        (originalDraggableCollider, thing.yOffsetInHand) = (default, yOffsetInHand);
        CallLater(nameof(InteractiveUnequipEnd), SecondsToLock);
    }

    /// <summary>Pulled off by a trouser leg, the folded garment comes to the finger.</summary>
    private void InteractiveUnequipEnd() => Owner?.HandlePositionLockDown(Transform.Position, -1);
}
