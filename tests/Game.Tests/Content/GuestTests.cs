/*
 * Puts things into rooms that do not list them and checks what saving and loading makes of them.
 * One test plants a copied rocket in the closet and restarts twice; the other parts a pear from
 * its bowl, sends the bowl to the closet and has the pear destroyed for the time being. Room and
 * Gift are looked up at each use, because going elsewhere or restarting replaces what they stand
 * for.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;

namespace Game.Tests.Content;

/// <summary>Things far from the rooms that they were designed for.</summary>
public sealed class GuestTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-test-").FullName;
    private PlayedGame _game;

    public GuestTests() => _game = new PlayedGame(_folder, "closet");

    private static Room Room => ManagerRunner.FindManager<RoomManager>()!.CurrentRoom!;

    private GameObject Gift => _game.Stage.Scenes.FindObject("gift")!;

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void A_gift_that_no_visited_room_lists_keeps_its_shipped_pictures_and_templates()
    {
        var gift = Object.Copy(_game.Stage.Resources.Get<GameObject>("launching-rocket")!, Room.SaveScene!);
        gift.Name = "gift";
        // Gives the copy a reference to a template as well, which has to come back as the very
        // same shipped object.
        gift.Add<Serializer.Wired>().any = _game.Stage.Resources.Get<GameObject>("observatory");
        var pictures = Pictures();
        Assert.NotEmpty(pictures);

        // The second start reads what the first restarted game saved, so a loss that shows only on
        // saving again is caught, too.
        for (var start = 0; start < 2; start++)
        {
            _game.Quit();
            _game = new PlayedGame(_folder, "closet");
            Assert.Equal(pictures, Pictures());
            Assert.Same(_game.Stage.Resources.Get<GameObject>("observatory"), Gift.Get<Serializer.Wired>()!.any);
        }
    }

    [Fact]
    public void What_is_eaten_at_home_while_its_bowl_is_away_comes_back_after_a_pause()
    {
        _game.GoTo("kitchen");
        var pear = Room.SaveScene!.GetAll<Draggable>().First(static thing => thing.Name == "pear");
        var bowl = pear.Transform.Parent!.GetAbove<Draggable>()!;
        // The pear has to be out of the bowl first, or it would go to the closet with it.
        Assert.True(pear.Get<SocketHandlerBase>()!.DiscardFromCurrentSocket(drop: true));
        _game.Run(1);
        Assert.True(Room.RoomSaver.MoveGameObjectToRoom(bowl.GameObject, "closet"));
        _game.GoTo("street");
        _game.GoTo("kitchen");
        // Counted after the bowl has gone, so only pears that belong to the kitchen as it is now
        // are expected back.
        var count = Pears().Count;

        // Picks a pear that lies loose; one without any socket handler counts as loose, too.
        Pears().First(static thing => thing.Get<SocketHandlerBase>()?.InSocket != true).DestroyMe(forever: false, scaleDown: true, deactivate: true);
        for (var pause = 0; pause < 2; pause++)
        {
            _game.Stage.Device.Pause();
            _game.Stage.Device.Resume();
            _game.Run(1);
        }

        _game.GoTo("street");
        _game.GoTo("kitchen");
        // The long run gives the pear time to come back before they are counted.
        _game.Run(32);
        Assert.Equal(count, Pears().Count);
    }

    private static List<Draggable> Pears() => Room.SaveScene!.GetAll<Draggable>().FindAll(static thing => thing.Name == "pear");

    /// <summary>Where each came from; null for one that is not the shipped one.</summary>
    private string?[] Pictures() => [.. Gift.GetAllBelow<SpriteRenderer>(includeInactive: true)
        .Select(static renderer => renderer.Sprite).OfType<Sprite>().Select(_game.Stage.Resources.PathOf)];
}
