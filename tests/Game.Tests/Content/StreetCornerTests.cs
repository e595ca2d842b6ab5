/*
 * Plays at the house on the street corner to see which of several things in one place gets the
 * finger. A thing that answers a tap moves up, so the tests compare heights before and after, or
 * look at a switch. The constructor opens the street and turns the view to the corner first,
 * because fingers are placed by where things are seen.
 */
using Content.Common;

namespace Game.Tests.Content;

/// <summary>The house at the corner: who hears a finger, and who does not.</summary>
public sealed class StreetCornerTests : IDisposable
{
    private const string Corner = "street-corner/";
    private const string Stack = Corner + "parcel-stack/";

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-corner").FullName;
    private readonly PlayedGame _game;

    public StreetCornerTests()
    {
        _game = new PlayedGame(_folder, "street");
        _game.LookAt("street-corner");
    }

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>The first finger is on all three, the second on two of them, the last on one.</summary>
    [Theory]
    [InlineData("Present", 0, 0.25, "Present")]
    [InlineData("Trumpet", -0.3, 0.1, "Trumpet")]
    [InlineData("Drum", -0.2, 0.2, "Drum")]
    public void Of_a_stack_only_the_front_most_thing_answers(string place, float right, float up, string answers)
    {
        string[] names = ["Drum", "Trumpet", "Present"];
        // The array is needed: left lazy, the heights would be read only after the tap, and
        // nothing would seem to have moved.
        var heights = names.Select(Height).ToArray();
        _game.Play($"0 down {_game.At(Stack + place, right, up)}\n0.15 up");
        Assert.Equal([answers], names.Where((name, i) => Height(name) > heights[i] + 0.02f));
    }

    [Fact]
    public void A_drawn_curtain_keeps_fingers_from_what_is_behind_it()
    {
        var parrot = _game.Find(Corner + "parrot");
        var curtain = _game.Find<Switch>(Corner + "window-curtain");
        var perch = parrot.LocalPosition.y;
        // The curtain takes this tap and opens, while the parrot stays exactly on its perch.
        _game.Play($"0 down {_game.At(Corner + "parrot")}\n0.15 up");
        Assert.Equal((true, perch), (curtain.IsOn, parrot.LocalPosition.y));

        _game.Run(0.5f);
        // The same place again, now with the curtain aside: the parrot rises, and the curtain must
        // not take the tap and close.
        _game.Play($"0 down {_game.At(Corner + "parrot")}\n0.15 up");
        Assert.True(curtain.IsOn);
        Assert.True(parrot.LocalPosition.y > perch + 0.02f);
    }

    [Theory]
    [InlineData("Low Middle High", true)]
    [InlineData("High Low Low Middle High", true)]
    [InlineData("Low High Middle", false)]
    [InlineData("Low Middle Low High", false)]
    public void The_right_tune_opens_the_door(string bells, bool opens)
    {
        // What went before a right ending does no harm: "High Low" ahead of "Low Middle High"
        // still opens the door. A wrong bell in between does, as in "Low Middle Low High".
        foreach (var bell in bells.Split(' ')) _game.Tap($"{Corner}three-bells/{bell}");
        Assert.Equal(opens, _game.Find<Switch>(Corner + "Door").IsOn);
    }

    private float Height(string name) => _game.Find(Stack + name).LocalPosition.y;
}
