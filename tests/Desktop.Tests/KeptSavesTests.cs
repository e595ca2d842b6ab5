/*
 * Unpacks archived saves into a temporary folder, rewrites their build version, opens games on
 * them and asserts who and what is still there. The version given to Unpack chooses the case: the
 * present one, an older one or a newer one. Most tests end in AssertThatEverybodyIsThereOnce,
 * which needs the games before it to be closed. The last test goes the other way: it plays a scene
 * and, on request, packs it as a further archive.
 */
using System.Formats.Tar;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;

namespace Desktop.Tests;

/// <summary>
/// The folder KeptSaves has what players of each version may have on their disks: in the salon a neighbour from the kitchen,
/// a guest from the sister game and a photograph. All later versions must load them.
/// <c>ROOMFOLK_KEEP=yes ./test saves of this version</c> adds those of the present one; one that players have is never made anew.
/// </summary>
[Collection(nameof(Census))]
public sealed class KeptSavesTests : IDisposable
{
    private const string Guest = "marina";
    private const string Neighbour = "mia";
    private const string Photograph = "photograph(Clone)";
    /// <summary>
    /// Unpack also compares with this to know which complaint the game will make.
    /// </summary>
    private const string Newer = "99";

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-kept-").FullName;

    public static TheoryData<string> Kept => [.. Directory.GetFiles(Shelf, "*.tar.br").Select(static file => Path.GetFileName(file))];

    /// <summary>
    /// Each archive comes twice, once for either game being the first to open it.
    /// </summary>
    public static TheoryData<string, bool> KeptAndFirst => [.. from kept in Directory.GetFiles(Shelf, "*.tar.br") from isSisterFirst in new[] { false, true } select (Path.GetFileName(kept), isSisterFirst)];

    /// <summary>
    /// Three levels above the build output, so that Pack writes where the archives are kept and not
    /// into a folder that a build may replace.
    /// </summary>
    private static string Shelf => Path.Combine(AppContext.BaseDirectory, "..", "..", "..", "KeptSaves");

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>Their version is passed off as the present one: what is proved is that their files can still be read.</summary>
    [Theory]
    [MemberData(nameof(Kept))]
    public void Kept_saves_are_found_as_they_were_left(string kept)
    {
        Unpack(kept, buildVersion: "");
        using (var game = new OpenGame(_folder, "roomfolk"))
        {
            var salon = game.GoTo("salon").SaveScene!;
            // A superset, since others may be in the salon too; these three must be.
            Assert.Superset(new HashSet<string> { "coco", Neighbour, Guest }, salon.GetAll<CharacterController>().Select(static person => person.Name).ToHashSet());
            Assert.Equal("photograph", ThingInSight.Find(Photograph + "/Look")!.Get<SpriteRenderer>()!.Sprite!.Texture.Name);
            // Whoever moved to the salon must not have stayed behind in the kitchen as well.
            Assert.DoesNotContain(game.GoTo("kitchen").SaveScene!.GetAll<CharacterController>(), static person => person.Name == Neighbour);
        }

        AssertThatEverybodyIsThereOnce();
    }

    /// <summary>A raised build version has the rooms of all games start afresh.</summary>
    [Theory]
    [MemberData(nameof(KeptAndFirst))]
    public void Kept_saves_lose_nobody_when_the_rooms_start_afresh(string kept, bool isSisterFirst)
    {
        Unpack(kept, buildVersion: "older");
        // The sister game then meets the older version first, and the people of the other game
        // must survive that too.
        if (isSisterFirst) using (var sister = new OpenGame(_folder, "merfolk")) sister.GoTo("reef");

        using (var game = new OpenGame(_folder, "roomfolk"))
        {
            // Afresh means that the neighbour is back in the kitchen and the photograph, which
            // belongs to no room's beginning, is gone.
            Assert.Contains(game.GoTo("kitchen").SaveScene!.GetAll<CharacterController>(), static person => person.Name == Neighbour);
            game.GoTo("salon");
            Assert.Null(ThingInSight.Find(Photograph));
        }

        AssertThatEverybodyIsThereOnce();
    }

    [Theory]
    [InlineData("roomfolk")]
    [InlineData("merfolk")]
    public void Kept_saves_of_a_newer_version_stay_as_they_are(string game)
    {
        Unpack(Kept.Last(), Newer);
        RealProgram.LetScriptsOpen(_folder);
        // The script lies beside the data folder, not in it, so it does not count among the files
        // compared.
        File.WriteAllText(Path.Combine(_folder, "script.txt"), "2 tap door-to-play\n6 key escape\n9 tap Banner\n13 tap door-to-play\n17 quit");
        var files = Files();
        RealProgram.Play(_folder, "--headless", "--script", "script.txt", "--data", _folder, "--game", game);
        // Path and hash of each file are compared in order, so one that was added, removed or
        // altered by a single byte fails the test.
        Assert.Equal(files, Files());

        string[] Files() => [.. Directory.GetFiles(Path.Combine(_folder, "data"), "*", SearchOption.AllDirectories).Order().Select(static path => $"{path} {Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(path)))}")];
    }

    [Fact]
    public void Kept_saves_are_not_mistaken_for_the_copies_that_a_cloud_has_made()
    {
        Unpack(Kept.Last(), buildVersion: "");
        foreach (var folder in (string[])[SaveManager.RoomsFolderName, SaveManager.SharableObjectsFolderName])
        {
            // The words go before the extension: "1.room" is joined by "1 (conflicted copy).room".
            // GetFiles has returned its whole list before the first copy is made, so no copy is
            // copied again.
            foreach (var file in Directory.GetFiles(Path.Combine(Ledger.FamilyOf(_folder)!, folder))) File.Copy(file, file.Insert(file.LastIndexOf('.'), " (conflicted copy)"));
        }

        using (var game = new OpenGame(_folder, "roomfolk"))
        {
            // Both rooms and the drawer are used while the copies lie beside the real files, so a
            // copy taken for real would show as somebody doubled.
            game.GoTo("salon");
            game.GoTo("kitchen");
            game.TakeOutOfDrawer(Neighbour);
        }

        AssertThatEverybodyIsThereOnce();
    }

    [Fact]
    public void The_saves_of_this_version_can_be_kept()
    {
        // The guest is from the sister game, which therefore plays in this folder before the
        // drawer is asked for her.
        using (var sister = new OpenGame(_folder, "merfolk")) sister.GoTo("reef");

        string version;
        using (var game = new OpenGame(_folder, "roomfolk"))
        {
            // The kitchen is visited first, so that the neighbour leaves a room that has already
            // been opened.
            game.GoTo("kitchen");
            game.GoTo("salon");
            game.TakeOutOfDrawer(Neighbour);
            game.Play("0 look photo-booth\n1 move 0 0");
            game.TakeOutOfDrawer(Guest);
            // The guest is dragged to the seat and let go at 1 s, the button is tapped at 2 s, and
            // at 4 s the look needs the finished photograph.
            game.Play($"0 down {Guest}\n0.5 move photo-booth/Place to sit\n1 up\n2 tap photo-booth/Button\n4 look {Photograph}");
            // Read while the game is open, for the manager is looked up in the running game;
            // packing waits until it is closed.
            version = ManagerRunner.FindManager<SaveManager>()!.BuildVersion;
        }

        // Without the variable the scene is still played, which proves that it can be, but no
        // archive is written.
        if (Environment.GetEnvironmentVariable("ROOMFOLK_KEEP") is not null) Pack(Path.Combine(Shelf, $"version-{version}.tar.br"));
    }

    /// <summary>Without the asset file, which is megabytes of pictures that the game has anyway: it is rebuilt from its short copy.</summary>
    private void Pack(string file)
    {
        // Disposal runs in reverse order: the archive writes its end before the compression
        // beneath it is closed.
        using var packed = new BrotliStream(File.Create(file), CompressionLevel.SmallestSize);
        using var archive = new TarWriter(packed, TarEntryFormat.Ustar);
        var family = Directory.GetFiles(Ledger.FamilyOf(_folder)!, "*", SearchOption.AllDirectories).Where(static path => Path.GetFileName(path) != SaveManager.IdentifierManagerFileName);
        foreach (var path in family.Concat(Directory.GetFiles(_folder, "preferences.json", SearchOption.AllDirectories)).Order())
        {
            // Relative paths with forward slashes let the archive be unpacked into any folder on
            // any system.
            archive.WriteEntry(path, Path.GetRelativePath(_folder, path).Replace('\\', '/'));
        }
    }

    /// <param name="kept">The archive.</param>
    /// <param name="buildVersion">What all records shall say. Empty counts as the present one.</param>
    private void Unpack(string kept, string buildVersion)
    {
        // Announced before any game opens. Archives lack the identifier file, so opening one
        // brings the complaint about rebuilding; with a newer version the game complains of that
        // instead.
        Complaints.Expect(buildVersion == Newer ? "has saves of a newer version of the game" : SaveManager.IdentifierManagerFileName + " was damaged or missing and has been rebuilt");
        using var archive = new BrotliStream(File.OpenRead(Path.Combine(Shelf, kept)), CompressionMode.Decompress);
        TarFile.ExtractToDirectory(archive, _folder, overwriteFiles: false);
        // Both games and their common save each carry a version, and all three must agree for the
        // case to be the one intended.
        foreach (var file in (string[])["roomfolk/GameData.json", "merfolk/GameData.json", SaveManager.CommonSaveFileName])
        {
            var path = Path.Combine(Ledger.FamilyOf(_folder)!, file);
            var record = JsonNode.Parse(File.ReadAllText(path))!;
            record[nameof(CommonData.BuildVersion)] = buildVersion;
            File.WriteAllText(path, record.ToJsonString());
        }
    }

    private void AssertThatEverybodyIsThereOnce()
    {
        using (var sister = new OpenGame(_folder, "merfolk"))
        {
            sister.GoTo("reef");
            var people = sister.PeopleInDrawer().Select(static person => person.Name).ToList();
            // Distinct finds people who are doubled, the superset below those who are lost.
            Assert.Distinct(people);
            Assert.Superset(new HashSet<string> { "coco", Neighbour, Guest }, people.ToHashSet());
        }

        // Counted only after the sister game is closed, so that what it wrote is checked too.
        Assert.Empty(new Ledger(_folder).Check());
    }
}
