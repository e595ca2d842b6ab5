using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;
using Matrix3x2 = System.Numerics.Matrix3x2;

namespace Content.Common;

/// <summary>
/// What lies, stands or sits in or on a part that hops, sways or gives way. It is drawn along with that part and stays where it is,
/// so that it can be taken, left or saved at any moment.
/// </summary>
internal sealed class Company
{
    /// <summary>What stands on an edge stands a little above or before the picture.</summary>
    private const float Spare = 0.15f;

    private const float Tolerance = 1e-4f;

    private readonly List<Transform> _members = [];
    private Matrix3x2? _shift;

    /// <summary>All that belongs to the same thing, but for its shadow, its steam and what opens beside it.</summary>
    public void GatherAllBeside(Transform part)
    {
        Leave();
        foreach (var other in part.Parent?.Children ?? [])
        {
            if (ReferenceEquals(other, part) || other.GameObject.Layer == GameLayers.IgnoreBounds || other.Get<SortingGroup>() is { StandsAlone: true }) continue;
            if (IsPlace(other) || other.GetBelow<SpriteRenderer>(includeInactive: true) is not null) _members.Add(other);
        }
    }

    /// <summary>If the part carries anything, all whose feet are in or on it.</summary>
    public void GatherFrom(Transform part)
    {
        Leave();
        if (part.Parent is not { } whole || IsPlace(whole) || GameObjectCapture.CalculateSpritesView(part.GameObject) is not { width: > 0 } seen) return;

        var reach = new Rect(seen.x - Spare, seen.y - Spare, seen.width + 2 * Spare, seen.height + 2 * Spare);
        foreach (var other in whole.Children)
        {
            if (!ReferenceEquals(other, part) && FootOf(other) is { } foot && reach.Contains(foot)) _members.Add(other);
        }

        if (!_members.Exists(IsPlace)) _members.Clear();
    }

    /// <summary>To be called whenever the part has moved.</summary>
    /// <param name="part">Whose company it is.</param>
    /// <param name="place">Where the part rests within its parent.</param>
    /// <param name="turn">How it rests there, in degrees.</param>
    /// <param name="size">How large.</param>
    public void Follow(Transform part, Vector3 place, float turn, Vector3 size)
    {
        if (_members.Count > 0) Shift(ShiftFrom(part, place, turn, size));
    }

    /// <summary>They are drawn where they are.</summary>
    public void Leave()
    {
        Shift(null);
        _members.Clear();
    }

    /// <summary>A lid that swings, or somebody who pops up, goes a way of its own meanwhile.</summary>
    private void Shift(in Matrix3x2? shift)
    {
        foreach (var member in _members)
        {
            if (member.DrawnShift == _shift) member.DrawnShift = shift;
        }

        _shift = shift;
    }

    /// <summary>In the world: what leads from the part at rest to the part as it is now; null for nothing.</summary>
    private static Matrix3x2? ShiftFrom(Transform part, Vector3 place, float turn, Vector3 size)
    {
        var rest = Matrix(place, turn, size);
        var now = Matrix(part.LocalPosition, part.LocalEulerAngles.z, part.LocalScale);
        if (!Matrix3x2.Invert(rest, out var fromRest)) return null;

        var way = fromRest * now;
        if (IsNearly(way, Matrix3x2.Identity)) return null;
        if (part.Parent is not { } whole) return way;

        var toWorld = whole.GetPlace();
        return Matrix3x2.Invert(toWorld, out var fromWorld) ? fromWorld * way * toWorld : null;
    }

    private static Matrix3x2 Matrix(Vector3 place, float turn, Vector3 size) =>
        Matrix3x2.CreateScale(size.x, size.y) * Matrix3x2.CreateRotation(float.DegreesToRadians(turn)) * Matrix3x2.CreateTranslation(place.x, place.y);

    private static bool IsNearly(in Matrix3x2 a, in Matrix3x2 b)
    {
        var difference = a - b;
        return MathF.Abs(difference.M11) + MathF.Abs(difference.M12) + MathF.Abs(difference.M21) + MathF.Abs(difference.M22)
            + MathF.Abs(difference.M31) + MathF.Abs(difference.M32) < Tolerance;
    }

    private static Vector2? FootOf(Transform thing)
    {
        if (IsPlace(thing)) return thing.Position;

        return GameObjectCapture.CalculateSpritesView(thing.GameObject) is { width: > 0 } seen ? new Vector2(seen.Center.x, seen.y) : null;
    }

    private static bool IsPlace(Transform thing) => thing.Get<PlacementCollider>() is not null || thing.Get<Socket>() is not null;
}
