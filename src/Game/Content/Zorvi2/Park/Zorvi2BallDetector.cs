using Framework.Actions;
using Framework.Core;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>The inside of a hoop. While a basketball passes through, no finger gets it and it meets nothing but the net.</summary>
public sealed class Zorvi2BallDetector : Behaviour, IPutToRest
{
    private const string Basketball = "basketball";

    /// <summary>Between the back of the hoop and its front.</summary>
    [SavedLast]
    public int ballSortingOrder = 24000;

    private float supportCollYOffset;
    private Draggable? _ball;

    public void PutToRest()
    {
        if (_ball is null) return;

        var ball = _ball.OrNull();
        (_ball, GameObject.Layer) = (null, GameLayers.BallDetector);
        if (ball is null) return;

        ball.Get<ActionGameObjectActivator>()?.Execute();
        (ball.Enabled, ball.GameObject.Layer) = (true, GameLayers.Ball);
        ball.supportCollider!.Offset = ball.supportCollider.Offset with { y = supportCollYOffset };
        ball.BeginFall();
    }

    void IPutToRest.LetGoOf(GameObject leaving)
    {
        if (_ball.OrNull()?.GameObject == leaving) PutToRest();
    }

    protected override void WhenTriggerEntered(Collider2D other)
    {
        if (_ball is not null || other.Get<DataHolderString>()?.GetValue() != Basketball) return;

        // One that does not fall would hang in the net for ever.
        if (other.Get<Draggable>() is not { Enabled: true, IsInHand: false } ball || other.Body is not { Type: BodyType.Dynamic }) return;

        _ball = ball;
        ball.EndFall();
        ball.sortingGroup!.SortingOrder = ballSortingOrder;
        ball.SetNullParent();
        ball.Enabled = false;
        ball.Get<ActionGameObjectActivator>()?.Revert();
        GameObject.Layer = ball.GameObject.Layer = GameLayers.BallInside;
        supportCollYOffset = ball.supportCollider!.Offset.y;
        ball.supportCollider.Offset = ball.supportCollider.Offset with { y = 0 };
    }

    // A ball has two colliders, which come and go by themselves, and its foot has just been moved: so look, and count no events.
    protected override void WhenPhysicsStep()
    {
        if (_ball is not null && (_ball == null || !(IsInside(_ball.draggableCollider) || IsInside(_ball.supportCollider)))) PutToRest();
    }

    private bool IsInside(Collider2D? part) => part != null && Get<Collider2D>()!.Touches(part!);
}
