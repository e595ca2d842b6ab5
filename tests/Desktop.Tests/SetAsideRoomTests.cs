using FastSerializer;
using Framework.Core.Managers;

namespace Desktop.Tests;

/// <summary>The file of a room is spoilt, so the game sets it aside and shows the room as designed.</summary>
[Collection(nameof(Census))]
public sealed class SetAsideRoomTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-aside-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <param name="spoilt">The room.</param>
    /// <param name="isKilled">The game ends without a save while it shows the room anew.</param>
    [Theory]
    [InlineData("salon", false)] // has a guest, and one of its own people has gone out
    [InlineData("salon", true)]
    [InlineData("menu", false)] // has those who wait in the drawer, of whom one has moved into the garden
    [InlineData("garden", false)] // fetches somebody from the drawer at a first visit
    public void Nobody_is_lost_and_nobody_is_there_twice(string spoilt, bool isKilled)
    {
        Dictionary<int, string> people;
        using (var game = new OpenGame(_folder, "roomfolk"))
        {
            game.GoTo("garden");
            game.GoTo("kitchen");
            game.GoTo("salon");
            game.TakeOutOfDrawer("mia");
            game.GoTo("kitchen");
            game.TakeOutOfDrawer("coco");
            people = game.PeopleInDrawer().ToDictionary(OpenGame.NumberOf, static person => person.Name);
        }

        var file = Path.Combine(Ledger.FamilyOf(_folder)!, SaveManager.RoomsFolderName, spoilt.GetInt32Hash() + SaveManager.RoomExtension);
        File.WriteAllBytes(file, File.ReadAllBytes(file)[..50_000]);
        var told = Complaints.Expect(Path.GetFileNameWithoutExtension(file));
        using (var game = new OpenGame(_folder, "roomfolk"))
        {
            game.GoTo(spoilt);
            if (!isKilled) game.GoTo("kitchen");
            game.IsKilled = isKilled;
        }

        var times = told.Count;
        using (var game = new OpenGame(_folder, "roomfolk"))
        {
            foreach (var room in new[] { "kitchen", "salon", "garden" })
            {
                game.GoTo(room);
                Assert.Equal(people.Values.Order(), game.PeopleInDrawer().Select(static person => person.Name).Order());
            }

            // Not somebody of her name, but she herself, with what she wore.
            Assert.Equal("mia", people[OpenGame.NumberOf(game.PeopleInDrawer().Single(static person => person.Name == "mia"))]);
        }

        Assert.Equal(times, told.Count);
        Assert.All(new Ledger(_folder).Check(), static complaint => Assert.EndsWith("was set aside.", complaint));
    }

    [Fact]
    public void Without_the_asset_file_and_its_copy_rooms_are_as_new_and_whole()
    {
        using (var game = new OpenGame(_folder, "roomfolk")) game.GoTo("kitchen");

        Complaints.Expect("without it no room can be read");
        Complaints.Expect("could not be read and is now");
        foreach (var file in Directory.GetFiles(Ledger.FamilyOf(_folder)!, SaveManager.IdentifierManagerFileName + "*")) File.Delete(file);
        for (var i = 0; i < 2; i++)
        {
            using var game = new OpenGame(_folder, "roomfolk");
            game.GoTo("kitchen");
            Assert.NotNull(ThingInSight.Find("fridge"));
        }

        Assert.All(new Ledger(_folder).Check(), static complaint => Assert.EndsWith("was set aside.", complaint));
    }

    /// <summary>What was open then is written to nobody's use. Windows does not let it go.</summary>
    [Fact]
    public void Rooms_are_whole_when_somebody_has_cleared_the_folder_away_during_play()
    {
        if (OperatingSystem.IsWindows()) return;

        using (var game = new OpenGame(_folder, "roomfolk"))
        {
            game.GoTo("salon");
            game.GoTo("kitchen");

            // At one stroke, for the game may be writing into it.
            var away = _folder + "-away";
            Directory.Move(Path.Combine(_folder, "data"), away);
            Directory.Delete(away, recursive: true);
            game.GoTo("salon");
        }

        // A reference that leads to nothing would be complained of.
        using (var game = new OpenGame(_folder, "roomfolk"))
        {
            game.GoTo("kitchen");
            game.GoTo("salon");
        }

        Assert.Empty(new Ledger(_folder).Check());
    }

    [Theory]
    [InlineData("salon", false)]
    [InlineData("salon", true)]
    [InlineData("kitchen", false)]
    public void A_room_that_cannot_be_read_for_a_while_costs_nobody(string held, bool isClosedMeanwhile)
    {
        List<string> people;
        using (var game = new OpenGame(_folder, "roomfolk"))
        {
            game.GoTo("kitchen");
            game.GoTo("salon");
            game.TakeOutOfDrawer("mia");
            people = [.. game.PeopleInDrawer().Select(static person => person.Name).Order()];
        }

        var file = Path.Combine(Ledger.FamilyOf(_folder)!, SaveManager.RoomsFolderName, held.GetInt32Hash() + SaveManager.RoomExtension);
        var before = File.ReadAllBytes(file);
        Complaints.Expect(file);
        var unreadable = new FileStream(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
        var open = new OpenGame(_folder, "roomfolk");
        open.GoTo("salon");
        open.GoTo("kitchen");
        if (isClosedMeanwhile)
        {
            open.Dispose();
            unreadable.Dispose();
            Assert.Equal(before, File.ReadAllBytes(file));
            open = new OpenGame(_folder, "roomfolk");
        }

        unreadable.Dispose();
        using (open)
        {
            open.GoTo("salon");
            open.GoTo("kitchen");
            Assert.Equal(people, open.PeopleInDrawer().Select(static person => person.Name).Order());
        }

        Assert.Empty(new Ledger(_folder).Check());
    }

    /// <summary>Pip lives in the bedroom, and is carried from the drawer in the street to the kitchen.</summary>
    /// <param name="isShort">The file can be read again as soon as the game has said that it cannot.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_is_carried_away_while_nobody_may_read_his_old_room_is_there_once(bool isShort)
    {
        using (var game = new OpenGame(_folder, "roomfolk"))
        {
            game.GoTo("bedroom");
            game.GoTo("kitchen");
            game.GoTo("street");
        }

        var file = Path.Combine(Ledger.FamilyOf(_folder)!, SaveManager.RoomsFolderName, "bedroom".GetInt32Hash() + SaveManager.RoomExtension);
        Complaints.Expect(file);
        var ledger = new Ledger(_folder);
        Assert.Empty(ledger.Check());
        using (var game = new OpenGame(_folder, "roomfolk"))
        {
            game.GoTo("street");
            game.TakeOutOfDrawer("pip");
            var unreadable = new FileStream(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
            if (isShort) OpenGame.Rooms.OnSaveTrouble += _ => unreadable.Dispose();
            game.Play(CuedGame.Carry("pip", "door-to-kitchen") + "6 up\n7 move 0 0");
            Assert.Equal("kitchen", OpenGame.Rooms.CurrentRoom!.Name);
            unreadable.Dispose();
            game.GoTo("street");
            game.GoTo("kitchen");
        }

        Assert.Empty(ledger.Check());
        Assert.Equal(isShort ? "kitchen".GetInt32Hash() : "bedroom".GetInt32Hash(), ledger.Things.Values.Single(static thing => thing.Name == "pip").Room);
    }
}
