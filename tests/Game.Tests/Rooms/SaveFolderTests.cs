/*
 * Drives FileSandbox through commits, many of them cut short, and reads the outcome with a fresh
 * FileSandbox on the same folder, as the next game would. Writes and deletes are gathered until
 * MoveFiles; that lays down new content in ".next" files, writes Commit.journal, and then moves
 * the files to their places. The journal decides: without it the old files count, with it the new
 * ones, and the next Lock finishes the work. DyingSteps takes the place of the disk steps and
 * stops them after Left of them. Change and State give several tests the same four changes and a
 * text to compare.
 */
using Framework.Core;
using Framework.Core.Managers;

namespace Game.Tests.Rooms;

/// <summary>A commit lands whole or not at all, wherever the game dies and whatever the disk says.</summary>
public sealed class SaveFolderTests : IDisposable
{
    private static readonly TimeSpan s_pause = TimeSpan.FromMilliseconds(1);

    private readonly string _root = Directory.CreateTempSubdirectory("roomfolk-test-").FullName;

    public void Dispose() => Directory.Delete(_root, recursive: true);

    [Fact]
    public void The_view_shows_what_the_next_commit_will_bring()
    {
        // Each file put on the disk holds its own name, so "old" as content means untouched. In
        // the view the second write to "old" wins and "gone" is missing, while the disk stays as
        // it was until a commit.
        PutOnDisk("old", "gone");
        var files = new FileSandbox(_root);
        files.Write(At("new"), "n"u8);
        files.Delete(At("gone"));
        files.Write(At("old"), "1"u8);
        files.Write(At("old"), "2"u8);

        Assert.Equal(["new", "old"], Names(files));
        Assert.Equal("2", Text(files, "old"));
        Assert.False(files.Exists(At("gone")));
        Assert.Equal("old", File.ReadAllText(At("old")));

        files.ResetList();
        Assert.Equal(["gone", "old"], Names(files));
    }

    /// <summary>
    /// WriteTogether takes back just what its own action gathered and lets the exception through:
    /// "kept", written before, remains, though the action deleted it.
    /// </summary>
    [Fact]
    public void Whoever_fails_half_way_has_changed_nothing()
    {
        var files = new FileSandbox(_root);
        files.Write(At("kept"), "k"u8);
        Assert.Throws<InvalidCastException>(() => files.WriteTogether(() =>
        {
            files.Write(At("half"), "h"u8);
            files.Delete(At("kept"));
            throw new InvalidCastException();
        }));
        Assert.Equal(["kept"], Names(files));
    }

    /// <summary>Two new files, a replaced one, a deleted one and the journal: so many steps are taken at most.</summary>
    public static TheoryData<int, bool> StopPoints => [.. from step in Enumerable.Range(0, 12) from torn in new[] { false, true } select (step, torn)];

    /// <summary>
    /// With 0 to 3 steps the game dies at one of the three new files or at the journal, and the old
    /// state counts. From 4 on the journal is whole and the new state counts. A torn step leaves
    /// half a file first, which must not pass for a whole one.
    /// </summary>
    [Theory]
    [MemberData(nameof(StopPoints))]
    public void A_game_that_dies_while_saving_leaves_all_old_or_all_new(int step, bool torn)
    {
        PutOnDisk("replaced", "deleted");
        var steps = new DyingSteps { Left = step, IsTorn = torn };
        var files = new FileSandbox(_root, steps);
        Change(files);
        Assert.True(files.MoveFiles());
        files.Settle();

        var next = new FileSandbox(_root);
        // Taking the lock finishes or discards what the dead game left, so it comes before State,
        // and no ".next" file or journal may remain.
        using (next.Lock(s_pause)) Assert.Contains(State(next), new[] { "deleted=deleted replaced=replaced", "first=1 replaced=3 second=2" });
        Assert.DoesNotContain(Directory.GetFiles(_root, "*", SearchOption.AllDirectories), file => file.EndsWith(".next") || file.EndsWith(".journal"));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    [InlineData(4)]
    [InlineData(6)]
    public void What_the_disk_refuses_goes_with_the_next_commit(int step)
    {
        PutOnDisk("replaced", "deleted");
        var steps = new DyingSteps { Left = step, IsFull = true };
        var files = new FileSandbox(_root, steps);
        var troubles = new List<SaveTrouble>();
        files.OnTrouble += troubles.Add;
        Change(files);
        Complaints.Expect("The disk is full");
        files.MoveFiles();
        Assert.Equal("first=1 replaced=3 second=2", State(files));
        Assert.Contains(SaveTrouble.DiskRefuses, troubles);

        // The disk has room again. The gathered changes must still be there to go with this
        // commit, and None as the last trouble tells that saving works once more.
        steps.Left = int.MaxValue;
        Assert.True(files.MoveFiles());
        files.Settle();
        Assert.Equal("first=1 replaced=3 second=2", State(new FileSandbox(_root)));
        Assert.False(files.HasPending);
        Assert.Equal(SaveTrouble.None, troubles[^1]);
    }

    /// <summary>
    /// A GameDied is no IOException, so it must not be told as SaveTrouble: the handler fails the
    /// test if it is. It goes to the log once, and the write stays pending.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_mistake_in_the_game_is_not_put_down_to_the_disk(bool whileCounting)
    {
        var files = new FileSandbox(_root, new DyingSteps { Left = whileCounting ? int.MaxValue : 0 });
        files.OnTrouble += trouble => Assert.Fail($"{trouble}");
        if (whileCounting) files.OnCommitting += static () => throw GameDied.Told();
        files.Write(At("kept"), "k"u8);
        var told = new List<Exception?>();
        Log.OnWritten += Listen;
        try
        {
            files.MoveFiles();
            Assert.Equal("kept=k", State(files));
        }
        finally
        {
            Log.OnWritten -= Listen;
        }

        Assert.IsType<GameDied>(Assert.Single(told));
        Assert.True(files.HasPending);

        void Listen(LogEntry entry) => told.Add(entry.Error);
    }

    [Theory]
    [InlineData("replace ../stolen")]
    [InlineData("delete ../kept")]
    [InlineData("delete no\0name")]
    public void A_journal_of_files_that_cannot_be_the_folders_is_passed_over(string entry)
    {
        var inner = Path.Combine(_root, "family");
        Directory.CreateDirectory(inner);
        PutOnDisk("kept");
        File.WriteAllText(At("stolen.next"), "x");
        // The checksum is right, so that the journal is turned down for the names in it and not as
        // a damaged one. "stolen.next" lies ready, so that an obeyed "replace" would show.
        var sum = Convert.ToHexString(System.Security.Cryptography.SHA256.HashData(System.Text.Encoding.UTF8.GetBytes(entry)));
        File.WriteAllText(Path.Combine(inner, "Commit.journal"), $"{sum}\n{entry}");

        using (new FileSandbox(inner).Lock(s_pause)) Assert.True(File.Exists(At("kept")));
        Assert.False(File.Exists(At("stolen")));
    }

    /// <summary>The steps before the death: three files and the journal, and then some replacements.</summary>
    [Theory]
    [InlineData(4, "second", "deleted=deleted replaced=replaced")]
    [InlineData(5, "second", "first=1 replaced=3")]
    [InlineData(5, "replaced", "first=1 replaced=replaced second=2")]
    public void A_new_file_that_the_disk_has_lost_does_not_take_the_old_ones_place(int step, string lost, string expected)
    {
        PutOnDisk("replaced", "deleted");
        var files = new FileSandbox(_root, new DyingSteps { Left = step });
        Change(files);
        Assert.True(files.MoveFiles());
        files.Settle();
        // After four steps nothing has been moved yet, so the whole commit can be given up. After
        // five "first" is in its place and there is no way back: the rest goes on, and just the
        // lost file is left out.
        File.WriteAllText(At(lost + ".next"), "?");
        Complaints.Expect($"the disk has lost {At(lost)}");

        var next = new FileSandbox(_root);
        using (next.Lock(s_pause)) Assert.Equal(expected, State(next));
    }

    /// <summary>Two files are in use, as by a backup, during one game and a part of the next. That one then dies after so many steps.</summary>
    [Theory]
    [InlineData(0, "held=1 replaced=1")]
    [InlineData(1, "held=1 replaced=1")]
    [InlineData(2, "held=1 replaced=1")]
    [InlineData(5, "held=1 replaced=1")]
    [InlineData(6, "held=2 replaced=2")]
    [InlineData(7, "held=2 replaced=2")]
    [InlineData(9, "held=2 replaced=2")]
    public void What_cannot_reach_its_place_yet_is_there_for_the_next_game(int step, string expected)
    {
        Complaints.Expect("is held");
        PutOnDisk("held", "deleted", "replaced");
        string[] held = [At("held"), At("deleted")];
        var first = new FileSandbox(_root, new DyingSteps { Held = held });
        first.Write(At("held"), "1"u8);
        first.Write(At("replaced"), "1"u8);
        first.Delete(At("deleted"));
        first.MoveFiles();
        // The commit counts although "held" still has its old content on the disk: the new one
        // waits beside it, and the view reads it there.
        Assert.Equal("held=1 replaced=1", State(first));
        Assert.True(first.HasPending);
        Assert.Equal("held", File.ReadAllText(At("held")));

        var steps = new DyingSteps { Held = held };
        var second = new FileSandbox(_root, steps);
        Assert.Null(second.Lock(s_pause));
        Assert.Equal("held=1 replaced=1", State(second));
        second.Write(At("held"), "2"u8);
        second.Write(At("replaced"), "2"u8);
        Assert.False(second.MoveFiles());

        (steps.Held, steps.Left) = ([], step);
        // Up to five steps leave the values of the first game, six or more bring those of the
        // second; there is no mixture such as "held=2 replaced=1".
        try
        {
            second.MoveFiles();
            second.Settle();
        }
        catch (GameDied death)
        {
            // Told has announced one complaint of this name, so a death that gets out of MoveFiles
            // is logged here to match it.
            Log.Error(death);
        }

        var third = new FileSandbox(_root);
        using (third.Lock(s_pause)) Assert.Equal(expected, State(third));
        Assert.Equal(["held", "replaced"], Directory.GetFiles(_root).Select(Path.GetFileName).Where(static name => name != SaveManager.LockFileName).Order());
    }

    /// <summary>The game dies after so many steps: before its journal, right after it, or with a part of the work done.</summary>
    [Theory]
    [InlineData(3, "deleted=deleted replaced=replaced")]
    [InlineData(4, "first=1 replaced=3 second=2")]
    [InlineData(6, "first=1 replaced=3 second=2")]
    public void What_is_still_on_its_way_counts_also_for_a_game_that_cannot_have_the_lock(int step, string expected)
    {
        PutOnDisk("replaced", "deleted");
        var files = new FileSandbox(_root, new DyingSteps { Left = step });
        Change(files);
        Assert.True(files.MoveFiles());
        files.Settle();

        Complaints.Expect("in use by another game");
        var next = new FileSandbox(_root);
        using (new FileStream(At(SaveManager.LockFileName), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            Assert.Null(next.Lock(s_pause));
            Assert.Equal(expected, State(next));
            next.Write(At("second"), "later"u8);
        }

        Assert.True(next.MoveFiles());
        next.Settle();
        // The late write to "second" joins or replaces what was on its way: after three steps
        // "deleted=deleted replaced=replaced second=later", after four "first=1 replaced=3
        // second=later".
        Assert.Equal(expected.Replace(" second=2", "") + " second=later", State(new FileSandbox(_root)));
    }

    /// <summary>Otherwise the game would take its own save for a sister's, whose count is on the disk as well.</summary>
    [Fact]
    public void A_save_counts_though_somebody_has_its_journal_in_hand()
    {
        Complaints.Expect("is held");
        PutOnDisk("replaced", "deleted");
        // Held bars replacing and deleting but not writing. So the journal is written and the
        // files are moved; what fails is the journal's removal, which also blocks the next commit
        // until it succeeds.
        var steps = new DyingSteps { Held = [At("Commit.journal")] };
        var files = new FileSandbox(_root, steps);
        var commits = 0;
        files.OnCommitted += () => commits++;
        Change(files);
        Assert.True(files.MoveFiles());
        Assert.Equal(("first=1 replaced=3 second=2", 1), (State(files), commits));

        files.Write(At("first"), "new"u8);
        Assert.False(files.MoveFiles());
        steps.Held = [];
        Assert.True(files.MoveFiles());
        Assert.Equal(("first=new replaced=3 second=2", 2), (State(files), commits));
        Assert.False(files.HasPending);
    }

    /// <summary>The game dies right after the journal, and a scanner looks at the new file.</summary>
    [Fact]
    public void A_new_file_that_nobody_else_may_read_just_now_is_no_reason_to_read_the_old_one()
    {
        Complaints.Expect("Saving has to wait");
        PutOnDisk("replaced", "deleted");
        var files = new FileSandbox(_root, new DyingSteps { Left = 4 });
        Change(files);
        Assert.True(files.MoveFiles());
        files.Settle();

        var next = new FileSandbox(_root);
        using (new FileStream(At("replaced.next"), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            next.Lock(s_pause)?.Dispose();
            // Null and not the old "replaced": the journal says that newer content exists, and
            // passing off the old one would undo that save.
            Assert.Null(next.Read(At("replaced")));
            next.Write(At("first"), "new"u8);
            Assert.False(next.MoveFiles());
        }

        Assert.True(next.HasFoundLostFiles);
        next.ResetList();
        Assert.Equal("first=1 replaced=3 second=2", State(next));
    }

    [Fact]
    public void While_a_sister_has_the_lock_all_stays_gathered()
    {
        var files = new FileSandbox(_root);
        files.Write(At("waiting"), "w"u8);
        using var held = new ManualResetEventSlim();
        using var done = new ManualResetEventSlim();
        // The two events fix the order: the test goes on once the sister has the lock, and the
        // sister lets go when told. Join then waits until the lock is really given back, before
        // MoveFiles tries again.
        var sister = new Thread(() =>
        {
            using (new FileSandbox(_root).Lock(s_pause))
            {
                held.Set();
                done.Wait();
            }
        });
        sister.Start();
        held.Wait(TestContext.Current.CancellationToken);

        SaveTrouble? trouble = null;
        files.OnTrouble += found => trouble = found;
        Complaints.Expect("in use by another game");
        Assert.False(files.MoveFiles());
        Assert.Equal(SaveTrouble.OtherGameIsOpen, trouble);
        Assert.Equal("w", Text(files, "waiting"));

        done.Set();
        sister.Join();
        Assert.True(files.MoveFiles());
        files.Settle();
        Assert.Equal("w", File.ReadAllText(At("waiting")));
    }

    /// <summary>
    /// Up to the end of the journal this takes four steps, three files and the journal; then come
    /// three moves, a deletion and the journal's removal. The step numbers in the tests count on
    /// this, so another change here would shift them.
    /// </summary>
    private void Change(FileSandbox files)
    {
        files.Write(At("first"), "1"u8);
        files.Write(At("second"), "2"u8);
        files.Write(At("replaced"), "3"u8);
        files.Delete(At("deleted"));
    }

    private void PutOnDisk(params string[] names)
    {
        foreach (var name in names) File.WriteAllText(At(name), name);
    }

    private string At(string name) => Path.Combine(_root, name);

    /// <summary>
    /// Names with a dot are left out, which drops the ".next" files and the journal; a test file
    /// must therefore have none.
    /// </summary>
    private IEnumerable<string> Names(FileSandbox files) => files.List(_root, "").Select(Path.GetFileName).OfType<string>().Where(name => !name.Contains('.'));

    private string Text(FileSandbox files, string name) => System.Text.Encoding.UTF8.GetString(files.Read(At(name))!);

    private string State(FileSandbox files) => string.Join(' ', Names(files).Select(name => $"{name}={Text(files, name)}"));

    /// <summary>Takes so many steps; then the game is dead, or the disk is full.</summary>
    private sealed class DyingSteps : SaveSteps
    {
        public int Left = int.MaxValue;
        public bool IsTorn;
        public bool IsFull;

        /// <summary>Somebody else has these in hand.</summary>
        public string[] Held = [];

        private bool _isDead;

        public override void Write(string path, ReadOnlySpan<byte> bytes)
        {
            // Left at 0 means that this write is the fatal one; half of it lands before Step
            // throws. A single byte gives 1 / 2 = 0, an empty file.
            if (Left == 0 && IsTorn) base.Write(path, bytes[..(bytes.Length / 2)]);
            Step();
            base.Write(path, bytes);
        }

        public override void Replace(string finished, string target)
        {
            Step();
            if (Held.Contains(target)) throw new IOException($"{target} is held.");

            base.Replace(finished, target);
        }

        public override void Delete(string path)
        {
            // Nothing is lost by trying to delete what is not there.
            if (!File.Exists(path)) return;

            Step();
            if (Held.Contains(path)) throw new IOException($"{path} is held.");

            base.Delete(path);
        }

        private void Step()
        {
            // With Left at 2 two calls pass, and the third finds 0 and goes on to throw.
            if (Left-- > 0) return;

            var wasDead = _isDead;
            _isDead = true;

            // Undoes the count to -1, so that a later torn write still finds 0. Later steps fail
            // as well until a test raises Left, which makes the steps work again.
            Left = 0;
            if (IsFull) throw new IOException("The disk is full.");

            throw wasDead ? new GameDied() : GameDied.Told();
        }
    }

    private sealed class GameDied : Exception
    {
        /// <summary>The game will say so, once.</summary>
        public static GameDied Told()
        {
            Complaints.Expect(nameof(GameDied));
            return new GameDied();
        }
    }
}
