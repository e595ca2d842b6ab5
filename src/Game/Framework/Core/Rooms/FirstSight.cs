namespace Framework.Core;

/// <summary>
/// Chooses what a narrow window shows first of a room. Rooms are furnished for a wider view, in which somebody to meet and
/// something to play with seldom stand right at the door.
/// </summary>
internal sealed class FirstSight
{
    private const float Step = 0.1f;

    /// <summary>Each unit farther from the door takes so much off what a view is worth.</summary>
    private const float WorthOfUnit = 0.2f;

    // What a view is worth for what is whole in it. Whoever has come along goes before all others, and somebody to meet before
    // any number of things. A door or one thing more is worth going as far as a narrow view may; furniture half of that.
    private const float WorthOfCompanion = 100;
    private const float WorthOfPeople = 4;
    private const float WorthOfDoor = 1;
    private const float WorthOfThing = 1;
    private const float WorthOfFurniture = 0.4f;
    private const float MostForThings = 3;

    private readonly List<Sight> _sights = [];

    private enum Kind
    {
        Furniture,
        Thing,
        Door,
        Person,
        Companion,
    }

    /// <summary>Takes notice of all that can be touched in a scene, up to a height.</summary>
    public void Add(Scene scene, float height)
    {
        foreach (var blocker in scene.GetAll<IBlocker>())
        {
            if (blocker is not (IInput and Component thing) || blocker.GetCollider().OrNull()?.WorldBounds is not { } area || area.center.y > height) continue;

            var kind = KindOf(thing);
            if (kind is Kind.Furniture or Kind.Thing && thing.Transform.Parent.OrNull()?.GetAbove<IInput>() is not null) continue;

            // Heads and hands reach beyond the area that hears touches.
            var rim = kind switch { Kind.Door => 0, Kind.Furniture or Kind.Thing => 0.2f, _ => 0.6f };
            _sights.Add(new Sight(kind, area.Min.x - rim, area.Max.x + rim));
        }
    }

    /// <summary>The middle of the best view between two places; of equal ones, the nearest to where it would start.</summary>
    public float Choose(float start, float first, float last, float width)
    {
        var (best, most) = (start, Judge(start, width));
        for (var place = first; place <= last; place += Step)
        {
            var worth = Judge(place, width) - MathF.Abs(place - start) * WorthOfUnit;
            if (worth > most) (best, most) = (place, worth);
        }

        return best;
    }

    private static Kind KindOf(Component thing)
    {
        // It has just been laid beside the door, and loses its mark at the end of the frame.
        if (thing.Get<GoToSpawnPoint>() is not null) return Kind.Companion;
        if (thing.Get<Shareable>()?.shareableTag is CharacterTag) return Kind.Person;
        if (thing.Get<RoomNavigator>() is not null) return Kind.Door;
        return thing is Draggable ? Kind.Thing : Kind.Furniture;
    }

    private float Judge(float place, float width)
    {
        var (companions, people, door, things) = (0f, 0f, 0f, 0f);
        foreach (var sight in _sights)
        {
            if (sight.Left < place - width / 2 || sight.Right > place + width / 2) continue;

            if (sight.Kind == Kind.Companion) companions += WorthOfCompanion;
            else if (sight.Kind == Kind.Person) people = WorthOfPeople;
            else if (sight.Kind == Kind.Door) door = WorthOfDoor;
            else things += sight.Kind == Kind.Thing ? WorthOfThing : WorthOfFurniture;
        }

        return companions + people + door + MathF.Min(things, MostForThings);
    }

    private readonly record struct Sight(Kind Kind, float Left, float Right);
}
