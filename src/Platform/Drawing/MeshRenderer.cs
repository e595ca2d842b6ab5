/*
 * Sets its material on the buffer, then leaves the drawing to the object's TextMesh; without one,
 * nothing is drawn.
 */
namespace Platform;

/// <summary>Draws the text mesh on its object.</summary>
public sealed class MeshRenderer : Renderer
{
    /// <summary>
    /// Without a text, an empty box at the object's own position.
    /// </summary>
    public override Bounds WorldBounds => Get<TextMesh>()?.WorldBounds ?? new Bounds(Transform.Position, Vector3.Zero);

    protected internal override void Draw(DrawBuffer buffer)
    {
        if (Get<TextMesh>() is not { } text) return;

        buffer.Use(null, Material);
        text.Draw(buffer);
    }
}
