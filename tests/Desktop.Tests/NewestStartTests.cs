namespace Desktop.Tests;

/// <summary>Starts without games, and so without the second that lies between two steps of a whole program: they meet in every way.</summary>
public sealed class NewestStartTests : IDisposable
{
    private static readonly TimeSpan s_patience = TimeSpan.FromMinutes(1);

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-starts-").FullName;
    private readonly List<Start> _starts = [];

    private int Left => _starts.Count(static start => start.IsLeft);

    public void Dispose()
    {
        _starts.ForEach(static start => start.Close());
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>The second click waits for the game that is open, and the others come just when that one has ended.</summary>
    [Fact]
    public void However_quickly_somebody_clicks_one_game_is_left()
    {
        var open = Add(_folder);
        for (var round = 1; round <= 10; round++)
        {
            _starts.Add(new Start(_folder));
            SpinWait.SpinUntil(() => !open.IsLeft, s_patience);
            for (var click = 0; click < round % 3 + 1; click++) _starts.Add(new Start(_folder));

            SpinWait.SpinUntil(() => Left <= 1, s_patience);
            // Time enough for the last one to go as well.
            Thread.Sleep(300);
            Assert.Equal((round, 1), (round, Left));
            open = _starts.Find(static start => start.IsLeft)!;
        }
    }

    /// <summary>The older one does not hear of it. The player does, for its game finds the files in use.</summary>
    [Fact]
    public void On_a_full_disk_a_start_does_not_take_the_older_ones_mark_for_a_newer_one()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Names may be longer there.");

        // Such a deep folder that the longer name of a file which is being written finds no room in it, but what is there can be used.
        var longest = OperatingSystem.IsMacOS() ? 1023 : 4095;
        var root = _folder;
        for (var left = longest - "/cache/newest-start".Length - 10; root.Length < left;) root += "/" + new string('d', Math.Min(200, Math.Max(1, left - root.Length - 1)));
        LeaveFormerMark(root);

        var older = Add(root);
        var newer = Add(root);
        Thread.Sleep(500);
        Assert.Equal((true, true), (older.IsLeft, newer.IsLeft));
    }

    /// <summary>As when a scanner has it.</summary>
    [Fact]
    public void A_mark_that_cannot_be_read_at_the_start_is_none_of_a_newer_one()
    {
        Start start;
        using (new FileStream(LeaveFormerMark(_folder), FileMode.Open, FileAccess.ReadWrite, FileShare.None)) start = Add(_folder);
        Thread.Sleep(500);
        Assert.True(start.IsLeft);
    }

    private static string LeaveFormerMark(string root)
    {
        var mark = Path.Combine(Storage.CachesIn(root), "newest-start");
        Directory.CreateDirectory(Path.GetDirectoryName(mark)!);
        File.WriteAllText(mark, "former");
        return mark;
    }

    /// <summary>One that has come as far as to play.</summary>
    private Start Add(string root)
    {
        var start = new Start(root);
        _starts.Add(start);
        Assert.True(SpinWait.SpinUntil(() => start.Plays, s_patience));
        return start;
    }

    /// <summary>A thread of its own stands for a program: locks go by it.</summary>
    private sealed class Start
    {
        private readonly Thread _thread;
        private volatile bool _isClosed;
        private volatile bool _plays;

        public Start(string root)
        {
            _thread = new Thread(() => Play(root));
            _thread.Start();
        }

        public bool Plays => _plays;

        public bool IsLeft => _thread.IsAlive;

        public void Close()
        {
            _isClosed = true;
            _thread.Join();
        }

        private void Play(string root)
        {
            using var ending = new Ending();
            using var newest = new NewestStart(root, ending);
            for (_plays = true; !_isClosed && !ending.IsWanted; Thread.Sleep(5)) newest.Step();
        }
    }
}
