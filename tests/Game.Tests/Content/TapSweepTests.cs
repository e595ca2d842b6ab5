using Framework.Core;
using Framework.Core.Managers;
using Framework.UI;

namespace Game.Tests.Content;

/// <summary>Whatever answers a perfect tap also answers one as children give it, in all rooms of both games.</summary>
public sealed class TapSweepTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-taps").FullName;
    private PlayedGame _game = null!;
    private int _taps;
    private int _drags;

    private static RoomManager Rooms => ManagerRunner.FindManager<RoomManager>()!;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>In a window 720 high it slips by eight pixels.</summary>
    [Theory]
    [InlineData("menu", "roomfolk", 800)]
    [InlineData("sea-title", "merfolk", 100)]
    public void A_slow_tap_that_slips_while_the_view_glides_is_a_tap(string title, string game, int least) => Sweep(title, game, least, (thing, point) =>
    {
        Flick(point);
        if (!PlayedGame.Gets(thing, point)) return null;

        var pixel = Array.ConvertAll(_game.At(point).Split(' '), int.Parse);
        _game.Play($"0 down {pixel[0]} {pixel[1]}\n0.2 move {pixel[0] + 6} {pixel[1] + 5}\n0.2 up\n0.3 move 0 0 9");
        return (_taps, _drags) == (1, 0);
    });

    /// <summary>But for those that come while it rests from the last one, or after it has moved off under the finger.</summary>
    [Theory]
    [InlineData("menu", "roomfolk", 800)]
    [InlineData("sea-title", "merfolk", 100)]
    public void Four_taps_a_second_are_answered(string title, string game, int least) => Sweep(title, game, least, (thing, point) =>
    {
        var (expected, restsUntil, place) = (0, 0f, thing.Transform.Position);
        for (var i = 0; i < 4 && thing is Behaviour { IsActiveAndEnabled: true } && Rooms.NextRoom is null && !Overlays.IsRoomCovered; i++)
        {
            if (Time.Now > restsUntil && thing.Transform.Position == place && PlayedGame.Gets(thing, point))
            {
                expected++;
                restsUntil = Time.Now + RestOf(thing);
            }

            _game.Play($"0 tap {_game.At(point)}\n0.2 move 0 0 9");
        }

        return _taps >= expected;
    });

    /// <param name="title">Where the game starts.</param>
    /// <param name="game">Which of the family.</param>
    /// <param name="least">So many things are tapped, or the sweep has missed some.</param>
    /// <param name="tap">Whether it answered; null if it could not be met.</param>
    private void Sweep(string title, string game, int least, Func<Component, Vector2, bool?> tap)
    {
        var (deaf, tapped) = (new List<string>(), 0);
        using (_game = new PlayedGame(_folder, title, game: game))
        {
            foreach (var room in Rooms.Rooms.Where(static room => room!.RoomType != Room.RoomTypes.MiniGame))
            {
                _game.GoTo(room!.Name);
                foreach (var thing in room.SaveScene!.GetAll<Component>().Concat(room.StaticHierarchy.Find()!.GetAll<Component>()).Where(static part => part is Draggable or Clickable && part.Get<RoomNavigator>() is null).ToList())
                {
                    if (thing == null || !thing.GameObject.IsActiveInHierarchy || _game.FindPoint(thing) is not { } point) continue;

                    Listen(thing);
                    _taps = 0;
                    _game.Play($"0 tap {_game.At(point)}");
                    _game.Run(RestOf(thing));
                    _game.ReturnTo(room.Name);
                    if (_taps == 0 || thing == null || !thing.GameObject.IsActiveInHierarchy || _game.FindPoint(thing) is not { } again) continue;

                    // What has driven off at the first tap, or swims by, would have to be caught.
                    var place = thing.Transform.Position;
                    _game.Run(_game.Frame);
                    if (thing == null || thing.Transform.Position != place) continue;

                    (_taps, _drags) = (0, 0);
                    var answer = tap(thing, again);
                    if (answer is not null) tapped++;
                    if (answer == false) deaf.Add($"{room.Name}: {thing}");
                    _game.ReturnTo(room.Name);
                }
            }

            SeeEverybodyInDrawer();
        }

        Assert.True(deaf.Count == 0, string.Join('\n', deaf));
        Assert.True(tapped >= least, $"Only {tapped} things were tapped.");
    }

    /// <summary>Whatever was touched in the rooms, the drawer's cards show people.</summary>
    private void SeeEverybodyInDrawer()
    {
        var (drawer, seen) = (ManagerRunner.FindManager<MenuManager>()!.menuCharacter!, 0);
        for (var page = 0; page < MenuCharacter.keys.Length; page++)
        {
            drawer.Open(page, force: true);
            _game.Run(3);
            foreach (var card in drawer.GetAllBelow<MenuCharacterElement>().FindAll(static card => card.selectable))
            {
                Assert.True(Array.Exists(card.captureImage!.Sprite!.Texture.Pixels.ToArray(), static texel => texel.a == 255), $"{card.Name} is empty.");
                seen++;
            }
        }

        Assert.True(seen > 4, $"The drawer shows only {seen}.");
    }

    /// <summary>From the press on, with the frames in which the finger comes and goes.</summary>
    private float RestOf(Component thing) => 0.1f + (thing is Clickable area ? area.inputCoolDown : ((Draggable)thing).inputCoolDown) + (2 * _game.Frame);

    private void Listen(Component thing)
    {
        if (thing is Clickable area) area.onPointerTap += _ => _taps++;
        if (thing is not Draggable item) return;

        item.onPointerTap += _ => _taps++;
        item.onPointerMoved += _ => _drags++;
    }

    /// <summary>Sends the view gliding towards the middle of the room, as a finger on the wall does.</summary>
    private void Flick(Vector2 from)
    {
        var way = from.x > (Rooms.CurrentRoom!.LeftLimit + Rooms.CurrentRoom.RightLimit) / 2 ? 25 : -25;
        for (var i = 0; i < 8; i++)
        {
            ManagerRunner.FindManager<SlideManager>()!.PointerDrag(Camera.Main!.ScreenToWorld(new Vector2(640 + (way * i), 500)), pointerId: 9, pointerIndex: 0);
            _game.Run(_game.Frame);
        }
    }
}
