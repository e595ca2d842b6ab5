using Framework.Core;
using Framework.Utility;

namespace Content.Common;

/// <summary>
/// Lays out a surface: an area on which things stay where they are put, and along its front an edge on which falling ones
/// land. It stands at the middle of the far side. Once the board has been seen it is done, and its parts are saved.
/// </summary>
[SavedLast, RunOrder(-3)]
[Needs(typeof(BoxCollider2D)), Needs(typeof(EdgeCollider2D)), Needs(typeof(SurfaceEffector2D)), Needs(typeof(PlacementCollider))]
public class Ledge : Component
{
    /// <summary>A foot must find something to stand on, however thin the board.</summary>
    private const float LeastDepth = 0.02f;

    /// <summary>On a narrower one a skateboard stays where it is put.</summary>
    private const float ShortestRun = 2.5f;

    /// <summary>Width, and how far it reaches towards the player.</summary>
    public Vector2 Size = new(1, 0);

    /// <summary>Things let go so far below the front edge were meant to stand on it. On a bed that is the whole blanket.</summary>
    public float Lip = 0.24f;

    /// <summary>Makes it a belt that carries things to the right, or below 0 to the left.</summary>
    public float Speed;

    /// <summary>Where things will stay, for those who ask before it is laid out.</summary>
    public Bounds Area
    {
        get
        {
            var size = Vector2.Scale(Size, Transform.WorldScale);
            var depth = MathF.Max(size.y, LeastDepth) + Lip;
            return new Bounds(Transform.Position - new Vector3(0, depth / 2), new Vector3(MathF.Abs(size.x), depth));
        }
    }

    protected override void WhenCreated()
    {
        if (GameObject.Layer == GameLayers.Default) GameObject.Layer = Area.Size.x < ShortestRun ? GameLayers.NoRolling : GameLayers.Floor;

        // On furniture that is drawn smaller, things keep their size.
        var scale = Transform.WorldScale;
        Transform.LocalScale = new Vector3(Transform.LocalScale.x / scale.x, Transform.LocalScale.y / scale.y, 1);
        Size = Vector2.Scale(Size, scale);

        var depth = MathF.Max(Size.y, LeastDepth);
        var area = Get<BoxCollider2D>()!;
        (area.IsTrigger, area.Size, area.Offset) = (true, new Vector2(Size.x, depth + Lip), new Vector2(0, -(depth + Lip) / 2));
        Get<EdgeCollider2D>()!.Points = [new Vector2(-Size.x / 2, -depth), new Vector2(Size.x / 2, -depth)];

        // Things come to a dead stop on all but a belt.
        Get<SurfaceEffector2D>()!.Speed = Speed;
        if (Speed != 0) Get<EdgeCollider2D>()!.UsedByEffector = true;

        Destroy(this);
    }
}
