using Framework.Core;

namespace Content.Common;

/// <summary>Fills the sign of a door like a glass while something is held there. When it is full, off they go.</summary>
[SavedLast]
public class FillingArrow : Behaviour
{
    /// <summary>Times per second.</summary>
    private const float EmptyingSpeed = 5;

    /// <summary>Tiled and standing on its lower edge, so that less height cuts it off instead of squeezing it.</summary>
    public SpriteRenderer? Filling;

    private RoomNavigator? _way;

    /// <summary>From 0 to 1.</summary>
    public float Level { get; private set; }

    protected override void WhenStarted() => _way = Get<RoomNavigator>();

    protected override void WhenFrame()
    {
        if (_way.OrNull() is not { } way || Filling.OrNull() is not { Sprite: { } picture } filling) return;

        // It stays full until the room is gone.
        if (way.RoomManager?.NextRoom is not null) return;

        Level = MathF.Max(way.HeldShare, Level - EmptyingSpeed * Time.Delta);
        filling.Enabled = Level > 0;
        filling.Size = picture.Size with { y = picture.Size.y * Level };
    }
}
