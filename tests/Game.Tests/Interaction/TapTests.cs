using Framework.Core;

namespace Game.Tests.Interaction;

/// <summary>What counts as a tap where no world file says more.</summary>
public sealed class TapTests : IDisposable
{
    private readonly Playground _room = new();

    public void Dispose() => _room.Dispose();

    [Theory]
    [InlineData(4, "down, up, tap")]
    [InlineData(6, "down, up")]
    [InlineData(6, "down, up", 0.012f)]
    public void A_touch_is_a_tap_when_it_is_short_however_far_the_finger_goes(int frames, string heard, float restRadius = 0)
    {
        _room.Input.restRadius = restRadius;
        var bell = _room.Zone("bell", 0, 3).GameObject.Add<Clickable>();
        bell.clickableCollider = bell.Get<Collider2D>();
        bell.sortingGroup = bell.Get<SortingGroup>();
        bell.onPointerDown += _ => _room.Heard.Add("down");
        bell.onPointerUp += _ => _room.Heard.Add("up");
        bell.onPointerTap += _ => _room.Heard.Add("tap");

        _room.Down(0, 3);
        for (var i = 1; i < frames; i++) _room.Move(i, 3);
        _room.Up(frames, 3);
        Assert.Equal(heard, _room.Hear());
    }
}
