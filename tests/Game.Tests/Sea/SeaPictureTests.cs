/*
 * Plays the hunt in the three sea rooms: find a key, carry it to the lock in the tide hall, take
 * the piece from the chest and put it on the board, five times over. Seek, Unlock and PlaceOf are
 * these steps, and Suffer and UseNextKeyTooSoon disturb them. Other tests go by what glints,
 * through Calls and Follow, or look at the guides, the saved progress and the lamps. The tests
 * share only _used, the keys already tried in the lock, which KeyInSight passes over.
 */
using System.Text.RegularExpressions;
using Content.Common;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Custom;
using Framework.Extensions;
using Framework.UI;
using Game.Tests.Content;

namespace Game.Tests.Sea;

/// <summary>Five keys, five pieces, open shells, and the way to the pearl garden.</summary>
public sealed class SeaPictureTests() : RoomPlay("menu")
{
    private const string Merfolk = "merfolk";

    private static readonly string[] s_rooms = ["tide-hall", "reef", "grotto"];

    /// <summary>
    /// Filled by whoever puts a key into the lock. xUnit makes a new object for each case, so it
    /// begins empty.
    /// </summary>
    private readonly List<string> _used = [];

    /// <summary>
    /// KilledAfterTouch strikes in turn 2 and KeyTooSoon in turn 3 within the tale itself; the
    /// others are left to Suffer in turn 3. KilledAfterTouch goes through Suffer as well, as a
    /// piece put wrongly and a restart a second later.
    /// </summary>
    public enum Mishap
    {
        MissedPlace,
        QuitBeforeJudged,
        QuitInFlight,
        KilledAfterTouch,
        SpoiltRecord,
        KeyTooSoon,
        TakenAgain,
    }

    private static string Here => Rooms.CurrentRoom!.Name;

    private OrlanneSecondPuzzleGame Board => Game.Find<OrlanneSecondPuzzleGame>("Board");

    /// <summary>
    /// Looks only in the current room, and is null when no key that is still to be used lies there.
    /// </summary>
    private string? KeyInSight => Rooms.CurrentRoom!.SaveScene!.GetAll<Draggable>()
        .Find(thing => thing.Name.StartsWith("Key ", StringComparison.Ordinal) && !_used.Contains(thing.Name))?.Name;

    [Theory]
    [InlineData(1, Mishap.MissedPlace)]
    [InlineData(2, Mishap.QuitBeforeJudged)]
    [InlineData(3, Mishap.QuitInFlight)]
    [InlineData(4, Mishap.KilledAfterTouch)]
    [InlineData(5, Mishap.SpoiltRecord)]
    [InlineData(6, Mishap.KeyTooSoon)]
    [InlineData(7, Mishap.TakenAgain)]
    public void The_tale_ends_well(int seed, Mishap mishap)
    {
        Start("sea-title", game: Merfolk);
        // Set after the title is up and before play is entered, so that what is drawn from here on
        // repeats for the same seed.
        Dice.Shared = new Dice(seed);
        Enter("door-to-play");
        for (var turn = 0; turn < 5; turn++)
        {
            var key = Seek();
            if (turn == 2 && mishap == Mishap.KilledAfterTouch)
            {
                var room = Here;
                // Leaving and coming back saves the room. Otherwise the plug would also undo the
                // piece just placed, and not only test the key.
                if (room == "tide-hall")
                {
                    // The last piece is saved there.
                    Enter("door-to-reef");
                    Enter("door-to-hall");
                }

                Press(key);
                PullThePlug();
                Start(room, game: Merfolk);
                // The game had no chance to close properly, so the touch itself must have been
                // saved.
                Assert.True(IsShown(key));
            }

            Unlock(key);
            if (turn == 3 && mishap == Mishap.KeyTooSoon)
            {
                UseNextKeyTooSoon();
                // The piece of turn 3 was placed in there and the next key is already in the lock.
                // What follows is turn 4, with five pieces accepted at its end.
                turn++;
            }

            var piece = Holds("Chest/Inside");
            Assert.True(Game.Find("Starfish").LocalScale.x > 0.5f && Game.Find("Lock/Lid").LocalScale.x > 0.5f);
            if (turn == 3) Suffer(mishap, piece);

            Put(piece, PlaceOf(piece));
            Assert.Equal(turn + 1, Board.places.Count(static place => place.hasAccepted));
            // Neither the way on nor ondine in the menu may come before the fifth piece.
            if (turn < 4) Assert.False(Game.Find<BoxCollider2D>("Whirlpool/Way").Enabled || Game.Find<CharacterController>("ondine").showInMenu);
        }

        // The shells are still opening, and the picture is still fading.
        Start("tide-hall", game: Merfolk);
        Game.Run(1);
        Game.KeepOverview("sea-picture-mended.png");
        // White leaves the picture untinted, so it is shown in full although the restart cut its
        // fading short.
        Assert.Equal(Color.White, Picture("Board/Picture").Color);
        Assert.All<string>(["caspar", "ondine"], guardian => Assert.True(IsShown(guardian) && Game.Find<CharacterController>(guardian).showInMenu));
        Enter("Whirlpool");
        Assert.Equal("pearl-garden", Here);
        Enter("door-to-hall");
        Assert.Equal("tide-hall", Here);
    }

    [Fact]
    public void One_key_is_out_at_a_time_and_a_reset_in_town_begins_the_hunt_anew()
    {
        Start("reef", game: Merfolk);
        Assert.Equal(1, CountKeys());
        Press(Seek());
        Start("sea-title", game: Merfolk);
        // The first key stays out when it is touched, and the touch brings the second one.
        Assert.Equal(2, CountKeys());

        Start("menu");
        // The opener is held for 1.8 seconds and the reset from 2.5 to 5.8, as a short tap is not
        // meant to do it.
        Game.Play("0 down For Grown-ups/Opener\n1.8 up\n2.5 down Sheet/Reset\n5.8 up");
        Game.Run(2.5f);
        Start("sea-title", game: Merfolk);
        Assert.Equal(1, CountKeys());
    }

    [Fact]
    public void Ways_glint_that_lead_to_the_next_key_and_then_to_the_lock()
    {
        Start("reef", game: Merfolk);
        string[] Trails() => [.. Game.Stage.Scenes.GetAll<KeyTrail>().Where(static way => way.Glint!.IsActive).Select(static way => way.Name)];
        for (var (rooms, isFound) = (0, false); !isFound; rooms++)
        {
            // There are three rooms, so the key must be in sight in the third at the latest when
            // the glinting ways are followed.
            Assert.True(rooms < 3);
            isFound = KeyInSight is not null;
            if (isFound) Assert.Empty(Trails());
            else Enter(Trails()[0]);
        }

        var key = KeyInSight!;
        Press(key);
        // From the grotto the way goes through the reef, so both lines run one after the other;
        // from the reef only the second does, and in the tide hall neither.
        if (Here == "grotto") TakeThrough(key, Assert.Single(Trails()));
        if (Here == "reef") TakeThrough(key, Assert.Single(Trails()));
        Assert.Equal(("tide-hall", "Lock"), (Here, Assert.Single(Trails())));
        Put(key, "Lock/Keyhole");
        _used.Add(key);
        Assert.Empty(Trails()); // while the piece is out
    }

    /// <summary>Like a child who can't read: first anything, and then what glints.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    public void Whatever_has_been_done_something_glints_that_leads_to_the_end(int seed)
    {
        Start("reef", game: Merfolk);
        var dice = new Dice(seed);
        for (var step = 0; !IsMended; step++)
        {
            Assert.True(step < 100, "The tale does not end.");
            // Asked anew at each step, since every deed may change what glints.
            var calls = Calls;
            Assert.NotEmpty(calls);
            // In the first 20 steps about every other deed is any deed at all. After that only
            // glints are followed, which leaves 80 steps to reach the end.
            if (step < 20 && dice.Bool()) DoAnything(dice);
            else Follow(dice.Pick(calls).Name, calls);
        }
    }

    [Fact]
    public void A_guide_at_the_edge_of_the_view_leads_to_what_is_out_of_sight()
    {
        Start("reef", game: Merfolk);
        var guide = Game.Stage.Scenes.GetAll<Beckoning>()[0].Guide!;
        Assert.True(guide.IsActive);
        Game.KeepPicture("sea-guide.png");
        Game.Play($"0 down {Game.At(guide.Transform.Position)}\n0.1 up\n2 move 0 0 9");
        // The touch has brought what it points to into view, so the guide is no longer needed, and
        // the player has not left the room.
        Assert.False(guide.IsActive);
        Assert.Equal("reef", Here);
        Game.KeepPicture("sea-guided.png");
    }

    [Theory]
    [InlineData("reef", true)]
    [InlineData("tide-hall", false)]
    public void A_guide_is_whole_in_view_after_the_title_and_after_the_drawer(string room, bool afterTitle)
    {
        Start(room, game: Merfolk);
        if (afterTitle)
        {
            Game.GoTo("sea-title");
            Game.GoTo(room);
        }
        else
        {
            // At the right end of the room, the key or way that glints can be out of sight, so
            // that there is a guide to look at.
            Rooms.MoveCamera(Rooms.CurrentRoom!.RightLimit);
            var drawer = Game.Stage.Scenes.Get<MenuCharacter>()!;
            drawer.Open(0, force: true);
            Game.Run(2);
            Assert.InRange(Game.Stage.Scenes.GetAll<Beckoning>()[0].Guide!.Transform.Position.y, 0.6f, Camera.Main!.WorldRect.Max.y - 1.5f); // between the drawer and the ring
            drawer.Close();
        }

        Game.Run(2);
        Game.KeepPicture($"sea-guide-{room}.png");
        var (view, guide) = (Camera.Main!.WorldRect, Game.Stage.Scenes.GetAll<Beckoning>()[0].Guide!);
        Assert.True(guide.IsActive);
        // Nearer than 0.8 to the upper or lower edge, part of it would be cut off.
        Assert.InRange(guide.Transform.Position.y, view.y + 0.8f, view.Max.y - 0.8f);
    }

    /// <summary>The one whose key lies in the tide hall.</summary>
    [Fact]
    public void A_guide_hears_a_finger_also_where_its_key_lies_just_out_of_sight()
    {
        using var game = new PlayedGame(Folder, "tide-hall", seed: 4, game: Merfolk);
        // Keys glint as well as doors and the lock; the one wanted sits on something that can be
        // dragged.
        var guide = game.Stage.Scenes.GetAll<Beckoning>().Find(static one => one.GetAbove<Draggable>() is not null)!;
        var key = guide.GetAbove<Draggable>()!;
        for (var away = 0.45f; away < 1.2f; away += 0.1f)
        {
            // Puts the key to the left of the view, 0.45 beyond its edge at first and 0.1 more
            // each time, up to 1.15. So near, the key's own touch area could reach under the
            // guide.
            Rooms.MoveCamera(key.Transform.Position.x + (Rooms.CameraSize / 2) + away);
            game.Run(0.25f);
            Vector2 star = guide.Guide!.GetBelow<SpriteRenderer>()!.WorldBounds.center;
            foreach (var up in (float[])[-0.2f, 0, 0.2f]) Assert.NotSame(key, ManagerRunner.FindManager<InputManager>()!.GetObjectAtPosition(star + new Vector2(0, up)));
        }
    }

    [Fact]
    public void A_guide_makes_way_for_what_is_put_below_it()
    {
        Start("reef", game: Merfolk);
        var (guide, lamp) = (Game.Stage.Scenes.GetAll<Beckoning>()[0].Guide!.Transform, Game.Find("Golden lamp"));
        var way = guide.Position - lamp.Position;
        // The lamp is dragged by just the distance to the guide, so it would end right below it.
        Game.Drag("Golden lamp", way.x, way.y);
        Game.Run(1);
        // The guide has moved aside and not merely vanished, as the next line shows.
        Assert.True((guide.Position - lamp.Position).Length > 0.8f);
        Assert.True(guide.GameObject.IsActive);
    }

    [Fact]
    public void A_new_version_that_empties_the_rooms_hides_the_keys_again()
    {
        Start("reef", game: Merfolk);
        for (var i = 0; i < 3; i++) Press(Seek());
        // Quit first, so that the files are written and the game does not write over the change.
        Game.Quit();
        foreach (var file in Directory.GetFiles(Folder, "*.json", SearchOption.AllDirectories))
        {
            // Gives each saved number whose name begins with "build" the value 1, which makes the
            // game take the files for those of another version.
            File.WriteAllText(file, Regex.Replace(File.ReadAllText(file), @"(""build\w*""):""\d+""", @"$1:""1""", RegexOptions.IgnoreCase));
        }

        Start("sea-title", game: Merfolk);
        Assert.Equal(1, CountKeys());
    }

    [Fact]
    public void A_found_key_that_is_hidden_afterwards_stays_hidden()
    {
        Start("reef", game: Merfolk);
        var key = Seek();
        var room = Here;
        Press(key);
        // Hidden by hand, as other code might do. Neither coming back nor a restart may show it
        // again just because it is on record as found.
        Game.Find(key).GameObject.SetActive(false);
        Game.GoTo("sea-title");
        Game.GoTo(room);
        Assert.False(IsShown(key));
        Start(room, game: Merfolk);
        Assert.False(IsShown(key));
    }

    [Fact]
    public void Another_hunt_has_its_own_progress()
    {
        Start("reef", game: Merfolk);
        Press(Seek());
        for (var visit = 0; visit < 2; visit++)
        {
            var other = new GameObject("another hunt").Add<KeyManager>();
            // Its own id is what keeps its progress apart from that of the first hunt.
            other.key1.keyReference.Id = new Guid("00000000-0000-0000-0000-000000000007");
            Game.Run(0.1f);
            Assert.DoesNotContain(true, new[] { other.key1, other.key2, other.key3, other.key4, other.key5 }.Select(static key => key.hasBeenTapped));
            Start("sea-title", game: Merfolk);
            // One key touched and the next one out, on both visits: the other hunt has not written
            // into this one's record either.
            Assert.Equal(2, CountKeys());
        }
    }

    /// <summary>One that is given no place beside the piece.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_hand_stays_where_it_was_designed_unless_it_has_a_place_at_the_piece(bool hasPlace)
    {
        Start("tide-hall", game: Merfolk);
        // Without a place of its own, the hand must not follow the piece.
        if (!hasPlace) Board.handPlace = default;
        // Brought out by hand, to come to the piece without a hunt.
        Game.Find("Key TALLIBBETH").GameObject.SetActive(true);
        Put("Key TALLIBBETH", "Lock/Keyhole");
        var (hand, place) = (Game.Find("Starfish"), Game.Find("Starfish").Position);
        Game.Drag("tallibeth", right: -2, up: -2);
        Game.Run(2);
        // The piece was dragged 2 to the left. With a place beside it the hand goes along by -2,
        // and otherwise it stays at 0.
        Assert.Equal(hasPlace ? -2 : 0, hand.Position.x - place.x, 0.1f);
    }

    [Theory]
    [InlineData("reef", "Golden lamp", "door-to-grotto", "grotto")]
    [InlineData("grotto", "Mint lamp", "door-to-reef", "reef")]
    public void A_jelly_lamp_hovers_where_it_is_left_also_beyond_a_door(string from, string lamp, string door, string to)
    {
        Start(from, game: Merfolk);
        TakeThrough(lamp, door);
        Assert.Equal(to, Here);
        Game.KeepPicture($"lamp-in-{to}.png");
        Assert.InRange(Game.Find(lamp).Position.x - Camera.Main!.Transform.Position.x, -6.3f, 6.3f);

        Game.Drag(lamp, right: 0, up: 2);
        var place = Game.Find(lamp).Position;
        Assert.True(place.y > 3);
        for (var visit = 0; visit < 3; visit++) Start(to, game: Merfolk);
        // Hovering alone moves the lamp by up to 0.1, so 0.11 allows for that. Three starts in a
        // row would add up any small shift made on each.
        Assert.True((Game.Find(lamp).Position - place).Length < 0.11f);
    }

    /// <summary>
    /// The room is asked first, as the whirlpool is to be found only in the tide hall.
    /// </summary>
    private bool IsMended => Here == "tide-hall" && Game.Find<BoxCollider2D>("Whirlpool/Way").Enabled;

    /// <summary>Things, ways and the lock that glint. What is out of sight does so at the edge of the view.</summary>
    private List<Transform> Calls => Game.Stage.Scenes.GetAll<Beckoning>()
        .ConvertAll(static glint => (glint.GetAbove<Draggable>() as Component ?? glint.GetAbove<KeyTrail>())!.Transform);

    /// <summary>
    /// Does what a glint asks for. Away from the tide hall a thing is carried through the way that
    /// glints; if none does, the thing has yet to be touched, and pressing it is the next step.
    /// </summary>
    private void Follow(string name, List<Transform> calls)
    {
        if (name == "Lock") Press("Lock");
        else if (name.StartsWith("door", StringComparison.Ordinal)) Enter(name);
        else if (Here == "tide-hall") Put(name, name.StartsWith("Key", StringComparison.Ordinal) ? "Lock/Keyhole" : PlaceOf(name));
        else if (calls.Find(static call => call.Get<KeyTrail>() is not null) is { } way) TakeThrough(name, way.Name);
        else Press(name);
    }

    private void DoAnything(Dice dice)
    {
        var ways = Game.Stage.Scenes.GetAll<RoomNavigator>().FindAll(static way => way.GetAbove<KeyTrail>() is not null).ConvertAll(static way => way.Transform.Parent!.Name);
        var things = Calls.FindAll(static call => call.Get<Draggable>() is not null).ConvertAll(static thing => thing.Name);
        // With nothing to pick up, only the first two deeds can come, which need no thing.
        var deed = dice.Int(things.Count == 0 ? 2 : 8);
        if (deed == 0) Enter(dice.Pick(ways));
        else if (deed == 1) Start(Here, game: Merfolk);
        else if (deed == 2) Press(dice.Pick(things));
        else if (deed == 3) TakeThrough(dice.Pick(things), dice.Pick(ways));
        else if (deed == 4) Game.Drag(dice.Pick(things), dice.Float(-4, 4), dice.Float(0, 3));
        else if (deed == 5)
        {
            // Hold leaves the finger down, so the pause comes while the thing is carried, and the
            // finger is lifted only after the resume.
            Hold(dice.Pick(things), dice.Pick(ways));
            Game.Play("0 pause\n0.3 resume\n0.5 up\n1 move 0 0 9");
        }
        else if (deed == 6)
        {
            // With both hands, while one of them knocks.
            var (one, other) = (dice.Pick(things), dice.Pick(things));
            Game.LookAt(one);
            var goal = Here == "tide-hall" ? "Lock/Keyhole" : dice.Pick(ways) + "/Way";
            Game.Play($"0 down {Game.At(one)} 1\n0.1 down {Game.At(other)} 2\n0.3 move {Game.At(goal)} 1\n0.4 move {Game.At(goal)} 2\n0.9 up 2\n1 up 1\n2 move 0 0 9");
        }
        else Put(dice.Pick(things), Here == "tide-hall" ? dice.Pick((string[])["Shadow of kelp", "Shadow of star", "Lock/Keyhole", "Chest", "Left shell"]) : dice.Pick(ways) + "/Way");
    }

    /// <summary>
    /// Walks through all three rooms and leaves the player in the last of them, the grotto. Used
    /// keys are counted too, unlike in KeyInSight.
    /// </summary>
    private int CountKeys() => s_rooms.Sum(room =>
    {
        Game.GoTo(room);
        return Rooms.CurrentRoom!.SaveScene!.GetAll<Draggable>().Count(static thing => thing.Name.StartsWith("Key ", StringComparison.Ordinal));
    });

    /// <summary>
    /// Needs the tide hall, where the board is, and fails unless exactly one place is meant for the
    /// piece.
    /// </summary>
    private string PlaceOf(string piece) => Board.places.Single(place => place.placeName == piece).targetPlace!.Name;

    private void Enter(string door)
    {
        Press(door + "/Way");
        Game.Run(2);
    }

    /// <summary>Swims to and fro, as a child does.</summary>
    private string Seek()
    {
        for (var doors = 0; KeyInSight is null; doors++)
        {
            Assert.True(doors < 8, "No key turns up.");
            // The reef lies between the other two. From there the doors take turns: 0 to the
            // grotto, 1 back, 2 to the hall, 3 back. Beginning in another room, the first door
            // leads to the reef, and all three are still seen.
            Enter(Here != "reef" ? "door-to-reef" : doors % 4 < 2 ? "door-to-grotto" : "door-to-hall");
        }

        return KeyInSight;
    }

    private void Unlock(string key)
    {
        // The order matters: a key from the grotto is in the reef after this line and goes on with
        // the next one.
        if (Here == "grotto") TakeThrough(key, "door-to-reef");
        if (Here == "reef") TakeThrough(key, "door-to-hall");
        Put(key, "Lock/Keyhole");
        // Noted even if the lock refuses it, so that Seek does not return it again.
        _used.Add(key);
    }

    /// <summary>The lock is shut while a piece is out, and to used keys. What it refuses lies before it, and a fresh key glints there.</summary>
    private void UseNextKeyTooSoon()
    {
        // Read before anything is tried, as the measure of what the lock and the chest must still
        // hold after the refusal.
        var (piece, used) = (Holds("Chest/Inside"), Holds("Lock/Keyhole"));
        var key = Seek();
        Unlock(key);
        Game.KeepPicture("sea-key-too-soon.png");
        Assert.Equal((used, 1, true), (Holds("Lock/Keyhole"), Game.Find<Socket>("Chest/Inside").Count, IsShown($"{key}/Glint")));

        // Only with the piece in place is the lock open again. Then the used key is refused, and
        // the fresh one, put in last, brings the next piece.
        Put(piece, PlaceOf(piece));
        Put(used, "Lock/Keyhole");
        Game.KeepPicture("sea-key-used.png");
        Assert.Equal(("nothing", "nothing", false), (Holds("Lock/Keyhole"), Holds("Chest/Inside"), IsShown($"{used}/Glint")));
        Put(key, "Lock/Keyhole");
    }

    private void Suffer(Mishap mishap, string piece)
    {
        if (mishap == Mishap.SpoiltRecord)
        {
            var folder = ManagerRunner.FindManager<SaveManager>()!.GetSharingDirectory();
            // A record broken off in the middle, as if writing had been cut short. Single makes
            // sure that there is just one such file to spoil.
            File.WriteAllText(Assert.Single(Directory.GetFiles(folder, $"*{KeyManager.RecordKey}.json")), """{ "generated": [true], "tap""");
        }
        else if (mishap == Mishap.TakenAgain)
        {
            // Touched while it is still sliding in, or just there, and pulled off the board.
            foreach (var pause in (float[])[0.03f, 0.07f, 0.1f])
            {
                Hold(piece, PlaceOf(piece));
                // The finger lets go over the right place and comes down again after 0.03 to 0.1
                // seconds, rests, and pulls the piece off the board half a second after that
                // touch.
                Game.Play(FormattableString.Invariant($"0 up\n{pause} down {Game.At(piece)}\n{pause + 0.2f} move {Game.At(piece)}\n{pause + 0.5f} move 640 690\n{pause + 0.7f} up"));
                Game.Run(1);
                Assert.True(Game.Find<Draggable>(piece).draggableCollider!.Enabled);
                // The three earlier pieces count and this one no longer does. It lies free for the
                // tale to place, so this mishap returns without looking into the chest.
                Assert.Equal(3, Board.places.Count(static place => place.hasAccepted));
            }

            return;
        }
        else
        {
            // Onto the hollow of another one.
            Hold(piece, Board.places.Find(place => place.placeName != piece)!.targetPlace!.Name);
            Game.Play("0 up");
            // Judged after no time at all, in flight back at 0.12 seconds, or at rest in the chest
            // after a full one.
            Game.Run(mishap switch { Mishap.QuitBeforeJudged => 0, Mishap.QuitInFlight => 0.12f, _ => 1 });
            // While the piece flies it cannot be grasped, which shows that the quit really comes
            // in the middle of the flight.
            if (mishap == Mishap.QuitInFlight) Assert.False(Game.Find<Draggable>(piece).draggableCollider!.Enabled);
            if (mishap == Mishap.MissedPlace) Game.KeepPicture("sea-piece-out.png");
        }

        // A missed place rights itself without a restart. In the other cases the piece has to be
        // back in the chest when the room is opened again.
        if (mishap is not Mishap.MissedPlace) Start("tide-hall", game: Merfolk);
        Assert.Equal(piece, Holds("Chest/Inside"));
    }
}
