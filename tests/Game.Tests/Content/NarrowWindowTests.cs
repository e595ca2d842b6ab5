/*
 * Checks what a narrow window shows of rooms built for a wide one: where the view begins, who and
 * what is in it, and when it moves or rests. The tests resize the screen, mostly to 720 by 1280,
 * enter a room by a door, a direct jump or the menu, and compare View with the room's limits or
 * with the bounds of things. Resizing comes before the entry or camera move being tested, because
 * the width of the view decides where the camera may stand. IsWhole is the shared measure for a
 * thing that is not cut off at the sides.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>Rooms are furnished for a wide window. A narrow one begins at what is best in that view, and not at a door in a bare wall.</summary>
public sealed class NarrowWindowTests() : RoomPlay("kitchen")
{
    /// <summary>
    /// Read from the camera at each use, so a test that compares before and after has to store the
    /// earlier value.
    /// </summary>
    private static Rect View => Camera.Main!.WorldRect;

    [Theory]
    [InlineData(1920, 1080, 0)]
    [InlineData(1366, 768, 0)]
    [InlineData(1024, 768, 3.42f)]
    [InlineData(768, 1024, 7.9f)]
    [InlineData(720, 1280, 9.34f)]
    public void It_stays_within_what_a_wide_window_shows(int width, int height, float reach)
    {
        Game.Stage.Screen.Resize(width, height);
        foreach (var room in (string[])["cafe", "closet", "bedroom", "tower"])
        {
            Game.GoTo(room);
            var (left, right, half) = (Rooms.CurrentRoom!.LeftLimit, Rooms.CurrentRoom.RightLimit, View.width / 2);
            // The room's fraction is turned into a position and kept half a view away from both
            // walls. With limits -10 and 10, fraction 0 and half a view of 3, -10 becomes -7. A
            // reach of 0 then demands this very place, a larger one lets the view shift by that
            // much.
            var start = Math.Clamp(left + (right - left) * Rooms.CurrentRoom.CameraPositionInRoom, left + half, right - half);
            Assert.InRange(View.Center.x, start - reach - 0.01f, start + reach + 0.01f);
        }
    }

    [Theory]
    [InlineData("roomfolk", "menu", "street")]
    [InlineData("merfolk", "sea-title", "reef")]
    public void Behind_each_door_is_somebody_or_something_to_play_with(string game, string title, string first)
    {
        Start(first, game: game);
        Game.Stage.Screen.Resize(720, 1280);
        // Works as a list of entries still to visit: the loop reads Count afresh, so ways found in
        // a room are visited later. A pair of room and start already known is not added again,
        // which ends the loop. Nothing is removed, so the index keeps pointing at the next
        // unvisited entry.
        var ways = new HashSet<(string Room, float Start)> { (first, -1) };
        for (var i = 0; i < ways.Count; i++)
        {
            var (room, start) = ways.ElementAt(i);
            // Passing through the title makes the next step a real entry, even if the way leads
            // into the room just visited.
            Game.GoTo(title);
            Rooms.GoToRoom(room, start);
            Game.Run(2);
            Assert.Equal(room, Rooms.CurrentRoom!.Name);
            Assert.True(Rooms.CurrentRoom.SaveScene!.GetAll<Draggable>().Exists(IsWhole), $"{room} begins at a bare wall when it is entered at {start}");
            ways.UnionWith(Game.Stage.Scenes.GetAll<RoomNavigator>()
                .Where(static way => way.goToRoom.OrNull() is { disableSlide: false })
                .Select(static way => (way.goToRoom!.Name, way.startLocation)));
        }
    }

    [Fact]
    public void Whoever_comes_along_is_in_sight()
    {
        Game.Stage.Screen.Resize(720, 1280);

        // In the living room, others wait farther from the door than one view reaches. The street has been visited when she comes back.
        foreach (var to in (string[])["street", "living", "street", "bedroom", "street", "bedroom"])
        {
            // The doors form a chain from the kitchen, so the order of the names matters: each
            // room must have a door to the next.
            TakeThrough("ada", $"door-to-{to}");
            Assert.Equal(to, Rooms.CurrentRoom!.Name);
            Assert.True(IsWhole(Game.Find<Draggable>("ada")), to);
        }
    }

    /// <summary>Between houses and trees.</summary>
    [Theory]
    [InlineData("street")]
    [InlineData("garden")]
    [InlineData("park")]
    public void The_sun_can_be_found_and_touched(string room)
    {
        Game.Stage.Screen.Resize(720, 1280);
        Game.GoTo(room);
        var sun = Game.Find<Clickable>("Sun and moon/Zenith/Sun/sun");
        // The condition itself moves the camera, one unit at a time from the left limit, until the
        // sun is in view and is the first thing a finger would meet there. Limits of -12 and 12
        // give the places -12 to 11.
        Assert.Contains(Enumerable.Range((int)Rooms.CurrentRoom!.LeftLimit, (int)(Rooms.CurrentRoom.RightLimit - Rooms.CurrentRoom.LeftLimit)), x =>
        {
            Rooms.MoveCamera(x);
            Game.Run(Game.Frame);
            var middle = sun.GetCollider()!.WorldBounds.center;
            return View.Contains(middle) && ReferenceEquals(ManagerRunner.FindManager<InputManager>()!.GetObjectAtPosition(middle), sun);
        });
    }

    [Fact]
    public void Who_comes_back_finds_what_he_was_looking_at()
    {
        Game.Stage.Screen.Resize(720, 1280);
        // The place is remembered at the pause, so the camera has to move first.
        Rooms.MoveCamera(-0.5f);
        Game.Stage.Device.Pause();
        Game.Stage.Device.Resume();
        Game.GoTo("menu");
        Game.Tap("door-to-play/Way");
        Game.Run(3);
        Assert.Equal("kitchen", Rooms.CurrentRoom!.Name);
        Assert.Equal(-0.5f, View.Center.x, 0.01f);
    }

    [Fact]
    public void Where_he_paused_in_one_room_means_nothing_in_the_next()
    {
        Game.Stage.Screen.Resize(720, 1280);
        Rooms.MoveCamera(12);
        Game.Stage.Device.Pause();
        Game.Stage.Device.Resume();
        Game.GoTo("street");
        // This is how the street begins without a remembered place; coming back through the menu
        // must give the same view, not the 12 from the kitchen.
        var first = View;
        Game.GoTo("menu");
        Game.Tap("door-to-play/Way");
        Game.Run(3);
        Assert.Equal(("street", first), (Rooms.CurrentRoom!.Name, View));
    }

    /// <summary>Remy has a long fishing rod.</summary>
    [Theory]
    [InlineData("kitchen", "ada", false)]
    [InlineData("kitchen", "ada", true)]
    [InlineData("park", "remy", false)]
    public void The_view_rests_while_somebody_is_held_near_its_middle(string room, string who, bool withRing)
    {
        Game.Stage.Screen.Resize(720, 1280);
        Game.GoTo(room);
        Game.LookAt(who);
        if (withRing) Game.Tap(who);
        var view = View;
        // The finger stays down to the end, so the view is compared while the person is still
        // held, 0.7 to the side at the farthest.
        Game.Play($"0 down {Game.At(who)}\n0.1 move {Game.At(who, up: 0.5f)}\n1 move {Game.At(who, right: 0.7f, up: 0.6f)}\n1.5 move {Game.At(who, up: 0.6f)}");
        Assert.Equal(view, View);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.9f)]
    [InlineData(-0.9f)]
    public void Each_button_of_a_ring_is_in_sight_also_when_the_window_changes(float aside)
    {
        Game.Stage.Screen.Resize(720, 1280);
        Rooms.MoveCamera(Game.Find("ada").Position.x + aside);
        Game.Tap("ada");
        Game.Run(1);
        AssertInSight();
        Game.Stage.Screen.Resize(1280, 720);
        // Two changes follow each other without a frame between or after them, so the ring must
        // already fit when the resizing returns.
        Game.Stage.Screen.Resize(600, 1280);
        AssertInSight();

        void AssertInSight()
        {
            var ring = Game.Find<ContextMenu>("ada/Menu Emotions");
            var buttons = ring.GetAllBelow<SpriteRenderer>().ConvertAll(static picture => picture.WorldBounds);
            // Guards the next check, which would pass on an empty list.
            Assert.True(buttons.Count > 5);
            Assert.All(buttons, static button => Assert.True(button.Min.x > View.x && button.Max.x < View.Max.x, $"{button} in {View}"));
        }
    }

    private static bool IsWhole(Draggable thing) =>
        thing.GetCollider()!.WorldBounds is var area && area.Min.x > View.x && area.Max.x < View.x + View.width && area.Max.y < View.height;
}
