/*
 * Plays the machines of one room and checks what is left of their state after a visit to the
 * street, or after the game is quit and opened again. Each test has its own temporary folder, and
 * a second PlayedGame on that folder picks up what the first one saved. Objects found before such
 * a change belong to the old room or game, so they are looked up again by path. Heard tells which
 * clip a voice is playing, and Room gives the scene of the current room.
 */
using Framework.Actions;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;

namespace Game.Tests.Content;

/// <summary>The machines of the workshop, played with fingers, left running, and found again.</summary>
public sealed class WorkshopTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-workshop").FullName;
    /// <summary>
    /// Replaced by tests that quit and reopen, so Dispose closes whichever game came last.
    /// </summary>
    private PlayedGame _game;

    public WorkshopTests() => _game = new PlayedGame(_folder, "workshop");

    public void Dispose()
    {
        // The game goes first, since it works in the folder that is deleted next.
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Every_switch_works_and_what_it_started_goes_on_after_a_visit_elsewhere()
    {
        // No machine of the room keeps a swapped picture for good.
        var lamp = Platform.Object.Copy(_game.Stage.Resources.Get<GameObject>("spotlight")!, Room);
        lamp.Name = "Lone lamp";
        lamp.Get<ActionSpriteSwap>()!.Execute();
        foreach (var clickable in Room.GetAll<Clickable>())
        {
            var place = clickable.Transform.Position;
            // Sent straight to the clickable at its own position, so the machine need not be in
            // view or free of things in front of it.
            clickable.PointerDown(place, 1, 1);
            _game.Run(0.1f);
            clickable.PointerUp(place, 1, 1, discarded: false);
        }

        _game.Run(1);
        _game.GoTo("street");
        _game.GoTo("workshop");
        // Two readings half a second apart show that the sails are still turning, not merely that
        // they were once switched on.
        var sails = _game.Find("windmill/Sails").Rotation;
        _game.Run(0.5f);
        Assert.NotEqual(sails, _game.Find("windmill/Sails").Rotation);
        Assert.True(_game.Find<SpriteRenderer>("Lone lamp").Sprite!.Name is "spotlight-on");
        Assert.Equal(3.28f, _game.Find("lift/Cabin").LocalPosition.y, 0.01f);
    }

    [Fact]
    public void The_clock_rings_ten_seconds_after_it_was_touched_whatever_the_player_does()
    {
        _game.LookAt("ten-second-clock");
        _game.Tap("ten-second-clock");
        _game.Run(3);
        _game.GoTo("street");
        _game.Run(20);
        _game.GoTo("workshop");
        _game.Run(2);
        _game.Quit();
        _game = new PlayedGame(_folder, "workshop");
        var alarm = _game.Find<EventDelayer>("ten-second-clock/Alarm").modules[0];
        // Three seconds here, twenty in the street and two here again are far more than ten, yet
        // the alarm is still pending: the time in the street does not count. After reopening, the
        // tick must be audible again and the ring not yet.
        Assert.Equal((true, "clock-tick", null), (alarm.active, Heard("ten-second-clock/Tick"), Heard("ten-second-clock/Ring")));
        Assert.False(_game.Find<ActionTransform>("ten-second-clock/Cuckoo").isOn);
        // Waits in steps of a tenth, five seconds at most, and stops as soon as the alarm has gone
        // off. If it never does, the checks below fail instead of the loop hanging.
        for (var i = 0; i < 50 && alarm.active; i++) _game.Run(0.1f);
        Assert.True(_game.Find<ActionTransform>("ten-second-clock/Cuckoo").isOn);
        Assert.Equal((null, "telephone-ring"), (Heard("ten-second-clock/Tick"), Heard("ten-second-clock/Ring")));
    }

    [Fact]
    public void The_jukebox_goes_on_with_the_tune_that_was_chosen()
    {
        _game.LookAt("jukebox");
        _game.Tap("jukebox");
        _game.GoTo("street");
        _game.GoTo("workshop");
        Assert.Equal("music-box", Heard("jukebox/Player"));
        _game.Quit();
        _game = new PlayedGame(_folder, "workshop");
        // Asked right after opening, with no time run by the test: the tune has to be playing by
        // then.
        Assert.Equal("music-box", Heard("jukebox/Player"));
    }

    /// <summary>A thing may have come out of a basket meanwhile.</summary>
    [Fact]
    public void The_wind_chime_rings_each_time_something_passes()
    {
        var rings = 0;
        // Counts the starts themselves, so a ring that is set off twice in one pass would show in
        // the total.
        _game.Find<ActionAudioControl>("wind-chime/Draught").control.OnExecuteStart += () => rings++;
        Pass();
        // From here on the trumpet sits in a socket, so the second pass pulls it out of the basket
        // first.
        _game.Carry("trumpet", "basket/Inside");
        Assert.Equal("Inside", _game.Find("trumpet").Parent!.Name);
        Pass();
        Pass();
        Assert.Equal(3, rings);

        void Pass()
        {
            _game.LookAt("trumpet");
            // The finger is not lifted here. It keeps hold of the trumpet while the view changes,
            // and the next script drags it from one side of the draught to the other.
            _game.Play($"0 down {_game.At("trumpet")}\n0.1 move {_game.At("trumpet", up: 0.3f)}");
            _game.LookAt("wind-chime");
            _game.Play($"0 move {_game.At("wind-chime/Draught", -1.5f)}\n0.5 move {_game.At("wind-chime/Draught", 1.5f)}\n0.5 up\n1.5 move 0 0 9");
        }
    }

    [Fact]
    public void The_pump_bursts_a_balloon_once_and_then_waits_for_the_next()
    {
        var bangs = 0;
        _game.Find<ActionAudioControl>("balloon-pump/Bang").control.OnExecuteStart += () => bangs++;
        _game.LookAt("balloon-pump");
        Pump(2);
        Assert.Equal((1, false), (bangs, _game.Find("balloon-pump/Balloon").GameObject.IsActive));
        // With the balloon gone, pumping just as long must not add a bang.
        Pump(2);
        Assert.Equal(1, bangs);

        _game.Quit();
        _game = new PlayedGame(_folder, "workshop");
        _game.Run(2);
        // Looked up anew, since the balloon of the game that was quit is of no use here. The same
        // goes for the bang counter, which hangs on the old control and is not asked again.
        var balloon = _game.Find("balloon-pump/Balloon");
        Assert.Equal((true, 0.45f), (balloon.GameObject.IsActive, MathF.Round(balloon.LocalScale.x, 3)));
        _game.LookAt("balloon-pump");
        Pump(2);
        Assert.False(balloon.GameObject.IsActive);

        // Invariant, so that 2.3 is written with a point under any culture. A comma would spoil
        // the script.
        void Pump(float seconds) => _game.Play(FormattableString.Invariant($"0 down {_game.At("balloon-pump")}\n{seconds} up\n{seconds + 0.3f} move 0 0 9"));
    }

    [Fact]
    public void Only_red_things_open_the_gate_and_a_dip_in_the_vat_makes_them_so()
    {
        _game.Carry("Blue car", "red-gate/Doorstep");
        Assert.False(_game.Find<ActionTransform>("red-gate/Grille").isOn);
        // Set down beside the blue car, which still lies there, so a wrong thing on the doorstep
        // does not keep a red one from opening the gate.
        _game.Carry("Red hat", "red-gate/Doorstep", right: 1);
        Assert.True(_game.Find<ActionTransform>("red-gate/Grille").isOn);

        var red = _game.Find<SpriteRenderer>("Red hat/Look").Color;
        var duckling = _game.Find("pale-duckling");
        _game.Carry("pale-duckling", "vat/Bath", wait: 1.8f);
        // The very same object must lie in the bath: it is dyed, not swapped for a coloured copy.
        Assert.Same(duckling, Assert.Single(_game.Find<Socket>("vat/Bath").elements).Transform);
        Assert.True(red.Compare(duckling.GetBelow<SpriteRenderer>()!.Color));
    }

    [Fact]
    public void What_shows_on_the_screen_of_the_peek_box_is_taken_out_there()
    {
        const string screen = "peek-box/Front/Screen";
        var box = _game.Find<Socket>("peek-box/Inside");
        _game.LookAt(screen);
        _game.Carry("kangaroo", "peek-box/Inside");
        Assert.Equal(["rocket", "octopus", "kangaroo"], box.elements.Select(static thing => thing.Name));
        _game.Play($"0 down {_game.At(screen)}\n0.3 move {_game.At(screen, right: -1.8f, up: -0.8f)}\n0.5 up\n1.2 move 0 0 9");
        // The middle one of the three has left. The kangaroo, though last in, stays, and the order
        // of the others is kept.
        Assert.Equal(["rocket", "kangaroo"], box.elements.Select(static thing => thing.Name));
        Assert.True(_game.Find("octopus").Position.x < box.Transform.Position.x - 1.5f);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void However_wildly_all_is_touched_at_once_nothing_breaks_or_gets_lost(int seed)
    {
        var dice = new Dice(seed);
        // Counted before the first touch, as the yardstick for the count after three visits of
        // sixty touches each.
        var things = CountThings();
        for (var visit = 0; visit < 3; visit++)
        {
            // What goes out by the door is not lost, but gone.
            foreach (var way in _game.Stage.Scenes.GetAll<RoomNavigator>()) way.GameObject.SetActive(false);
            for (var touch = 0; touch < 60; touch++)
            {
                // About every eighth touch moves the view first, so that the random points on the
                // screen meet other machines.
                if (dice.Int(8) == 0) _game.LookAt(dice.Pick(["honker", "blackboard", "boiler", "lift", "jukebox", "peek-box", "red-gate"]));
                var drag = dice.Bool() ? $"0.3 move {dice.Int(1280)} {dice.Int(720)}\n" : "";
                _game.Play($"0 down {dice.Int(1280)} {dice.Int(720)}\n{drag}0.4 up\n0.6 move 0 0 9");
            }

            // Leaving and returning puts the room through saving and loading in whatever state the
            // touches left it.
            _game.GoTo("street");
            _game.GoTo("workshop");
        }

        Assert.Equal(things, CountThings());

        // Shoes that are not worn are one thing.
        static int CountThings() => Room.GetAll<Draggable>(includeInactive: true).Count(static thing => thing.Get<DraggableTwins>() is not { original: not null });
    }

    [Fact]
    public void A_doll_that_hopped_when_the_game_was_quit_sits_on_its_shelf_again()
    {
        _game.LookAt("Dolls/Ada");
        _game.Play($"0 down {_game.At("Dolls/Ada")}\n0.2 up");
        // Proves that the doll is in the air when the game is quit; without this the last check
        // could pass for a doll that never hopped.
        Assert.True(_game.Find("Dolls/Ada/Doll").LocalPosition.y > 0.3f);
        _game.Quit();
        _game = new PlayedGame(_folder, "workshop");
        _game.Run(2);
        Assert.Equal(0, _game.Find("Dolls/Ada/Doll").LocalPosition.y, 0.01f);
    }

    /// <summary>All are of one template.</summary>
    [Theory]
    [InlineData("Ada", "")]
    [InlineData("Bo", "-lilac")]
    [InlineData("Cleo", "-mint")]
    public void A_doll_sleeps_and_wakes_with_its_own_face(string name, string colour)
    {
        var doll = $"Dolls/{name}/Doll";
        Assert.Equal("doll-asleep" + colour, Shown());
        _game.LookAt(doll);
        _game.Tap($"Dolls/{name}");
        _game.GoTo("street");
        _game.GoTo("workshop");
        // Still awake right after the round trip, and asleep only after three more seconds, so
        // both pictures are checked for the doll's own colour, such as "doll-awake-mint".
        Assert.Equal("doll-awake" + colour, Shown());
        _game.Run(3);
        Assert.Equal("doll-asleep" + colour, Shown());

        string Shown() => _game.Find<SpriteRenderer>(doll).Sprite!.Name;
    }

    [Fact]
    public void Who_gets_on_the_swing_while_it_moves_sits_straight_on_it()
    {
        _game.LookAt("workshop-swing");
        _game.Tap("workshop-swing");
        _game.Play($"0 down {_game.At("olga/Body/Head/Face")}\n0.3 move {_game.At("workshop-swing", up: 0.6f)}\n0.4 up");
        // The script ends with the "up", so this is the tilt at the moment of letting go. It must
        // differ from 0 by more than 5 degrees, or the swing would be too level to prove anything.
        Assert.NotEqual(0, _game.Find("workshop-swing/Seat").EulerAngles.z, 5f);
        _game.Run(0.6f);
        Assert.Equal("Rider", _game.Find("olga").Parent!.Name);
        // The angle is relative to the swing. The remainder turns 359.95 into -0.05, so a hair's
        // breadth below zero also counts as straight.
        Assert.Equal(0, MathF.IEEERemainder(_game.Find("olga").LocalEulerAngles.z, 360), 0.1f);
    }

    /// <summary>
    /// Null stands for silence, whether there is no player or it is not playing.
    /// </summary>
    private string? Heard(string voice) => _game.Find<ActionAudioControl>(voice).control.AudioController is { IsPlaying: true } player ? player.Source!.Clip!.Name : null;

    /// <summary>
    /// Fetched anew at each use, because the scene changes with every room and every reopened game.
    /// </summary>
    private static Scene Room => ManagerRunner.FindManager<RoomManager>()!.CurrentRoom!.SaveScene!;
}
