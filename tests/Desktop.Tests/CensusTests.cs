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
        Spoil(static _ => { });
        Assert.Empty(ledger.Check());

        Spoil(static find =>
        {
            Object.DestroyNow(find("loving-teddy"));
            find("magic-wand").Get<Draggable>()!.Enabled = false;
        });
        Assert.Contains("loving-teddy", Assert.Single(ledger.Check()));

        // Its twin sits in the square.
        Assert.Equal(["loving-teddy: 2 as designed, 1 now.", "magic-wand in the bedroom takes no touch."], Census.Check(_folder));

        var rooms = Path.Combine(Ledger.FamilyOf(_folder)!, SaveManager.RoomsFolderName);
        File.Copy(Path.Combine(rooms, ledger.Things.Values.First(static thing => thing.Name == "magic-wand").Room + ".room"), Path.Combine(rooms, "1.room"));
        Assert.Contains(ledger.Check(), static line => line.StartsWith("There twice") && line.Contains("magic-wand"));
    }

    private void Spoil(Action<Func<string, GameObject>> how)
    {
        using var game = new OpenGame(_folder, "roomfolk");
        game.GoTo("bedroom");
        how(static name => ThingInSight.Find(name)!.GameObject);
    }
}
