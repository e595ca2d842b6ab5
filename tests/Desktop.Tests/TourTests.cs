/*
 * Sends the real program on a headless tour of one game's world and judges the pictures it leaves
 * behind. The room list is read separately, on a stage of the test's own, so a room the tour
 * misses shows up as a missing save or picture. Rooms that are not small games must also have a
 * save, a picture of the whole and a night picture.
 */
using Framework;
using Framework.Core;
using Framework.Core.Managers;
using SkiaSharp;

namespace Desktop.Tests;

/// <summary>
/// The real program goes through every room of the world, and its pictures stay in <c>out/tour</c> to be looked at.
/// </summary>
[Collection(nameof(Census))]
public sealed class TourTests : IDisposable
{
    private readonly string _saves = Directory.CreateTempSubdirectory("roomfolk-tour-").FullName;

    public void Dispose() => Directory.Delete(_saves, recursive: true);

    [Theory]
    [InlineData("roomfolk", "rooms")]
    [InlineData("merfolk", "sister-rooms")]
    public void Every_room_can_be_reached_and_looks_like_no_other(string game, string manager)
    {
        var world = WorldFolder.Find();
        var folder = Directory.CreateDirectory(Path.Combine(world, "..", "tour", game));
        // A picture left from an earlier run would otherwise pass for a room that this tour never
        // reached.
        foreach (var old in folder.EnumerateFiles("*.png")) old.Delete();

        RealProgram.Play(folder.FullName, "--headless", "--tour", ".", "--data", _saves, "--game", game);

        // Whoever leaves a room saves it, unless it is a small game. Those know no night either.
        var saved = Directory.EnumerateFiles(_saves, "*.room", SearchOption.AllDirectories).Select(Path.GetFileNameWithoutExtension).ToHashSet();
        var rooms = RoomsOf(world, manager);
        Assert.Empty(rooms.Where(room => !room.IsGame && !saved.Contains($"{room.Identifier}")).Select(static room => room.Name));

        var pictures = rooms.ConvertAll(room => (room.Name, room.IsGame, Image: SKBitmap.Decode(Path.Combine(folder.FullName, $"{room.Name}.png"))));
        foreach (var (name, isGame, image) in pictures)
        {
            Pictures.AssertShowsSomething(image, name);
            // Compares each pair once: with rooms A, B and C, B is held against A, then C against
            // A and B. It stops at the first equal name, so this counts on names being unique.
            foreach (var other in pictures.TakeWhile(other => other.Name != name))
            {
                Assert.True(Pictures.Difference(image, other.Image) > 0.3, $"{name} and {other.Name} show the same.");
            }

            if (isGame) continue;

            using var whole = SKBitmap.Decode(Path.Combine(folder.FullName, $"{name}-whole.png"));
            Pictures.AssertShowsSomething(whole, $"The whole of {name}");
            using var night = SKBitmap.Decode(Path.Combine(folder.FullName, $"{name}-night.png"));
            Assert.True(Pictures.Difference(image, night) > 0.3, $"Night does not fall in {name}.");
        }

        pictures.ForEach(static picture => picture.Image.Dispose());
    }

    private static List<(string Name, int Identifier, bool IsGame)> RoomsOf(string world, string manager)
    {
        using var stage = new Stage();
        GameSetup.Apply();
        stage.Resources.Open(world);
        // The spread fills the list before the stage is disposed, and only plain values leave the
        // method.
        return [.. stage.Resources.Get<RoomManager>(manager)!.Rooms.OfType<Room>().Select(static room => (room.Name, room.RoomIdentifier, room.RoomType == Room.RoomTypes.MiniGame))];
    }
}
