using Matrix4x4 = System.Numerics.Matrix4x4;

namespace Platform;

/// <summary>Points of pictures and screen controls, which are flat in their own space.</summary>
internal static class FlatPoints
{
    /// <summary>The world point of a flat one.</summary>
    public static Vector3 At(this in Matrix4x4 world, float x, float y) => new(
        x * world.M11 + y * world.M21 + world.M41,
        x * world.M12 + y * world.M22 + world.M42,
        x * world.M13 + y * world.M23 + world.M43);
}
