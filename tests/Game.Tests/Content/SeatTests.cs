using Framework.Core.Managers;
using Framework.Core.Sockets;

namespace Game.Tests.Content;

/// <summary>A grown-up and a baby try every free seat of a room.</summary>
public sealed class SeatTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-seats").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory]
    [InlineData("living")]
    [InlineData("street")]
    [InlineData("garden")]
    [InlineData("kitchen")]
    [InlineData("square")]
    [InlineData("salon")]
    public void Large_and_small_sit_with_their_hips_on_the_seat(string room)
    {
        using var game = new PlayedGame(_folder, room);
        var scene = ManagerRunner.FindManager<RoomManager>()!.CurrentRoom!.SaveScene!;
        var seats = scene.GetAll<Socket>().Where(seat => seat.Count == 0 && seat.tags.Any(tag => tag?.Name == "AREA_CHARACTER_SITTING")).ToList();
        Assert.NotEmpty(seats);

        foreach (var seat in seats)
        {
            seat.GameObject.Name = "Seat to try";
            // A choosy seat is for children.
            foreach (var who in new[] { seat.Get<Framework.Extensions.SocketLimiter>() is null ? "ada" : "ben", "pip" })
            {
                // Far enough to the side not to stand behind a bus.
                var guest = Platform.Object.Copy(game.Stage.Resources.Get<GameObject>(who)!, new Vector3(seat.Transform.Position.x - 5.6f, 0.5f), Quaternion.Identity, scene);
                guest.Name = "guest";
                game.Run(0.1f);
                game.Carry("guest/Body/Head/Touch", "Seat to try", up: 0.9f, wait: 0.3f);

                Assert.Same(seat.Transform, guest.Transform.Parent);
                Assert.Equal(seat.Transform.Position.y, game.Find("guest/Body/Torso/Torso Outfit").Position.y, 0.05f);
                Platform.Object.Destroy(guest);
                game.Run(0.1f);
            }

            seat.GameObject.Name = "Tried";
        }
    }
}
