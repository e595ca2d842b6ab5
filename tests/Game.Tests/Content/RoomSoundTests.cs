/*
 * Taps through the rooms of a game one after another and listens, back in a quiet room, for
 * anything still sounding. For each noisy room, SwitchEverythingOn sets things off and Playing
 * lists the sources that sound. Then the player goes back, and IsInRoom tells the quiet room's own
 * sounds from those that came along.
 */
using Framework.Actions;
using Framework.Core;
using Framework.Custom;

namespace Game.Tests.Content;

public sealed class RoomSoundTests() : RoomPlay("menu")
{
    private static List<AudioSource> Playing => Stage.Current.Scenes.GetAll<AudioSource>().FindAll(static source => source.IsPlaying);

    [Theory]
    [InlineData("roomfolk", "closet", "gate-chime")]
    [InlineData("merfolk", "pearl-garden", "sea-music")]
    public void No_tune_and_no_loop_follows_the_player_out_of_a_room(string game, string quietRoom, string oneOfTheLoops)
    {
        Start(quietRoom, game: game);
        List<string> heard = [], followed = [];
        foreach (var room in Rooms.Rooms.Select(static room => room!.Name).Where(room => room != quietRoom))
        {
            Game.GoTo(room);
            SwitchEverythingOn();
            heard.AddRange(Playing.Select(static source => source.Clip!.Name));

            Game.GoTo(quietRoom);
            // A clip that does not loop and lasts three seconds at most may ring out after the
            // door has closed, so it is not counted.
            followed.AddRange(Playing.Where(static source => !IsInRoom(source) && (source.Loops || source.Clip!.Length > 3)).Select(source => $"{source.Clip!.Name} from {room}"));
        }

        Assert.Equal("", string.Join(", ", followed));
        // Without this the test would also pass if the taps had started nothing.
        Assert.Contains(oneOfTheLoops, heard);
    }

    /// <summary>
    /// The parts of a room lie in two scenes, the saved one and the fixed one, and either counts.
    /// </summary>
    private static bool IsInRoom(Component part) => part.GameObject.Scene == Rooms.CurrentRoom!.SaveScene || part.GameObject.Scene == Rooms.CurrentRoom.StaticHierarchy.Find();

    private void SwitchEverythingOn()
    {
        // The doors stay shut, and so do the books that lead to the other game.
        var room = Rooms.CurrentRoom;
        foreach (var door in Game.Stage.Scenes.GetAll<RoomNavigator>(includeInactive: true)) door.GameObject.SetActive(false);
        foreach (var books in Game.Stage.Scenes.GetAll<BubbleRoomAppHandler>()) books.GameObject.SetActive(false);
        foreach (var thing in Game.Stage.Scenes.GetAll<IBlocker>().OfType<Component>().Where(IsInRoom).Select(static part => part.Transform).Distinct().ToList())
        {
            // The list was made before the first tap, so an entry may be gone when its turn comes.
            if (thing == null) continue;

            Rooms.MoveCamera(thing.Position.x, thing.Position.y);
            if (ThingInSight.PlaceToTouch(thing) is not { } place) continue;

            Game.Stage.Input.Post(InputEvent.Down(Touch.Mouse, place));
            Game.Run(Game.Frame);
            Game.Stage.Input.Post(InputEvent.Up(Touch.Mouse, place));
            Game.Run(Game.Frame);
        }

        // Some machines want more than a tap.
        foreach (var sound in Game.Stage.Scenes.GetAll<ActionAudioControl>()) sound.Execute();
        Game.Run(0.5f);
        // Had a tap led elsewhere, the sounds would be put down to the wrong room.
        Assert.Same(room, Rooms.CurrentRoom);
    }
}
