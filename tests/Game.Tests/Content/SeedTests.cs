/*
 * Plays the same kitchen scene twice with one seed and compares the results. Each run has a folder
 * of its own, so the second can not load what the first saved. An equal next throw shows that both
 * runs left the dice at the same point.
 */
namespace Game.Tests.Content;

public sealed class SeedTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("roomfolk-seed-");

    public void Dispose() => _folder.Delete(recursive: true);

    [Theory]
    [InlineData(30)]
    [InlineData(120)]
    public void With_one_seed_a_room_is_played_twice_alike(int rate)
    {
        var (first, second) = (Play("first"), Play("second"));

        Assert.Equal(first.NextThrow, second.NextThrow);
        // In a picture of a single colour no byte differs from the first four, and two such
        // pictures would be alike whatever was played.
        Assert.True(first.Picture.AsSpan().ContainsAnyExcept(first.Picture.AsSpan(0, 4)), "The picture is empty.");
        Assert.True(first.Picture.AsSpan().SequenceEqual(second.Picture), "The pictures differ.");

        (int NextThrow, byte[] Picture) Play(string run)
        {
            using var game = new PlayedGame(_folder.CreateSubdirectory(run).FullName, "kitchen", rate, seed: 7);
            game.Play($"0 look toaster\n0.1 tap toaster\n4 picture seed-{rate}-{run}.png");
            using var picture = game.TakePicture();
            return (Dice.Shared.Int(int.MaxValue), picture.Bytes);
        }
    }
}
