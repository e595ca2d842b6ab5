using Content.Common;
using Framework.Core;
using Framework.Core.Managers;

namespace Game.Tests.Content;

/// <summary>Wherever a finger comes down, it gets the thing that shows there.</summary>
public sealed class TouchMapTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-map").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>
    /// By night, with things let go all along its floor: under, behind and before the furniture. And once all is switched on that
    /// can be, nothing answers in its own light or on the wall beside it.
    /// </summary>
    [Fact]
    public void A_finger_gets_what_it_points_at_all_over_every_room()
    {
        var differences = new List<string>();
        foreach (var name in (string[])["roomfolk", "merfolk"])
        {
            using var game = new PlayedGame(_folder, name == "roomfolk" ? "menu" : "sea-title", game: name);
            ManagerRunner.FindManager<EnvironmentManager>()!.SetDayTime(false);
            foreach (var room in ManagerRunner.FindManager<RoomManager>()!.Rooms)
            {
                if (room!.RoomType is Room.RoomTypes.MainMenu or Room.RoomTypes.MiniGame) continue;

                game.GoTo(room.Name);
                StrewThings(game, room);
                var lines = TouchMap.OfRoom().Describe().ToList();
                SwitchAllOn(game, room);
                lines.AddRange(TouchMap.OfRoom().DescribeStrays());
                differences.AddRange(lines.Select(line => $"{room.Name}: {line}"));
            }
        }

        Assert.True(differences.Count == 0, string.Join('\n', differences));
    }

    /// <summary>Lamps, machines, doors and lids, each touched where it will be on the next visit.</summary>
    private static void SwitchAllOn(PlayedGame game, Room room)
    {
        foreach (var one in room.SaveScene!.GetAll<Switch>()) one.SetQuietly(true);
        game.Run(1);
        foreach (var one in room.SaveScene.GetAll<Touchable>()) one.FitArea();
    }

    private static void StrewThings(PlayedGame game, Room room)
    {
        string[] kinds = ["crown", "watering-can", "apple", "torch"];
        var things = new List<Draggable>();
        for (var x = room.LeftLimit + 1; x < room.RightLimit - 1; x += 1.3f)
        {
            foreach (var height in (float[])[0.5f, 1.1f, 1.7f])
            {
                var kind = game.Stage.Resources.Get<GameObject>(kinds[things.Count % kinds.Length])!;
                things.Add(Platform.Object.Copy(kind, new Vector3(x, height), Quaternion.Identity, room.SaveScene!).Get<Draggable>()!);
            }
        }

        game.Run(game.Frame);
        foreach (var thing in things)
        {
            Vector2 place = thing.Transform.Position;
            thing.PointerDown(place, pointerID: 9, pointerIndex: 0);
            thing.PointerHold(place + new Vector2(0, 0.5f), 9, 0);
            thing.PointerHold(place, 9, 0);
            thing.PointerUp(place, 9, 0, discarded: false);
        }

        game.Run(1);
    }
}
