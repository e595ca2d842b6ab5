using Framework.Core;

namespace Content.Common;

/// <summary>A surface that moves, as on a swing: what sits on it rides along and does not hold it back.</summary>
[SavedLast, Needs(typeof(PlacementCollider))]
public class Seat : Behaviour
{
    /// <summary>Tilted further, a side is no longer the upper one.</summary>
    private const float MostTilt = 55;

    private const float Headroom = 0.3f;

    private readonly List<Collider2D> _riders = [];
    private readonly List<Draggable> _aboard = [];

    /// <summary>For boxes, which have four sides: the one that is up is the one to sit on.</summary>
    public bool IsAlwaysOnTop;

    /// <summary>The board or box that moves. Who sits in a socket beside the surface is aboard too, with all she wears.</summary>
    private Transform Carrier => Transform.Parent ?? Transform;

    protected override void WhenCreated()
    {
        if (IsAlwaysOnTop) Get<PlacementCollider>()!.canHoldCollider += IsFreeFor;
    }

    protected override void WhenPhysicsStep()
    {
        if (IsAlwaysOnTop && MathF.Abs(MathF.IEEERemainder(Transform.EulerAngles.z, 360)) > MostTilt) ChangeSide();
        for (var i = _riders.Count - 1; i >= 0; i--)
        {
            if (_riders[i].IsAlive() && _riders[i].Transform.IsChildOf(Carrier)) continue;

            if (_riders[i].IsAlive()) PassThrough(_riders[i], false);
            _riders.RemoveAt(i);
        }

        // Whoever is still falling has to land first.
        _aboard.Clear();
        Carrier.GetAllBelow(_aboard);
        foreach (var thing in _aboard)
        {
            if (thing is not { IsFalling: false, supportCollider: { } foot } || _riders.Contains(foot)) continue;

            PassThrough(foot, true);
            _riders.Add(foot);
        }
    }

    /// <summary>Where another box is piled on it there is no room: a thing would stand inside that one.</summary>
    private bool IsFreeFor(Collider2D foot)
    {
        var above = new Vector2(foot.WorldBounds.center.x, Transform.Position.y + Headroom);
        var solids = new List<Collider2D>();
        Stage.Current.Physics.OverlapPoint(above, new QueryFilter(LayerMask.Of(Transform.Parent!.GameObject.Layer), IncludesTriggers: false), solids);
        return solids.TrueForAll(solid => Transform.IsChildOf(solid.Transform));
    }

    /// <summary>Everybody falls off, and the surface goes round the box to the side that is up now.</summary>
    private void ChangeSide()
    {
        for (var i = Transform.ChildCount - 1; i >= 0; i--)
        {
            if (Transform.GetChild(i).Get<Draggable>() is not { } rider) continue;

            rider.Transform.SetParent(null);
            rider.Transform.Rotation = Quaternion.Identity;
            rider.BeginFall();
        }

        var turn = Quaternion.AboutZ(-90 * MathF.Round(MathF.IEEERemainder(Transform.EulerAngles.z, 360) / 90));
        Transform.LocalPosition = turn * Transform.LocalPosition;
        Transform.LocalRotation = turn * Transform.LocalRotation;
    }

    /// <summary>A place to sit beside the surface has one of its own.</summary>
    private void PassThrough(Collider2D foot, bool on)
    {
        foreach (var surface in Carrier.GetAllBelow<PlacementCollider>())
        {
            foreach (var own in surface.GetAll<Collider2D>()) Stage.Current.Physics.Ignore(own, foot, on);
        }
    }
}
