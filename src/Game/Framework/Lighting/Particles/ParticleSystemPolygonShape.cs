using Framework.Extensions;

/// <summary>Has the particles below it come out of an outline that was drawn as a collider: blossoms from a whole crown.</summary>
[SavedModule("Extensions")]
public class ParticleSystemPolygonShape : Behaviour
{
    public PolygonCollider2D? polygonCollider;

    /// <summary>For a collider that is there only for its outline.</summary>
    public bool destroyCollider = true;

    /// <summary>Outlives the collider, and the system that an entity builds anew on each visit.</summary>
    [SavedLast]
    private Vector2[] outline = [];

    public Mesh PolygonToMesh(PolygonCollider2D collider) => OutlineMesh.Of(collider.Points);

    protected override void WhenStarted()
    {
        GetBelow<ParticleSystemEntity>()?.onCreated += (_, system, _) => Shape(system);
        if (polygonCollider != null) outline = polygonCollider.Points;
        if (GetBelow<ParticleSystem>() is { } present) Shape(present);
    }

    private void Shape(ParticleSystem system)
    {
        if (outline is not { Length: > 0 }) return;

        system.Shape = ParticleShape.Mesh;
        system.ShapeMesh = OutlineMesh.Of(outline);
        if (destroyCollider) Destroy(polygonCollider);
    }
}
