namespace Content.Common;

/// <summary>Where things come to rest: the floor, a shelf, the top of a table.</summary>
[SavedLast]
public class Ledge : Component
{
    private readonly List<Toy> _toys = [];

    /// <summary>Width, and how far it reaches towards the player; the object stands at the middle of the far edge.</summary>
    public Vector2 Size = new(1, 0);

    /// <summary>Things on a closed one, in a cupboard say, cannot be seen, and no others get in.</summary>
    public bool IsOpen { get; private set; } = true;

    /// <summary>Drawn right in front of the furniture it belongs to; the floor leaves the order to each thing's place.</summary>
    public int? Order => GetAbove<SortingGroup>() is { } furniture ? furniture.SortingOrder + 1 : null;

    /// <summary>The place where something let go at a point comes to rest: the highest there is below it.</summary>
    public static Ledge? Below(Scene scene, Vector2 feet, bool alsoClosed, out float height)
    {
        Ledge? best = null;
        height = float.MinValue;
        foreach (var ledge in scene.GetAll<Ledge>())
        {
            if ((!ledge.IsOpen && !alsoClosed) || ledge.HeightFor(feet) is not { } there || there <= height) continue;

            best = ledge;
            height = there;
        }

        return best;
    }

    public void Put(Toy toy)
    {
        _toys.Add(toy);
        if (!IsOpen) toy.GameObject.SetActive(false);
    }

    public void Take(Toy toy) => _toys.Remove(toy);

    public void SetOpen(bool open)
    {
        IsOpen = open;
        _toys.RemoveAll(static toy => toy.IsGone());
        foreach (var toy in _toys) toy.GameObject.SetActive(open);
    }

    private float? HeightFor(Vector2 feet)
    {
        var far = Transform.Position;
        if (MathF.Abs(feet.x - far.x) > Size.x / 2 || feet.y < far.y - Size.y) return null;

        return MathF.Min(feet.y, far.y);
    }
}
