/*
 * Reads and changes the place of a component or game object part by part, and folds the whole of
 * it into a flat matrix. GetPlace takes what matters in the plane out of the world matrix;
 * GetSeenPlace multiplies that by the drawn shifts which GetShiftWithin gathers up the chain of
 * parents. The setters for one axis or turn read the vector, replace one part and write it back,
 * so the other parts stay. The versions for game objects hand over to those for components through
 * the transform.
 */
using Matrix3x2 = System.Numerics.Matrix3x2;

namespace Framework.Utility;

/// <summary>One axis of a place, the turn about z, the size: read or changed alone, from a component or its object.</summary>
public static partial class ComponentExtensions
{
    /// <summary>Where it is in the world, how it is turned and how large, without its depth.</summary>
    public static Matrix3x2 GetPlace(this Component component)
    {
        // Held by reference, so the matrix is not copied just to read six numbers.
        ref readonly var world = ref component.Transform.World;
        // Points are row vectors here: rows one and two carry turn and size, row four the
        // position. An unturned thing of size 1 at (3, 4, 7) gives (1, 0, 0, 1, 3, 4); the 7 is
        // dropped.
        return new Matrix3x2(world.M11, world.M12, world.M21, world.M22, world.M41, world.M42);
    }

    /// <summary>The same of its picture, which may be on its way there, or sway with what it lies on.</summary>
    public static Matrix3x2 GetSeenPlace(this Component component) => component.GetPlace() * component.Transform.GetShiftWithin(null);

    /// <summary>How far beside its place it is drawn, but for what moves all that is around it.</summary>
    public static Matrix3x2 GetShiftWithin(this Transform part, Transform? around)
    {
        // Stays the identity when the part is itself the one around it, or when no transform on
        // the way has a shift.
        var shift = Matrix3x2.Identity;
        // The part's own shift comes first and each parent's is multiplied on the right, so the
        // innermost applies first. The shift of the one around is left out; given null, or a
        // transform that is not above the part, the walk goes up to the root.
        for (var at = part; at is not null && !ReferenceEquals(at, around); at = at.Parent) shift *= at.DrawnShift ?? Matrix3x2.Identity;
        return shift;
    }

    public static float GetXPosition(this Component component) => component.Transform.Position.x;

    public static float GetYPosition(this Component component) => component.Transform.Position.y;

    public static float GetZPosition(this Component component) => component.Transform.Position.z;

    /// <summary>
    /// Works in world space, whatever the parent's place: at (1, 2, 5), a value of 9 gives (9, 2,
    /// 5).
    /// </summary>
    public static void SetXPosition(this Component component, float value) =>
        component.Transform.Position = component.Transform.Position with { x = value };

    public static void SetYPosition(this Component component, float value) =>
        component.Transform.Position = component.Transform.Position with { y = value };

    public static void SetZPosition(this Component component, float value) =>
        component.Transform.Position = component.Transform.Position with { z = value };

    public static float GetRotation(this Component component) => component.Transform.EulerAngles.z;

    /// <summary>
    /// Replaces the z angle alone; the x and y angles are written back as they were read.
    /// </summary>
    public static void SetRotation(this Component component, float value) =>
        component.Transform.EulerAngles = component.Transform.EulerAngles with { z = value };

    public static void SetPositionAndRotation(this Component component, Vector3 position, float rotation)
    {
        // The whole vector is taken, so the depth changes too; to keep it, pass the present z.
        component.Transform.Position = position;
        component.SetRotation(rotation);
    }

    public static float GetLocalXPosition(this Component component) => component.Transform.LocalPosition.x;

    public static float GetLocalYPosition(this Component component) => component.Transform.LocalPosition.y;

    public static float GetLocalZPosition(this Component component) => component.Transform.LocalPosition.z;

    /// <summary>
    /// Counts from the parent: below an unturned parent of size 1 at x = 10, a value of 2 puts it
    /// at 12 in the world.
    /// </summary>
    public static void SetLocalXPosition(this Component component, float value) =>
        component.Transform.LocalPosition = component.Transform.LocalPosition with { x = value };

    public static void SetLocalYPosition(this Component component, float value) =>
        component.Transform.LocalPosition = component.Transform.LocalPosition with { y = value };

    public static void SetLocalZPosition(this Component component, float value) =>
        component.Transform.LocalPosition = component.Transform.LocalPosition with { z = value };

    public static float GetLocalRotation(this Component component) => component.Transform.LocalEulerAngles.z;

    public static void SetLocalRotation(this Component component, float value) =>
        component.Transform.LocalEulerAngles = component.Transform.LocalEulerAngles with { z = value };

    public static void SetLocalPositionAndRotation(this Component component, Vector3 position, float rotation)
    {
        // As in SetPositionAndRotation, the z given here replaces the depth, but the one within
        // the parent.
        component.Transform.LocalPosition = position;
        component.SetLocalRotation(rotation);
    }

    /// <summary>
    /// The z follows the factor in this overload: 2 gives (2, 2, 2), where the vector (2, 2) gives
    /// (2, 2, 1).
    /// </summary>
    public static void SetLocalScale(this Component component, float uniformScale) =>
        component.Transform.LocalScale = new Vector3(uniformScale, uniformScale, uniformScale);

    /// <summary>
    /// The Vector3 overload ends here by its cast to Vector2; without that cast it would call
    /// itself without end.
    /// </summary>
    public static void SetLocalScale(this Component component, Vector2 scale) =>
        component.Transform.LocalScale = new Vector3(scale.x, scale.y, 1);

    /// <summary>Things stay flat: the z of the scale is always 1, whatever is given.</summary>
    public static void SetLocalScale(this Component component, Vector3 scale) => component.SetLocalScale((Vector2)scale);
}

public static partial class GameObjectExtensions
{
    /// <summary>
    /// A transform is taken as a component here, so a change to the component version reaches game
    /// objects as well.
    /// </summary>
    public static float GetXPosition(this GameObject gameObject) => gameObject.Transform.GetXPosition();

    public static float GetYPosition(this GameObject gameObject) => gameObject.Transform.GetYPosition();

    public static float GetZPosition(this GameObject gameObject) => gameObject.Transform.GetZPosition();

    public static void SetXPosition(this GameObject gameObject, float value) => gameObject.Transform.SetXPosition(value);

    public static void SetYPosition(this GameObject gameObject, float value) => gameObject.Transform.SetYPosition(value);

    public static void SetZPosition(this GameObject gameObject, float value) => gameObject.Transform.SetZPosition(value);

    public static float GetRotation(this GameObject gameObject) => gameObject.Transform.GetRotation();

    public static void SetRotation(this GameObject gameObject, float value) => gameObject.Transform.SetRotation(value);
}
