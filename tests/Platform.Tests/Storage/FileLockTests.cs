using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Platform.Tests.Storage;

public sealed class FileLockTests : IDisposable
{
    private const string FileToHold = "ROOMFOLK_TEST_FILE_TO_HOLD";

    private readonly TemporaryFolder _folder = new();

    public void Dispose() => _folder.Dispose();

    [Fact]
    public void Two_games_never_have_the_lock_together()
    {
        var path = _folder["LockFile.lock"];
        using var other = OtherGame.Holding(path);
        Assert.Null(FileLock.TryTake(path));

        // On a busy computer the first try may take all of the time.
        var tries = 0;
        var pause = TimeSpan.FromMilliseconds(5);
        Assert.Throws<FileHeldException>(() => FileLock.Take(path, TimeSpan.FromMilliseconds(60), pause, () => tries++));
        Assert.InRange(tries, 0, 12);

        // The other one is killed: its lock goes with it.
        tries = 0;
        using var taken = FileLock.Take(path, TimeSpan.FromMinutes(1), pause, () =>
        {
            if (++tries == 3) other.Kill();
        });
        Assert.Equal(3, tries);
    }

    [Fact]
    public void The_same_thread_may_take_it_again_and_keeps_it_until_the_last_one_is_given_back()
    {
        var path = _folder["LockFile.lock"];
        var first = FileLock.TryTake(path);
        using (FileLock.TryTake(path))
        {
        }

        Assert.Null(FromOtherThread());
        first!.Dispose();
        using var other = FromOtherThread();
        Assert.NotNull(other);

        FileLock? FromOtherThread()
        {
            FileLock? taken = null;
            var thread = new Thread(() => taken = FileLock.TryTake(path));
            thread.Start();
            thread.Join();
            return taken;
        }
    }

    [Fact]
    public void A_missing_folder_is_made_anew()
    {
        using var held = FileLock.TryTake(_folder["missing/LockFile.lock"]);
        Assert.NotNull(held);
    }

    [Fact]
    public void An_exclusive_file_is_waited_for()
    {
        var path = _folder["IdentifierManager.bin"];
        var holder = ExclusiveFile.Open(path, TimeSpan.Zero);
        Assert.Throws<FileHeldException>(() => ExclusiveFile.Open(path, TimeSpan.Zero));

        using var timer = new Timer(_ => holder.Dispose(), null, 100, Timeout.Infinite);
        ExclusiveFile.Open(path, TimeSpan.FromSeconds(10)).Dispose();
    }

    /// <summary>This very program, started once more, takes a lock and holds it until it is killed.</summary>
    internal sealed class OtherGame : IDisposable
    {
        private readonly Process _process;

        private OtherGame(Process process) => _process = process;

        public static OtherGame Holding(string path)
        {
            var program = Path.Combine(AppContext.BaseDirectory, "Platform.Tests" + (OperatingSystem.IsWindows() ? ".exe" : ""));
            var start = new ProcessStartInfo(program) { RedirectStandardOutput = true, Environment = { [FileToHold] = path } };
            var game = new OtherGame(Process.Start(start)!);
            Assert.Equal("held", game._process.StandardOutput.ReadLine());
            return game;
        }

        public void Kill()
        {
            _process.Kill();
            _process.WaitForExit();
        }

        public void Dispose()
        {
            Kill();
            _process.Dispose();
        }

        [ModuleInitializer]
        internal static void HoldWhenAsked()
        {
            if (Environment.GetEnvironmentVariable(FileToHold) is not { Length: > 0 } path) return;

            using var taken = FileLock.TryTake(path);
            Console.WriteLine(taken is null ? "refused" : "held");
            Thread.Sleep(TimeSpan.FromMinutes(1));
            Environment.Exit(0);
        }
    }
}
