/*
 * Plays the garden in a throwaway folder and checks what the player changed there, at once and
 * after leaving. GoTo to the street and back tests a return within one game, while Quit and a new
 * PlayedGame on the same folder tests what was saved. Objects are looked up by path after such a
 * change, and a path that includes the new parent also proves where a thing was put.
 */
using LanguageLocalization.Core;

namespace Game.Tests.Content;

/// <summary>The garden and its shed, played with fingers, left, and found again.</summary>
public sealed class GardenTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-garden").FullName;
    /// <summary>
    /// Replaced by tests that restart, so Dispose closes whichever game is the latest.
    /// </summary>
    private PlayedGame _game;

    public GardenTests() => _game = new PlayedGame(_folder, "garden");

    public void Dispose()
    {
        // The game is closed before the folder it works in is deleted.
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void What_designers_wired_in_the_shed_happens_and_outlives_a_restart()
    {
        _game.LookAt("shed");
        // The colour before the first press is the measure for both directions: it must differ
        // while pressed and be the same again after the second press.
        var lamp = _game.Find<SpriteRenderer>("shed/Lamp/lamp-light").Color;
        _game.Tap("shed/magic-button");
        AssertPressed();
        // The tractor goes in while the lid is open, and must be found under Treasure after the
        // restart.
        _game.Carry("tractor", "shed/Chest", up: 0.7f);

        _game.GoTo("street");
        _game.GoTo("garden");
        AssertPressed();

        _game.Quit();
        _game = new PlayedGame(_folder, "garden");
        AssertPressed();
        Assert.Equal("Treasure", _game.Find("tractor").Parent!.Name);
        _game.LookAt("shed");
        // A second press, made in the restarted game, must undo the first: the lid turns from 58
        // back to 0 degrees.
        _game.Tap("shed/magic-button");
        _game.Run(0.5f);
        Assert.Equal(0, Turn("shed/Chest/Lid"), 0.5f);
        Assert.Equal(lamp, _game.Find<SpriteRenderer>("shed/Lamp/lamp-light").Color);

        void AssertPressed()
        {
            // The half second lets the lid finish turning before its angle is read.
            _game.Run(0.5f);
            Assert.Equal(58, Turn("shed/Chest/Lid"), 0.5f);
            Assert.NotEqual(lamp, _game.Find<SpriteRenderer>("shed/Lamp/lamp-light").Color);
        }
    }

    [Fact]
    public void Two_bathe_in_the_fountain()
    {
        _game.LookAt("fountain");
        foreach (var (friend, place) in new[] { ("hugo", "Left"), ("lina", "Right") })
        {
            // Each friend is first set down near the fountain, so that the finger need not carry
            // them across the garden.
            _game.Find(friend).Position = new Vector3(-35, 0.6f);
            // The last number of a step is the finger. Finger 9 was never put down, so its move
            // only lets time pass until 1.5, after the friend is let go.
            _game.Play($"0 down {_game.At(friend + "/Body/Head/Face")}\n0.4 move {_game.At("fountain/Places to bathe/" + place, up: 1.4f)}\n0.6 up\n1.5 move 0 0 9");
        }

        _game.Quit();
        _game = new PlayedGame(_folder, "garden");
        Assert.NotNull(_game.Find("fountain/Places to bathe/Left/hugo"));
        Assert.NotNull(_game.Find("fountain/Places to bathe/Right/lina"));
    }

    [Fact]
    public void Both_balls_roll_down_the_ramp_at_the_first_visit()
    {
        _game.Run(10);
        Assert.All(["garden-ball", "football"], ball => Assert.True(_game.Find(ball).Position.y < 1.5f));
    }

    [Fact]
    public void The_sign_speaks_another_language_each_time_and_the_game_stays_with_its_own()
    {
        _game.LookAt("shed");
        Localization.Instance.SelectLanguage(Language.English);
        // The list is filled from left to right, so the taps happen in the order in which the
        // words are expected.
        Assert.Equal(["Garden", "Jardín", "Jardin"], [Word(), WordAfterTap(), WordAfterTap()]);
        Assert.Equal(Language.English, Localization.Instance.SelectedLanguage);

        _game.Stage.Device.Pause();
        _game.Stage.Device.Resume();
        // A pause sets the sign back to the game's language, and the next tap begins the round
        // again with Spanish instead of going on from French.
        Assert.Equal(["Garden", "Jardín"], [Word(), WordAfterTap()]);

        _game.GoTo("street");
        _game.GoTo("garden");
        Assert.Equal("Garden", Word());

        string Word() => _game.Find<TextLabel>("shed/language-sign/Writing/Word").Text;

        string WordAfterTap()
        {
            _game.Tap("shed/language-sign");
            return Word();
        }
    }

    [Fact]
    public void A_latched_crate_stays_until_its_padlock_is_open_and_then_has_its_photograph_taken()
    {
        _game.LookAt("shed");
        const string crate = "shed/Floor/locked-crate";
        var place = _game.Find(crate).Position;
        // With the padlock shut, pulling at a corner must not shift the crate by more than 0.01.
        _game.Play($"0 down {_game.At(crate, 0.5f, -0.5f)}\n0.5 move 300 300\n0.7 up\n1.5 move 0 0 9");
        Assert.Equal(place.x, _game.Find(crate).Position.x, 0.01f);

        // The same grip on the same corner works once the lock has been tapped, and takes the
        // crate before the lens.
        _game.Tap(crate + "/Look/Lock");
        var frame = _game.Find<SpriteRenderer>("shed/photo-corner/Frame/Photograph");
        var before = frame.Sprite;
        _game.Play($"0 down {_game.At(crate, 0.5f, -0.5f)}\n0.5 move {_game.At("shed/photo-corner/Before the lens")}\n0.7 up\n1.5 move 0 0 9");

        var photograph = frame.Sprite!;
        Assert.NotSame(before, photograph);
        // Another sprite alone would not prove a photograph; more than 50 different colours rule
        // out a plain or nearly plain one.
        var colours = photograph.Texture.Pixels.ToArray().Distinct().Count();
        Assert.True(colours > 50, $"only {colours} colours in the picture");

        // It hangs there on the next visit, too.
        _game.GoTo("street");
        _game.GoTo("garden");
        var again = _game.Find<SpriteRenderer>("shed/photo-corner/Frame/Photograph").Sprite!;
        // Pixels are compared and not sprites, as the picture may be a new object after the
        // return.
        Assert.Equal(photograph.Texture.Pixels.ToArray(), again.Texture.Pixels.ToArray());
    }

    [Fact]
    public void Crates_lie_still_until_one_is_thrown_and_apples_fall_when_touched()
    {
        var top = _game.Find("top crate");
        var place = top.Position;
        _game.Run(1);
        // Nothing has touched the crates yet, so one second may move the top one by at most 0.01.
        Assert.Equal(0, (top.Position - place).Length, 0.01f);

        _game.LookAt("top crate");
        _game.Drag("top crate", 3, 1.5f);
        _game.Run(2);
        // The drag goes 3 to the right, but only half of that is asked for, which leaves room for
        // the crate to roll or slide after it lands.
        Assert.True(top.Position.x > place.x + 1.5f);
        Assert.Equal(1.6f, top.Position.y, 0.35f);

        _game.LookAt("hanging-apple");
        _game.Tap("hanging-apple");
        _game.Run(2);
        Assert.InRange(_game.Find("hanging-apple").Position.y, 1, 1.6f);

        // Left and found again, everything lies and hangs as it was.
        string[] names = ["hanging-apple", "top crate", "hanging-rope/Ring", "garden-swing/Board", "hanging-sign", "garden-ball"];
        // The rope, the swing and the balls need time to come to rest; places noted while they
        // still moved could not be found again.
        _game.Run(6);
        var places = names.Select(name => (Vector2)_game.Find(name).Position).ToArray();
        _game.GoTo("street");
        _game.GoTo("garden");
        _game.Run(1);
        // The casts to Vector2 leave depth out of the comparison, and the name tells which thing
        // strayed.
        for (var i = 0; i < names.Length; i++) Assert.True(((Vector2)_game.Find(names[i]).Position - places[i]).Length < 0.1f, names[i]);
    }

    [Fact]
    public void Who_sits_down_on_the_swing_swings_to_and_fro_with_all_she_wears()
    {
        var board = _game.Find("garden-swing/Board");
        var rest = board.Position.x;
        _game.Play($"0 down {_game.At("Lawn/frieda", up: -0.5f)}\n0.5 move {_game.At("garden-swing/Board/Place to sit", up: -0.3f)}\n0.7 up");
        // This path exists only once frieda has become a child of the seat, so the lookup also
        // checks that she sat down.
        var frieda = _game.Find("garden-swing/Board/Place to sit/frieda");

        var places = new List<float>();
        // Fifteen samples, 0.2 seconds apart, cover three seconds. One sample could catch her in
        // the middle, so the furthest on both sides of the resting place are judged.
        for (var i = 0; i < 15; i++)
        {
            _game.Run(0.2f);
            places.Add(frieda.Position.x - rest);
        }

        Assert.True(places.Max() > 0.5f && places.Min() < -0.5f, string.Join(", ", places));
    }

    private float Turn(string path) => _game.Find(path).LocalEulerAngles.z;
}
