/*
 * Tests that FileLock and ExclusiveFile keep other processes and threads out. OtherGame starts
 * this test program again with a path in an environment variable; there HoldWhenAsked, a module
 * initializer, takes the lock before a test could run, reports over standard output, and answers
 * further questions line by line until it is killed or its input ends. On Linux a small C library
 * can be loaded into that process to make locks fail in a folder named far.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Platform.Tests.Storage;

public sealed class FileLockTests : IDisposable
{
    private const string FileToHold = "ROOMFOLK_TEST_FILE_TO_HOLD";
    /// <summary>
    /// A path with this file name makes OtherGame open an ExclusiveFile instead of taking a
    /// FileLock.
    /// </summary>
    private const string ExclusiveName = "IdentifierManager.bin";

    /// <summary>Comes between a program and its system, and lets no file of a folder "far" be locked.</summary>
    private const string DiskWithoutLocks = """
        #define _GNU_SOURCE
        #include <dlfcn.h>
        #include <errno.h>
        #include <stdio.h>
        #include <string.h>
        #include <unistd.h>
        static int is_far(int file) {
            char link[64], path[4096] = { 0 };
            snprintf(link, sizeof link, "/proc/self/fd/%d", file);
            return readlink(link, path, sizeof path - 1) > 0 && strstr(path, "/far/"); }
        #define REPLACE(name, is_lock) int name(int file, int order, void *with) { \
            if (is_lock && is_far(file)) { errno = ENOLCK; return -1; } \
            return ((int (*)(int, int, ...))dlsym(RTLD_NEXT, #name))(file, order, with); }
        REPLACE(fcntl, order == 6)
        REPLACE(fcntl64, order == 6)
        REPLACE(flock, 1)
        """;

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
        // 60 milliseconds have room for 12 pauses of 5, hence the upper limit below.
        Assert.Throws<FileHeldException>(() => FileLock.Take(path, TimeSpan.FromMilliseconds(60), pause, () => tries++));
        Assert.InRange(tries, 0, 12);

        // The other one is killed: its lock goes with it.
        tries = 0;
        using var taken = FileLock.Take(path, TimeSpan.FromMinutes(1), pause, () =>
        {
            // Kill returns only when the process is gone, so the try after the third call succeeds
            // and the count stays at 3.
            if (++tries == 3) other.Kill();
        });
        Assert.Equal(3, tries);
    }

    /// <summary>As on some network homes, to which a link may lead.</summary>
    [Theory]
    [InlineData("LockFile.lock")]
    [InlineData(ExclusiveName)]
    public void On_a_disk_that_knows_no_locks_the_games_of_one_machine_keep_each_other_out(string file)
    {
        var disk = MakeDiskWithoutLocks();
        Directory.CreateDirectory(_folder["far/one"]);
        Directory.CreateSymbolicLink(_folder["link"], _folder["far/one"]);

        using (OtherGame.Holding(_folder["far/one/" + file], disk))
        {
            using var second = new OtherGame(_folder["link/" + file], disk);
            using var elsewhere = new OtherGame(_folder["far/two/" + file], disk);
            // The same file reached through the link is refused, but a file of the same name in
            // another folder is free: the real place counts.
            Assert.Equal(("refused", "held"), (second.Answer, elsewhere.Answer));
        }

        // The first game was killed at the end of the using block and must leave nothing behind
        // that keeps a later one out.
        OtherGame.Holding(_folder["link/" + file], disk).Dispose();
    }

    /// <summary>Otherwise the game would take its own saves for those of a sister.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_has_an_exclusive_file_open_knows_whether_it_is_still_in_its_place(bool hasLocks)
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Nobody can move an open file there.");
        var path = _folder["far/" + ExclusiveName];
        using var game = OtherGame.Holding(path, hasLocks ? "" : MakeDiskWithoutLocks());
        Assert.Equal("in place", game.Ask());

        File.Move(path, path + ".away");
        Assert.Equal("gone", game.Ask());
        // A file of the right name is not enough: it has to be the very one that is open.
        File.WriteAllText(path, "another one");
        Assert.Equal("gone", game.Ask());
        File.Move(path + ".away", path, overwrite: true);
        Assert.Equal("in place", game.Ask());
    }

    [Fact]
    public void The_same_thread_may_take_it_again_and_keeps_it_until_the_last_one_is_given_back()
    {
        var path = _folder["LockFile.lock"];
        var first = FileLock.TryTake(path);
        // Gives back the inner hold only; the first one still keeps other threads out.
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
            // Waits for the thread to end, so that taken is set before it is read.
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
        var path = _folder[ExclusiveName];
        var holder = ExclusiveFile.Open(path, TimeSpan.Zero);
        // Unlike a FileLock, the file cannot be had twice even by the same thread. With no time to
        // wait, Open gives up with an exception.
        Assert.Throws<FileHeldException>(() => ExclusiveFile.Open(path, TimeSpan.Zero));

        // Gives the file back once, after 100 milliseconds, well within the 10 seconds that Open
        // may wait.
        using var timer = new Timer(_ => holder.Dispose(), null, 100, Timeout.Infinite);
        ExclusiveFile.Open(path, TimeSpan.FromSeconds(10)).Dispose();
    }

    /// <returns>What comes between a program and its system.</returns>
    private string MakeDiskWithoutLocks()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux() && File.Exists("/usr/bin/gcc"), "Such a disk is made with the C compiler of a Linux machine.");
        File.WriteAllText(_folder["disk.c"], DiskWithoutLocks);
        using var compiler = Process.Start("/usr/bin/gcc", ["-shared", "-fPIC", "-o", _folder["disk.so"], _folder["disk.c"], "-ldl"]);
        compiler.WaitForExit();
        return _folder["disk.so"];
    }

    /// <summary>This very program, started once more, takes a lock and holds it until it is killed.</summary>
    internal sealed class OtherGame : IDisposable
    {
        private readonly Process _process;

        /// <param name="path">The lock's.</param>
        /// <param name="disk">What comes between this program and its system. It lies where there is room for other things.</param>
        public OtherGame(string path, string disk = "")
        {
            var program = Path.Combine(AppContext.BaseDirectory, "Platform.Tests" + (OperatingSystem.IsWindows() ? ".exe" : ""));
            // TMPDIR is the folder of the library, so games with the same disk share one folder
            // for temporary files.
            _process = Process.Start(new ProcessStartInfo(program) { RedirectStandardInput = true, RedirectStandardOutput = true, Environment = { [FileToHold] = path, ["LD_PRELOAD"] = disk, ["TMPDIR"] = Path.GetDirectoryName(disk) } })!;
            // Blocks until the other process has tried its lock, so the answer is settled when the
            // constructor returns. It is null if the process ended without a word.
            Answer = _process.StandardOutput.ReadLine();
        }

        public string? Answer { get; }

        public static OtherGame Holding(string path, string disk = "")
        {
            var game = new OtherGame(path, disk);
            Assert.Equal("held", game.Answer);
            return game;
        }

        /// <summary>Whether its exclusive file is still in place.</summary>
        public string? Ask()
        {
            _process.StandardInput.WriteLine();
            return _process.StandardOutput.ReadLine();
        }

        public void Kill()
        {
            _process.Kill();
            // Process.Kill does not wait for the end, and the lock is only sure to be free once
            // the process is gone.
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
            // In an ordinary test run the variable is not set, and the program goes on as usual.
            if (Environment.GetEnvironmentVariable(FileToHold) is not { Length: > 0 } path) return;

            using var taken = Path.GetFileName(path) == ExclusiveName ? TryOpen(path) : FileLock.TryTake(path);
            Console.WriteLine(taken is null ? "refused" : "held");
            while (Console.ReadLine() is not null) Console.WriteLine(taken is FileStream file && ExclusiveFile.IsInPlace(file) ? "in place" : "gone");
            // Reached when the input ends, as when the test program that started this one is gone.
            // Leaving here keeps the second process from running the tests itself.
            Environment.Exit(0);
        }

        private static IDisposable? TryOpen(string path)
        {
            // A held file becomes null, as with FileLock.TryTake, so that both kinds of lock are
            // answered for alike.
            try
            {
                return ExclusiveFile.Open(path, TimeSpan.Zero);
            }
            catch (FileHeldException)
            {
                return null;
            }
        }
    }
}
