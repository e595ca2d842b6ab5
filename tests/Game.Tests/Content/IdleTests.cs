/*
 * Leaves each listed room untouched for 31 frames and measures the bytes that the test's own
 * thread allocates in each, holding the middle one of these readings to zero.
 */
namespace Game.Tests.Content;

public sealed class IdleTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-idle").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>Only a frame in which something sets off, a blink or a bird, may make some.</summary>
    [Theory]
    [InlineData("kitchen")]
    [InlineData("bedroom")]
    [InlineData("street")]
    [InlineData("garden")]
    [InlineData("living")]
    [InlineData("reef", "merfolk")]
    [InlineData("tide-hall", "merfolk")]
    public void A_room_that_is_left_alone_makes_no_garbage(string room, string family = "roomfolk")
    {
        using var game = new PlayedGame(_folder, room, game: family);
        var garbage = new long[31];
        for (var i = 0; i < garbage.Length; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            game.Stage.RunFrame(game.Frame);
            garbage[i] = GC.GetAllocatedBytesForCurrentThread() - before;
        }

        // Sorted, index 31 / 2 = 15 is the median. It is zero only if at least 16 frames allocated
        // nothing, so up to 15 may allocate.
        Assert.Equal(0, garbage.Order().ElementAt(garbage.Length / 2));
    }
}
