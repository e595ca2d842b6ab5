/*
 * Checks where a game's files may lie and what happens when the disk holds something unexpected.
 * xUnit builds a new instance for each case, so each one starts with an empty temporary folder
 * that Dispose removes. Tests often lay out files first and then construct a Platform.Storage,
 * because the constructor is what tidies up; a second instance on the same folder shows what has
 * really reached the disk. The last tests exercise SafeFile directly, which replaces files and
 * repeats moves that are briefly refused.
 */
namespace Platform.Tests.Storage;

public sealed class StorageTests : IDisposable
{
    private readonly TemporaryFolder _folder = new();

    public void Dispose() => _folder.Dispose();

    [Theory]
    [InlineData("7_icon.png", true)]
    [InlineData("Küche 2.png", true)]
    [InlineData("console", true)]
    [InlineData("", false)]
    [InlineData(".", false)]
    [InlineData("..", false)]
    [InlineData("../../etc/passwd", false)]
    [InlineData("a/b", false)]
    [InlineData("a\\b", false)]
    [InlineData("C:a", false)]
    [InlineData("a\0b", false)]
    [InlineData("a\nb", false)]
    [InlineData("a.", false)]
    [InlineData("a ", false)]
    [InlineData("NUL", false)]
    [InlineData("com1.png", false)]
    public void Names_from_outside_stay_in_their_folder(string name, bool isGood)
    {
        // The folder ends in a separator, yet the parent of the result must equal the plain path
        // without one. Names such as C:a, NUL and a\b are refused on every system, not just on
        // Windows, while console passes because only its beginning resembles a device name.
        var folder = _folder["cache" + Path.DirectorySeparatorChar];
        if (isGood) Assert.Equal(_folder["cache"], Path.GetDirectoryName(Platform.Storage.CachePath(folder, name)));
        else Assert.Throws<ArgumentException>(() => Platform.Storage.CachePath(folder, name));
    }

    [Fact]
    public void A_long_name_is_refused_before_a_disk_does()
    {
        // The limit is 120 characters: this call passes by not throwing, and one character more is
        // refused.
        Platform.Storage.CachePath(_folder.Path, new string('a', 120));
        Assert.Throws<ArgumentException>(() => Platform.Storage.CachePath(_folder.Path, new string('a', 121)));
    }

    [Fact]
    public void Sister_games_meet_in_the_folder_of_their_group()
    {
        var one = new Platform.Storage(_folder.Path, "zorvi1");
        var two = new Platform.Storage(_folder.Path, "zorvi2");

        Assert.NotEqual(one.PersistentFolder, two.PersistentFolder);
        Assert.Equal(one.GroupFolder("family"), two.GroupFolder("family"));
        // A group's folder sits directly under data, beside those of the games, so its path
        // depends on the group's name and not on the game's.
        Assert.Equal(_folder[Path.Combine("data", "family")], one.GroupFolder("family"));
        Assert.Throws<ArgumentException>(() => one.GroupFolder(""));
    }

    [Fact]
    public void A_new_folder_is_the_players_alone_and_an_old_one_stays_as_open_as_it_is()
    {
        if (OperatingSystem.IsWindows()) return;

        const UnixFileMode own = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;
        // These are modes 700 and 755. Creation is subject to the umask, so the old folder gets
        // its full mode under the common umask 022, which takes away only write rights.
        const UnixFileMode open = own | UnixFileMode.GroupRead | UnixFileMode.GroupExecute | UnixFileMode.OtherRead | UnixFileMode.OtherExecute;
        Directory.CreateDirectory(_folder["old"], open);
        foreach (var folder in (string[])["new", "old"]) _ = new Platform.Storage(_folder[folder], "game");
        Assert.Equal((own, open), (File.GetUnixFileMode(_folder["new"]), File.GetUnixFileMode(_folder["old"])));
    }

    [Fact]
    public void Preferences_come_back_and_a_broken_file_is_kept_aside()
    {
        var preferences = new Platform.Storage(_folder.Path, "game").Preferences;
        preferences.Set("coins", 3);
        preferences.Set("name", "Mia \"Ä\"");
        preferences.Set("gone", 1);
        preferences.Delete("gone");
        preferences.Flush();

        // A fresh instance has to read the file, so the values below come from the disk and not
        // from the first object's memory.
        var storage = new Platform.Storage(_folder.Path, "game");
        preferences = storage.Preferences;
        Assert.Equal((3, "Mia \"Ä\"", false), (preferences.GetInt("coins"), preferences.GetString("name"), preferences.Has("gone")));
        Assert.Equal(("-", 7), (preferences.GetString("coins", "-"), preferences.GetInt("gone", 7)));

        File.WriteAllText(Path.Combine(storage.PersistentFolder, "preferences.json"), "{\"coins\": 3,");
        // The text breaks off after a complete entry, yet coins is not salvaged: the whole file
        // counts as unreadable, is set aside and the preferences start empty. The complaint is
        // announced before the constructor that causes it.
        Complaints.Expect("preferences.json could not be read");
        Assert.False(new Platform.Storage(_folder.Path, "game").Preferences.Has("coins"));
        Assert.Single(Directory.GetFiles(storage.PersistentFolder, "*.unreadable-1"));

        // Nobody waits until so much is read.
        using (var endless = File.Create(Path.Combine(storage.PersistentFolder, "preferences.json"))) endless.SetLength(3_000_000_000);
        Assert.False(new Platform.Storage(_folder.Path, "game").Preferences.Has("coins"));
        // The first broken copy is still there, so this one gets the next number instead of
        // overwriting it.
        Assert.Single(Directory.GetFiles(storage.PersistentFolder, "*.unreadable-2"));
    }

    [Fact]
    public void Links_and_pipes_among_the_saves_are_renamed_and_what_they_led_to_is_left_alone()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Links need rights there, and pipes are no files.");
        var outside = Directory.CreateDirectory(_folder["outside"]);
        File.WriteAllText(_folder["outside/diary"], "mine");
        var files = Directory.CreateDirectory(_folder["saves/data/game/files"]).FullName;
        // Each obstacle sits where the game wants a file or folder of its own: a link to a file, a
        // link to a folder, a link to nothing, and two pipes, on which a plain read would wait for
        // a writer.
        File.CreateSymbolicLink(_folder["saves/data/device-id"], _folder["outside/diary"]);
        Directory.CreateSymbolicLink(_folder["saves/cache"], outside.FullName);
        Directory.CreateSymbolicLink(_folder["saves/data/nowhere"], _folder["missing"]);
        System.Diagnostics.Process.Start("mkfifo", [Path.Combine(files, "preferences.json"), _folder["saves/settings.json"]]).WaitForExit();

        Complaints.Expect("The game does without, and has renamed it");
        var storage = new Platform.Storage(_folder["saves"], "game");
        storage.Preferences.Set("coins", 3);
        storage.Preferences.Flush();
        // A second start finds nothing more to rename; otherwise the list at the end would hold
        // further entries.
        _ = new Platform.Storage(_folder["saves"], "game");
        using (var stage = new Stage { Storage = storage }) Assert.Equal(32, stage.Device.Id.Length);
        // The pipe at the settings path keeps its name, since it is missing from the list below.
        // Reading it must give an empty text instead of waiting.
        Assert.Equal("", SafeFile.ReadText(storage.SettingsFile));
        Assert.Equal(3, new Platform.Storage(_folder["saves"], "game").Preferences.GetInt("coins"));
        Assert.Equal("mine", File.ReadAllText(_folder["outside/diary"]));
        // Still just the diary: nothing was written through the cache link.
        Assert.Single(outside.GetFileSystemInfos());
        Assert.Equal(["cache.stray-1", "data/device-id.stray-1", "data/game/files/preferences.json.stray-1", "data/nowhere.stray-1"],
            Directory.GetFileSystemEntries(_folder["saves"], "*.stray-*", SearchOption.AllDirectories).Select(path => Path.GetRelativePath(_folder["saves"], path)).Order(StringComparer.Ordinal));
    }

    [Fact]
    public void What_lies_too_deep_to_be_looked_at_keeps_nobody_out_and_half_written_files_go()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "A path may be as long as it likes there.");
        var (data, inner) = (Directory.CreateDirectory(_folder["data"]).FullName, Directory.CreateDirectory(_folder["inner"]).FullName);
        // One branch is 30 names of 100 letters with 29 separators, 3029 characters. Moving the
        // second branch below the first gives paths of over 6000, more than the 4096 Linux accepts
        // in one call, which is why the tree is built in two halves.
        var deep = string.Join('/', Enumerable.Repeat(new string('a', 100), 30));
        Directory.CreateDirectory(Path.Combine(data, deep));
        Directory.CreateDirectory(Path.Combine(inner, deep));
        Directory.Move(inner, Path.Combine(data, deep, "b"));
        try
        {
            var (old, young) = (SafeFile.Beside(Path.Combine(data, "records.json")), SafeFile.Beside(Path.Combine(data, "choices.json")));
            File.WriteAllText(old, "{");
            // Age decides: the half-written file from an hour ago is removed at the start, the one
            // just made stays.
            File.SetLastWriteTimeUtc(old, DateTime.UtcNow.AddHours(-1));
            File.WriteAllText(young, "{");

            _ = new Platform.Storage(_folder.Path, "game");
            Assert.Equal([young], Directory.GetFiles(data));
        }
        finally
        {
            // Taken apart again even after a failure, so that the temporary folder can be deleted
            // by paths of a length the system accepts.
            Directory.Move(Path.Combine(data, deep, "b"), inner);
        }
    }

    [Fact]
    public void A_replacement_is_whole_or_does_not_happen()
    {
        File.WriteAllText(_folder["new"], "new");
        File.WriteAllText(_folder["room"], "old");

        SafeFile.Replace(_folder["new"], _folder["room"]);
        Assert.Equal("new", File.ReadAllText(_folder["room"]));

        // A folder in the way cannot be replaced: both stay, and nothing is left over.
        File.WriteAllText(_folder["newer"], "newer");
        Directory.CreateDirectory(_folder["folder/inside"]);
        Assert.ThrowsAny<Exception>(() => SafeFile.Replace(_folder["newer"], _folder["folder"]));
        Assert.ThrowsAny<Exception>(() => SafeFile.Write(_folder["folder"], "text"));
        // The name new is gone because its file was moved, not copied, and no helper file of the
        // failed Write remains.
        Assert.Equal(["newer", "room"], _folder.Names);
    }

    [Fact]
    public void What_somebody_reads_for_a_moment_is_moved_all_the_same()
    {
        // The error code, which differs by system, is what marks a file as briefly in use. The
        // plain IOException below lacks it and must come through after a single try.
        var held = new IOException("Somebody reads it.", OperatingSystem.IsWindows() ? unchecked((int)0x80070020) : OperatingSystem.IsLinux() ? 11 : 35);
        Assert.Equal(2, TriesUntilMoved(held, refusals: 1));
        Assert.Equal(1, TriesUntilMoved(new IOException("The disk is full."), refusals: 1));
        if (!OperatingSystem.IsWindows()) Assert.Equal(1, TriesUntilMoved(new UnauthorizedAccessException(), refusals: 1));

        // Held for good, it is given up.
        Assert.NotEqual(1, TriesUntilMoved(held, refusals: int.MaxValue));
    }

    /// <summary>
    /// Counts how often Insist runs an action that throws for the first given number of tries. With
    /// one refusal the first try throws and the second succeeds, giving 2 if Insist repeats and 1
    /// if it does not. The filter compares references, so Insist must let the very same exception
    /// out; any other fails the test.
    /// </summary>
    private static int TriesUntilMoved(Exception refusal, int refusals)
    {
        var tries = 0;
        try
        {
            SafeFile.Insist(() =>
            {
                if (++tries <= refusals) throw refusal;
            });
        }
        catch (Exception error) when (error == refusal)
        {
            // It has given up.
        }

        return tries;
    }
}
