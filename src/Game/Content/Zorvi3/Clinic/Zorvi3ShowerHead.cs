using Content.Common;
using Framework.Core;

namespace Framework.Custom;

/// <summary>
/// Draws a hose through a chain of bodies, and pulls the last of them towards the shower head. If it is <see cref="Furniture"/>, the
/// whole is in front of other furniture and people while it is off its holder.
/// </summary>
[SavedLast]
public sealed class Zorvi3ShowerHead : Behaviour
{
    private const float OffHolder = 0.05f;

    /// <summary>From the wall on; the last one has a target joint.</summary>
    public List<Transform?> jointPoints = [];

    public LineRenderer? line;
    public Transform? endPoint;

    private bool setup;
    private Vector2 _holder;
    private SortingGroup? _group;
    private TargetJoint2D? target;

    /// <summary>False when there is nothing to draw.</summary>
    public bool MoveLine()
    {
        if (!setup || line == null || endPoint == null) return false;

        target.OrNull()?.Target = endPoint.Position;
        for (var i = 0; i < jointPoints.Count - 1; i++)
        {
            if (jointPoints[i].OrNull() is { } joint) line.SetPoint(i, joint.Position);
        }

        line.SetPoint(jointPoints.Count - 1, endPoint.Position);
        if (((Vector2)endPoint.Position - _holder).Length > OffHolder) _group?.SetDraggableSortingLayer();
        else _group?.SetInteractiveSortingLayer();
        return true;
    }

    protected override void WhenStarted()
    {
        if (jointPoints.Count == 0) return;

        target = jointPoints[^1].OrNull()?.Get<TargetJoint2D>();
        line.OrNull()?.PointCount = jointPoints.Count;
        _holder = endPoint.OrNull()?.Position ?? default;
        _group = Get<Furniture>()?.Get<SortingGroup>();
        setup = true;
    }

    protected override void WhenLateFrame() => MoveLine();
}
