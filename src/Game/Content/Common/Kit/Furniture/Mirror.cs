using Framework.Core;
using Framework.Extensions;

namespace Content.Common;

/// <summary>A looking glass: it shows the nearest person, the other way round, with all around.</summary>
[SavedLast]
public class Mirror : Renderer
{
    private const int PixelsPerUnit = 100;
    private const float SecondsPerSearch = 0.2f;
    private const float Speed = 7;

    /// <summary>Of the glass.</summary>
    public Vector2 Size = new(1.6f, 3);

    /// <summary>How much of the room it shows, in sizes of the glass.</summary>
    public float View = 1.2f;

    /// <summary>Further away nobody is seen.</summary>
    public float Reach = 4;

    private RenderTexture? _picture;
    private Transform? _eye;
    private Transform? _subject;
    private float _untilSearch;

    public override Bounds WorldBounds => new(Transform.Position, new Vector3(Size.x, Size.y));

    protected override void Draw(DrawBuffer buffer)
    {
        if (_subject == null || _picture.OrNull() is not { } picture) return;

        var (middle, across, up) = (Transform.Position, new Vector3(Size.x / 2, 0), new Vector3(0, Size.y / 2));
        buffer.Use(picture);
        buffer.AddQuad(middle + across - up, middle + across + up, middle - across + up, middle - across - up, Color.White);
    }

    protected override void WhenStarted()
    {
        _picture = new RenderTexture((int)(Size.x * PixelsPerUnit), (int)(Size.y * PixelsPerUnit));
        var camera = new GameObject("Eye", Transform) { HideFlags = DoNotSave }.Add<Camera>();
        (camera.Target, camera.OrthographicSize, camera.Background) = (_picture, Size.y * View / 2, Camera.Main!.Background);
        // It sees no menus, not its own frame, nor itself endlessly.
        (camera.Unseen, camera.LastLayer) = (Transform.Parent ?? Transform, SortingLayerExtensions.Draggable);
        _eye = camera.Transform;
        _eye.Position = Transform.Position with { z = Camera.Main.Transform.Position.z };
    }

    protected override void WhenDestroyed() => _picture.OrNull()?.Dispose();

    protected override void WhenLateFrame()
    {
        if (_eye.OrNull() is not { } eye) return;

        if ((_untilSearch -= Time.Delta) <= 0)
        {
            _untilSearch = SecondsPerSearch;
            _subject = FindNearest();
            eye.GameObject.SetActive(_subject is not null);
        }

        // Feet are at the lower edge, and a hat has room above.
        var to = _subject.OrNull() is { } subject ? subject.Position + new Vector3(0, Size.y * View * 0.47f) : Transform.Position;
        eye.Position = Vector3.Lerp(eye.Position, to with { z = eye.Position.z }, MathF.Min(Time.Delta * Speed, 1));
    }

    private Transform? FindNearest()
    {
        using var people = PooledList<CharacterController>.Rent();
        GameObject.Scene.GetAll(people.Items);
        Transform? nearest = null;
        var least = Reach;
        foreach (var person in people.Items)
        {
            var way = MathF.Abs(person.Transform.Position.x - Transform.Position.x);
            if (way < least) (nearest, least) = (person.Transform, way);
        }

        return nearest;
    }
}
