/*
 * Plays out how two games of one family take turns in front, told by files in their shared folder:
 * the lock merfolk.open is held while the sister runs, and a file ending in .knock asks a game to
 * come forward. The test acts the merfolk side by hand, and Sisters acts the roomfolk side
 * whenever Step is called. Storage, resources and the running game are set on the stage before
 * Sisters is built on it, and the outcome is read from the device and the display.
 */
namespace Desktop.Tests;

/// <summary>The test holds the lock of an open sister itself, so that nothing is really started.</summary>
public sealed class SistersTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-sisters-").FullName;
    private readonly Stage _stage = new();

    public void Dispose()
    {
        _stage.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>A game that the sister has opened ends with her, unless the player has taken its window up again.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    [InlineData(true, true, true)]
    public void An_open_sister_is_asked_to_the_front_and_the_game_is_back_when_it_asks_in_turn_or_ends(bool ends, bool hasOpenedThis = false, bool isTakenUp = false)
    {
        _stage.Storage = new Storage(_folder, "roomfolk");
        _stage.Resources.Open(WorldFolder.Find());
        _stage.Scenes.StartGame("roomfolk");
        using var display = new MemoryDisplay();
        using var sisters = new Sisters(_stage, display) { Opener = hasOpenedThis ? "merfolk" : null };

        // A lock keeps out all but the thread that took it.
        FileLock? open = null;
        var sister = new Thread(() => open = FileLock.TryTake(PathOf("merfolk.open")));
        sister.Start();
        sister.Join();
        using (open)
        {
            _stage.Device.Launcher.OpenGame("merfolk");
            sisters.Step();
            Assert.True(_stage.Device.IsPaused);
            Assert.True(File.Exists(PathOf("merfolk.knock")));

            // Its last picture stays until she has come.
            Thread.Sleep(300);
            sisters.Step();
            Assert.False(display.IsBehind);
            // Taking the knock away is the sister's answer. How many steps it then takes to go
            // behind is left open, so the test waits for it.
            File.Delete(PathOf("merfolk.knock"));
            Assert.True(SpinWait.SpinUntil(HasMadeWay, TimeSpan.FromSeconds(30)));

            if (isTakenUp)
            {
                // The step in between lets Sisters see the game running. It is paused again
                // afterwards, or IsBack would be true at once and prove nothing.
                _stage.Device.Resume();
                sisters.Step();
                _stage.Device.Pause();
            }

            if (ends) open!.Dispose();
            else File.WriteAllText(PathOf("roomfolk.knock"), "");
            // Of the five cases only (true, true) gets here: the game quits while still behind and
            // paused. With (true, true, true) the player has taken it up, so it comes back
            // instead.
            if (ends && hasOpenedThis && !isTakenUp)
            {
                Assert.True(SpinWait.SpinUntil(HasQuit, TimeSpan.FromSeconds(30)));
                Assert.True(display.IsBehind && _stage.Device.IsPaused);
                return;
            }

            Assert.True(SpinWait.SpinUntil(IsBack, TimeSpan.FromSeconds(30)));
            Assert.False(display.IsBehind || File.Exists(PathOf("roomfolk.knock")));
        }

        // SpinUntil calls this again and again on the test's own thread, so each look is also a
        // step. Without the step nothing would move.
        bool HasMadeWay()
        {
            sisters.Step();
            return display.IsBehind;
        }

        bool HasQuit()
        {
            sisters.Step();
            return _stage.Device.IsQuitting;
        }

        bool IsBack()
        {
            sisters.Step();
            return !_stage.Device.IsPaused;
        }
    }

    /// <summary>The sister would take it for open, and end with it.</summary>
    [Fact]
    public void A_game_that_closes_when_it_is_asked_to_the_front_leaves_the_knock()
    {
        _stage.Storage = new Storage(_folder, "roomfolk");
        _stage.Resources.Open(WorldFolder.Find());
        _stage.Scenes.StartGame("roomfolk");
        using var display = new MemoryDisplay();
        using var sisters = new Sisters(_stage, display);
        new GameObject("old window").Add<Overtaken>();
        // Paused first, so that the knock has something to resume. The resume reaches Overtaken,
        // which quits within the same step, and the knock that a returning game removes must still
        // be there.
        _stage.Device.Pause();
        File.WriteAllText(PathOf("roomfolk.knock"), "");
        sisters.Step();
        Assert.True(_stage.Device.IsQuitting && File.Exists(PathOf("roomfolk.knock")));
    }

    private string PathOf(string file) => Path.Combine(_stage.Storage.FamilyFolder, file);

    private sealed class Overtaken : Behaviour
    {
        protected override void WhenPaused(bool paused)
        {
            if (!paused) Stage.Current.Device.Quit();
        }
    }
}
