/*
 * Opens games on a temporary folder, damages their saves on purpose and asserts what the counting
 * says about them. Spoil makes a change in the bedroom and closes the game, and only then do
 * Ledger.Check and Census.Check look at the folder. The last test keeps its game open instead and
 * asks Reach directly.
 */
using Framework.Core;
using Framework.Core.Managers;

namespace Desktop.Tests;

/// <summary>The proofs of this folder are worth what their counting is.</summary>
[Collection(nameof(Census))]
public sealed class CensusTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-census-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void Who_moves_in_while_it_counts_is_counted_once() => Assert.Empty(Census.Check(_folder));

    [Fact]
    public void It_finds_what_is_lost_doubled_and_out_of_reach()
    {
        var ledger = new Ledger(_folder);
        // Changing nothing still leaves saves of a visited bedroom, so the empty result below
        // proves that later complaints come from the spoiling alone.
        Spoil(static _ => { });
        Assert.Empty(ledger.Check());

        Spoil(static find =>
        {
            Object.DestroyNow(find("loving-teddy"));
            find("magic-wand").Get<Draggable>()!.Enabled = false;
        });
        // Only the teddy is missed here. The wand whose Draggable is disabled still exists, so it
        // takes the Census to complain of it.
        Assert.Contains("loving-teddy", Assert.Single(ledger.Check()));

        // Its twin sits in the square.
        Assert.Equal(["loving-teddy: 2 as designed, 1 now.", "magic-wand in the bedroom takes no touch."], Census.Check(_folder));

        var rooms = Path.Combine(Ledger.FamilyOf(_folder)!, SaveManager.RoomsFolderName);
        // The same room under a second file name puts the wand into two rooms at once.
        File.Copy(Path.Combine(rooms, ledger.Things.Values.First(static thing => thing.Name == "magic-wand").Room + ".room"), Path.Combine(rooms, "1.room"));
        Assert.Contains(ledger.Check(), static line => line.StartsWith("There twice") && line.Contains("magic-wand"));
    }

    [Fact]
    public void Doors_hide_a_thing_and_whoever_stands_before_them_does_not()
    {
        using var game = new OpenGame(_folder, "roomfolk");
        var room = game.GoTo("closet");
        var rabbit = room.SaveScene!.GetAll<Draggable>(includeInactive: true).Single(static thing => thing.Name == "rabbit");
        var person = ThingInSight.Find("otto")!;
        // Only x is taken from the rabbit; the person keeps their own height.
        person.Position = new Vector3(rabbit.Transform.Position.x, person.Position.y);

        // A finger would find it at once, were it not for the pictures of the doors.
        rabbit.Transform.Parent!.GameObject.SetActive(true);
        var doors = ThingInSight.Find("clothes-wardrobe/Doors")!.Get<Clickable>()!;
        doors.Enabled = false;
        // The person stands there in both checks, so the answer can change only with the Clickable
        // of the doors.
        Assert.Equal("lies behind Doors", new Reach(game, room).WhyNot(rabbit));

        doors.Enabled = true;
        Assert.Null(new Reach(game, room).WhyNot(rabbit));
    }

    private void Spoil(Action<Func<string, GameObject>> how)
    {
        // Disposed when Spoil returns, so callers count a closed game.
        using var game = new OpenGame(_folder, "roomfolk");
        game.GoTo("bedroom");
        how(static name => ThingInSight.Find(name)!.GameObject);
    }
}
