/*
 * Flies toys by the buttons of their remotes, and checks how a remote opens, closes and survives
 * other touches. A tap on a toy opens its remote as a child of the main camera, Steer then holds
 * one of its buttons, and the toy's position tells how far it flew. The remote must be open before
 * Steer is called. A touch elsewhere or on the flying toy closes the remote again, and several
 * tests check that taps close together leave the right number open.
 */
using Framework.Actions;
using Framework.Core;
using Framework.Custom;
using Framework.Extensions;

namespace Game.Tests.Content;

public sealed class RemoteToyTests() : RoomPlay("bedroom")
{
    private Vector3 Place => Game.Find("helicopter").Position;

    /// <summary>
    /// Null while no remote is open, which the tests use as the sign that it was closed.
    /// </summary>
    private static Transform? OpenRemote => Camera.Main!.Transform.Find("Remote");

    [Theory]
    [InlineData(30)]
    [InlineData(120)]
    public void It_flies_to_both_walls_and_the_top_and_the_view_follows(int rate)
    {
        // A PlayedGame fixes the length of its frames when it is built, so the rate is set before
        // anything else asks for the game.
        Rate = rate;
        Game.Stage.Screen.Resize(1024, 768);
        Press("helicopter");
        Game.Run(1);
        var (remote, view) = (OpenRemote!.Find("Case")!.Get<SpriteRenderer>()!.WorldBounds, Camera.Main!.WorldRect);
        Assert.True(remote.Max.x < view.Max.x && remote.Min.y > view.y);

        Steer("Up", 2);
        Assert.InRange(Place.y, 6.3f, 6.5f);
        var from = Place.x;
        Steer("Left", 2);
        // Two seconds must give the same way, within 0.2, at 30 and at 120 frames a second.
        Assert.Equal(7.5f, from - Place.x, 0.2f);
        // The view follows but lags: flying left, the toy is 3 to 3.5 ahead of the middle of the
        // view.
        Assert.InRange(Camera.Main.Transform.Position.x - Place.x, 3, 3.5f);

        Steer("Left", 6);
        Assert.InRange(Place.x, -18, -17.8f);
        // From wall to wall it is nearly 36. At 7.5 in two seconds, ten seconds make about 37.5,
        // just enough to arrive.
        Steer("Right", 10);
        Assert.InRange(Place.x, 17.8f, 18);
        Assert.Equal(-1, Game.Find("helicopter/Look").LocalScale.x);

        // A short touch away from the remote closes it, and the rest of the two seconds lets the
        // toy come down.
        Game.Play("0 down 100 400\n0.1 up\n2 move 0 0 9");
        Assert.Null(OpenRemote);
        Assert.True(Place.y < 3);
    }

    [Fact]
    public void It_flies_in_front_of_its_remote_which_still_steers_and_lands_among_the_other_things()
    {
        Press("helicopter");
        Game.Run(1);
        Steer("Right", 1);
        var button = OpenRemote!.Find("Right")!;
        // Puts the toy right over the button, so that the next touch there could be caught by
        // either.
        Game.Find("helicopter").Position = (Vector2)button.Position;
        var (toy, remote) = (Game.Find<SortingGroup>("helicopter"), OpenRemote.Get<SortingGroup>()!);
        // Pairs compare by layer first, and the order counts only within the same layer.
        Assert.True((toy.SortingLayer, toy.SortingOrder).CompareTo((remote.SortingLayer, remote.SortingOrder)) > 0);

        var from = Place.x;
        Steer("Right", 0.3f);
        Assert.True(Place.x > from + 0.5f);
        Restart();
        Assert.Equal("S_INTERACTIVE", Game.Find<SortingGroup>("helicopter").SortingLayerName);
    }

    [Fact]
    public void The_finger_that_closes_its_remote_picks_it_up_and_a_tap_on_it_or_two_only_lands_it()
    {
        Press("helicopter");
        Game.Run(1);
        Steer("Up", 0.5f);
        // The script ends without lifting the finger, so the toy is still in hand when it is
        // checked.
        Game.Play($"0 down {Game.At("helicopter")}\n0.3 move {Game.At("helicopter", right: -1.5f)}");
        Assert.True(Game.Find<Draggable>("helicopter").IsInHand);
        Assert.Null(OpenRemote);
        LetGo();
        Game.Run(1);

        Press("helicopter");
        Game.Run(1);
        // The first tap lands the toy and closes the remote; the second, 0.25 seconds later, must
        // not open it again.
        Game.Play($"0 tap {Game.At("helicopter")}\n0.25 tap {Game.At("helicopter")}\n1 move 0 0 9");
        Assert.Null(OpenRemote);
        Press("helicopter");
        Assert.NotNull(OpenRemote);
    }

    [Fact]
    public void Left_with_its_remote_open_it_comes_back_with_it_and_flies()
    {
        Press("helicopter");
        Steer("Up", 0.5f);
        Restart();
        Assert.Null(OpenRemote);
        // An engine that kept its last command would be running with no remote to steer it.
        Assert.Equal(ActionBaseAnimator.LastCommand.None, Game.Find<ActionBaseAnimator>("helicopter/Look/Engine").lastCommand);

        // Children tap slowly.
        Game.LookAt("helicopter");
        Game.Play($"0 down {Game.At("helicopter")}\n0.4 up\n0.6 move 0 0 9");
        var from = Place.y;
        // Works only with the remote open, so it also proves that a touch of 0.4 seconds still
        // counts as a tap.
        Steer("Up", 0.5f);
        Assert.True(Place.y > from + 1.5f);
    }

    [Fact]
    public void It_takes_off_from_a_hand_and_takes_its_remote_along_when_it_is_destroyed()
    {
        const string hand = "theo/Body/Torso/Arm Right/Hand Right Socket";
        Game.GoTo("square");
        Put("remote-saucer", hand);
        Assert.Equal("remote-saucer", Holds(hand));
        Press("remote-saucer");
        Steer("Up", 0.5f);
        // Holds gives the word "nothing" for an empty hand, not null.
        Assert.Equal("nothing", Holds(hand));

        Game.Find<Draggable>("remote-saucer").DestroyMe(forever: true, scaleDown: false, deactivate: true);
        Game.Run(0.2f);
        Assert.Null(OpenRemote);
    }

    [Theory]
    [InlineData("bedroom", "helicopter")]
    [InlineData("park", "Toy car")]
    public void Of_two_toys_that_are_tapped_together_one_has_its_remote_open(string room, string toy)
    {
        Game.GoTo(room);
        var saucer = Bring("remote-saucer", Game.Find(toy).Position.x + 3);
        Game.LookAt(toy);
        // The numbers at the end tell two fingers apart. Both come down at the same time, and both
        // places are worked out after the view has moved.
        Game.Play($"0 down {Game.At(toy)} 1\n0 down {Game.At(saucer)} 2\n0.1 up 1\n0.1 up 2");
        Game.Run(1.5f);
        // Writes a picture for people to look at; no check depends on it.
        Game.KeepPicture($"two-remotes-{room}.png");
        Assert.Single(Camera.Main!.Transform.GetAllBelow<IOverlay>(), static pad => pad is RemoteControl or Zorvi2StaticRemoteController);
    }

    /// <summary>The second tap opens nothing behind the toy, either.</summary>
    [Theory]
    [InlineData("bedroom", "helicopter")]
    [InlineData("square", "remote-saucer")]
    [InlineData("park", "Toy car")]
    public void Two_quick_taps_open_a_remote_and_leave_it_open(string room, string toy)
    {
        Game.GoTo(room);
        Game.LookAt(toy);
        var others = 0;
        // Counts touches that reach anything but the toy, such as what lies behind it once it has
        // taken off.
        foreach (var other in Game.Stage.Scenes.GetAll<Clickable>().FindAll(other => other.Name != toy)) other.onPointerDown += _ => others++;
        foreach (var other in Game.Stage.Scenes.GetAll<Draggable>().FindAll(other => other.Name != toy)) other.onPointerDown += _ => others++;

        // Worked out once, so that the second tap goes to the same pixel even if the toy has left
        // it.
        var place = Game.At(toy);
        Game.Play($"0 tap {place}\n0.25 tap {place}\n1.5 move 0 0 9");
        Assert.Single(Camera.Main!.Transform.GetAllBelow<IOverlay>(), static pad => pad is RemoteControl or Zorvi2StaticRemoteController);
        Assert.Equal(0, others);

        Game.Play("0 down 640 60\n0.1 up\n0.5 move 0 0 9");
        Assert.DoesNotContain(Camera.Main.Transform.GetAllBelow<IOverlay>(), static pad => pad is RemoteControl or Zorvi2StaticRemoteController);
    }

    [Fact]
    public void A_toy_without_a_remote_says_so_once_and_can_be_carried()
    {
        Game.Find("party-unicorn").GameObject.Add<RemoteControlledToy>();
        // Expected before the tap, so that the complaint is gathered when it comes.
        var told = Complaints.Expect("no accessible remote");
        Press("party-unicorn");
        Assert.Single(told);
        Assert.True(Game.Find<Draggable>("party-unicorn").Enabled);
    }

    /// <summary>
    /// Holds a button of the open remote for the given seconds. The remote hangs on the camera, so
    /// the button stays under the finger while the view follows the toy. Scripts count height from
    /// the other edge than WorldToScreen, hence the subtraction, and the invariant format keeps 0.5
    /// from being written with a comma.
    /// </summary>
    private void Steer(string button, float seconds)
    {
        var pixel = Camera.Main!.WorldToScreen(OpenRemote!.Find(button)!.Position);
        Game.Play(FormattableString.Invariant($"0 down {pixel.x:0} {Game.Stage.Screen.Height - pixel.y:0}\n{seconds} up"));
    }
}
