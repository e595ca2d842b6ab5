using Framework.Utility;

namespace Framework.Core;

/// <summary>The item's colliders, fitted to its pictures, and the tweens by which sockets place it.</summary>
public sealed partial class Draggable
{
    private const float FootHeight = 0.1f;

    /// <summary>Fits the touch collider and the foot to the pictures as they are now, if there are any.</summary>
    public void CalculateColliders(bool draggable, bool support)
    {
        var pictures = MeasureUnturned();
        if (draggable && draggableCollider != null && pictures.width > 0)
        {
            draggableCollider.Offset = new Vector2(pictures.x, pictures.y) - (Vector2)Transform.Position;
            if (draggableCollider is BoxCollider2D box) box.Size = new Vector2(pictures.width, pictures.height);
            else if (draggableCollider is CircleCollider2D circle) circle.Radius = (pictures.width + pictures.height) / 4;
        }

        if (support && supportCollider != null) FitSupport();
    }

    /// <summary>Has the contacts of the colliders worked out anew.</summary>
    public void RefreshColliders()
    {
        Refresh(draggableCollider);
        Refresh(supportCollider);
    }

    /// <summary>Moves the item within its parent.</summary>
    public Tween TransformOffset(Vector2 offset, float duration, float delay, AnimationCurve? curve, TweenCallback? onComplete) =>
        Replace(ref offsetTweener, Transform.TweenLocalMove(offset, duration), curve, onComplete);

    public Tween TransformRotate(float angle, float duration, float delay, AnimationCurve? curve, TweenCallback? onComplete) =>
        Replace(ref rotateTweener, Transform.TweenLocalTurn(angle, duration), curve, onComplete);

    public Tween TransformScale(Vector3 scale, float duration, float delay, AnimationCurve? curve, TweenCallback? onComplete) =>
        Replace(ref scaleTweener, Transform.TweenScale(new Vector3(scale.x, scale.y, 1), duration), curve, onComplete);

    public Tween TransformScale(float scale, float duration, float delay, AnimationCurve? curve, TweenCallback? onComplete) =>
        TransformScale(new Vector3(scale, scale, 1), duration, delay, curve, onComplete);

    public void CancelReceivingTransforms()
    {
        offsetTweener.Kill();
        rotateTweener.Kill();
        scaleTweener.Kill();
    }

    /// <summary>Takes turning and growing to their ends.</summary>
    internal void CompleteReceivingTransforms()
    {
        rotateTweener.Kill(complete: true);
        scaleTweener.Kill(complete: true);
    }

    private static void Refresh(Collider2D? collider)
    {
        if (collider == null) return;

        collider.Enabled = !collider.Enabled;
        collider.Enabled = !collider.Enabled;
    }

    private static Tween Replace(ref Tween running, Tween next, AnimationCurve? curve, TweenCallback? onComplete)
    {
        running.Kill();
        next.Ease(curve ?? AnimationCurve.EaseInOut(0, 0, 1, 1));
        if (onComplete is not null) next.OnCompleted(onComplete);
        return running = next;
    }

    /// <summary>The colliders turn with the item, which may just lie on its side in a bag.</summary>
    private Rect MeasureUnturned()
    {
        var turn = Transform.LocalRotation;
        Transform.Rotation = Quaternion.Identity;
        var pictures = this.CalculateBoundsFromRenderers();
        Transform.LocalRotation = turn;
        return pictures;
    }

    /// <summary>In the middle of the touch collider's lower edge.</summary>
    private void FitSupport()
    {
        if (supportCollider is not BoxCollider2D foot)
        {
            Log.Error("Only Boxcollider2D is supported as SupportCollider for Draggables.", this);
            return;
        }

        foot.Size = new Vector2(0.05f, FootHeight);
        var half = draggableCollider switch
        {
            BoxCollider2D box => box.Size.y / 2,
            CircleCollider2D circle => circle.Radius,
            _ => -1,
        };
        var middle = draggableCollider.OrNull()?.Offset ?? Vector2.Zero;
        foot.Offset = new Vector2(middle.x, middle.y - half + FootHeight / 2);
    }
}
