using Content.Common;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;
using Framework.Utility;

namespace Game.Tests.Content;

/// <summary>What the eye sees and what a finger gets, at places a tenth of a unit apart.</summary>
internal sealed class TouchMap
{
    private const float Step = 0.1f;

    /// <summary>Fewer differing places than this are the rim of something thin.</summary>
    private const int Rim = 4;

    /// <summary>So far off a thing a broad finger may still mean it.</summary>
    private const float Slip = 0.7f;

    /// <summary>Between the places on walls and floors that are looked at.</summary>
    private const int BareStep = 5;

    /// <summary>The light below a lamp is fainter.</summary>
    private const float Solid = 0.5f;

    private const float HalfView = 3.84f;
    private const float Faint = 0.16f;

    /// <summary>Through glass and light things are seen.</summary>
    private const float Opaque = 0.8f;

    /// <summary>Where it is meant that something else answers, or nothing.</summary>
    private static readonly string[] s_meant =
    [
        "blackboard", "Brick wall", // they are drawn on, but not up to their edges
        "glasses", // a finger on the clear lenses takes them
        "Dummy's knock", // it lies behind the dummy and is no part of it
    ];

    private static readonly Vector2[] s_rim = [new(Step, 0), new(-Step, 0), new(0, Step), new(0, -Step)];
    private static readonly Vector2[] s_slip =
    [
        .. from x in Enumerable.Range(-7, 15) from y in Enumerable.Range(-7, 15) let way = new Vector2(x, y) * Step where way.Length <= Slip + Step / 2 orderby way.Length select way,
    ];

    private static readonly Vector2[] s_left = [.. Enumerable.Range(0, 30).Select(static i => new Vector2(-i * Step, 0))];
    private static readonly Vector2[] s_right = [.. s_left.Select(static way => -way)];

    private readonly Rect _area;
    private readonly int _width;
    private readonly int _height;
    private readonly SpriteRenderer?[] _front;
    private readonly bool[] _isBehindGlass;
    private readonly Dictionary<SpriteRenderer, Component?> _owners = [];

    public TouchMap(Rect area)
    {
        _area = area;
        (_width, _height) = ((int)(area.width / Step), (int)(area.height / Step));
        _front = new SpriteRenderer?[_width * _height];
        _isBehindGlass = new bool[_width * _height];

        // Worn clothes are drawn on the body; those of a dummy can be pulled off there.
        foreach (var garment in Stage.Current.Scenes.GetAll<Outfit>())
        {
            if (garment is not { character: CharacterMannequin, Owner.draggableCollider.Enabled: true }) continue;
            foreach (var layer in garment.GetClonedRenderers(needTorso: true, needArms: true, needLegs: true, needInactives: false)) _owners[layer] = garment.Owner;
        }

        Look();
    }

    public static TouchMap OfRoom()
    {
        var room = ManagerRunner.FindManager<RoomManager>()!.CurrentRoom!;
        var top = Math.Max(room.UpperLimit, Stage.Current.Scenes.Get<RoomVerticalSlider>()?.goToY + HalfView ?? 0);
        return new TouchMap(new Rect(room.LeftLimit, 0, room.RightLimit - room.LeftLimit, top));
    }

    /// <summary>A line for each two things of which one shows and the other answers.</summary>
    public IEnumerable<string> Describe() =>
        from difference in FindDifferences()
        where !s_meant.Contains(difference.Seen.Name) && !s_meant.Contains(difference.Touched?.Name)
        group difference.Place by $"{difference.Seen} shows, {difference.Touched?.ToString() ?? "nothing"} answers" into places
        where places.Count() >= Rim
        select $"{places.Key} in {places.Count()} places, as at {places.First()}";

    /// <summary>A line for each thing that answers where nothing shows that can be touched: in its light, or on the bare wall too far beside it.</summary>
    public IEnumerable<string> DescribeStrays()
    {
        var input = ManagerRunner.FindManager<InputManager>()!;
        return
            from place in Enumerable.Range(0, _width * _height)
            let x = place % _width
            let y = place / _width
            where x % BareStep == 0 && y % BareStep == 0 && OwnerAt(x, y) is null && !_isBehindGlass[place]
            let touched = input.GetObjectAtPosition(PlaceOf(x, y)) as Component
            where touched is not null && !s_meant.Contains(touched.Name) && !IsWithinSlip(touched, PlaceOf(x, y))
            group PlaceOf(x, y) by touched into places
            where places.Count() > 1
            select $"{places.Key} answers beside itself in {places.Count()} places, as at {places.First()}";
    }

    /// <summary>
    /// Whether it, or the door or furniture that it is a part of, shows there, near by, or on both sides as the posts of a swing do.
    /// A place for things to be put in is as large as they need.
    /// </summary>
    private static bool IsWithinSlip(Component thing, Vector2 place)
    {
        if (thing.Get<Zone>() is not null) return true;

        var pictures = thing.GetAllBelow<SpriteRenderer>(includeInactive: true);
        if (((IBlocker)thing).GetSortingGroup().OrNull() is { } group) pictures.AddRange(group.GetAllBelow<SpriteRenderer>());
        if (thing is not Draggable && thing.Transform.Parent is { } whole) pictures.AddRange(whole.GetAllBelow<SpriteRenderer>());
        return Shows(s_slip) || (Shows(s_left) && Shows(s_right));

        bool Shows(Vector2[] ways) => pictures.Exists(picture => Array.Exists(ways, way => picture.OpacityAt(place + way) > Solid));
    }

    /// <summary>
    /// Where something that can be touched shows on more than a rim, and the finger gets something else. Things that stay in their
    /// place are large and looked at less closely.
    /// </summary>
    private IEnumerable<(Component Seen, Component? Touched, Vector2 Place)> FindDifferences()
    {
        var input = ManagerRunner.FindManager<InputManager>()!;
        for (var y = 1; y < _height - 2; y++)
        {
            for (var x = 1; x < _width - 1; x++)
            {
                if (OwnerAt(x, y) is not Draggable && (x % 3 != 0 || y % 3 != 0)) continue;
                if (_isBehindGlass[y * _width + x] || OwnerAt(x, y) is not { } seen || !IsBroad(x, y, seen)) continue;

                var place = PlaceOf(x, y);
                var touched = (Component?)input.GetObjectAtPosition(place);
                if (!ReferenceEquals(touched?.GameObject, seen.GameObject) && !IsNearMiss(touched, seen, x, y)) yield return (seen, touched, place);
            }
        }
    }

    /// <summary>Children's fingers are broad, and designers have given buttons, lamps and windows their areas by hand.</summary>
    private bool IsNearMiss(Component? touched, Component seen, int x, int y)
    {
        if (touched is null) return false;
        if (touched is Draggable && touched.Transform.IsChildOf(seen.Transform) && (ReferenceEquals(OwnerAt(x, y + 1), touched) || ReferenceEquals(OwnerAt(x, y + 2), touched))) return true;

        var (place, front) = (PlaceOf(x, y), _front[y * _width + x]!);
        var pictures = touched.GetAllBelow<SpriteRenderer>();
        return touched is Draggable || (seen is Draggable && !touched.Transform.IsChildOf(seen.Transform))
            ? pictures.Exists(picture => picture.IsDrawnOver(front) && Array.Exists(s_rim, point => picture.OpacityAt(place + point) > Faint))
            : !pictures.Exists(picture => picture.OpacityAt(place) > Faint) && IsWithinSlip(touched, place);
    }

    private Vector2 PlaceOf(int x, int y) => new(_area.x + (x + 0.5f) * Step, _area.y + (y + 0.5f) * Step);

    private bool IsBroad(int x, int y, Component seen) =>
        ReferenceEquals(OwnerAt(x - 1, y), seen) && ReferenceEquals(OwnerAt(x + 1, y), seen) && ReferenceEquals(OwnerAt(x, y - 1), seen) && ReferenceEquals(OwnerAt(x, y + 1), seen);

    private Component? OwnerAt(int x, int y) => _front[y * _width + x] is { } picture ? OwnerOf(picture) : null;

    private Component? OwnerOf(SpriteRenderer picture)
    {
        if (!_owners.TryGetValue(picture, out var owner)) _owners[picture] = owner = picture.GetAbove<IInput>() as Component;
        return owner;
    }

    private void Look()
    {
        var shown = StageRenderer.ListAll();
        for (var i = shown.Count - 1; i >= 0; i--)
        {
            if (shown[i] is SpriteRenderer { Color.a: > Faint } picture) Look(picture);
        }
    }

    private void Look(SpriteRenderer picture)
    {
        var bounds = picture.WorldBounds;
        var (left, right) = (Math.Max(0, (int)((bounds.Min.x - _area.x) / Step)), Math.Min(_width - 1, (int)((bounds.Max.x - _area.x) / Step)));
        var (bottom, top) = (Math.Max(0, (int)((bounds.Min.y - _area.y) / Step)), Math.Min(_height - 1, (int)((bounds.Max.y - _area.y) / Step)));
        for (var y = bottom; y <= top; y++)
        {
            for (var x = left; x <= right; x++)
            {
                var at = y * _width + x;
                if (_front[at] is not null) continue;

                var opacity = picture.OpacityAt(PlaceOf(x, y));
                if (opacity > Opaque) _front[at] = picture;
                else if (opacity > Faint && OwnerOf(picture) is not null) _isBehindGlass[at] = true;
            }
        }
    }
}
