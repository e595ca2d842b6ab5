/*
 * Plays the clinic room as a player would, by pressing, carrying and holding things, and then
 * reads the scene to see what came of it. Each test starts in the clinic and steers the game
 * through the inherited helpers and Game. Things are named by path or name and mostly looked up
 * afresh, because a restart or a change of room comes between many actions and their checks. The
 * order of steps matters: Hold leaves the finger down until LetGo or the end of a script, and time
 * passes for the room only while the game is run.
 */
using Content.Common;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Custom;
using Framework.Extensions;

namespace Game.Tests.Content;

public sealed class ClinicTests() : RoomPlay("clinic")
{
    private const string Seat = "x-ray-booth/Chair/Place to sit";
    private const string Bed = "colour-lamp/Inside";

    /// <summary>
    /// Searches the current room anew on each access, so the result follows the player from room to
    /// room. Copies count too, since "(Clone)" is added behind a name that still contains "Xray ".
    /// </summary>
    private static List<Draggable> Sheets => Rooms.CurrentRoom!.SaveScene!.GetAll<Draggable>().FindAll(thing => thing.Name.Contains("Xray "));

    [Theory]
    [InlineData("leo")]
    [InlineData("asha")]
    public void A_patient_is_x_rayed_and_the_sheet_lit_and_copied(string patient)
    {
        Put(patient, Seat);
        Press("x-ray-booth/Handle");
        // Leaving and returning between the handle and the print makes the booth carry its state
        // through a change of room.
        Game.GoTo("square");
        Game.GoTo("clinic");
        Press("x-ray-booth/Print");
        Game.Run(1);
        // Only the name is kept, because it still serves after the restart below.
        var sheet = Assert.Single(Sheets).Name;
        // A sheet with "chair" in its name is what the booth prints when nobody sits there, so
        // this shows that the patient was seen.
        Assert.DoesNotContain("chair", sheet);

        var film = Picture(sheet + "/Look/Film");
        // The rail has to take the teddy and still have room for the sheet beside it.
        Game.Carry("Teddy", "light-box/Rail", right: -0.8f, up: 0.7f);
        Assert.Equal("Rail", Game.Find("Teddy").Parent!.Name);
        Game.Carry(sheet, "light-box/Rail", right: 0.9f, up: patient == "leo" ? 0.55f : 1.2f);
        // Hanging on the rail alone does not light the film. The first tap on the lamp tints it
        // and the second brings back plain white.
        Assert.Equal(Color.White, film.Color);
        Game.Tap("light-box/Lamp", up: -0.8f);
        Assert.NotEqual(Color.White, film.Color);
        Game.Tap("light-box/Lamp", up: -0.8f);
        Assert.Equal(Color.White, film.Color);

        Put("Teddy", "copier/Glass");
        // Holds answers "nothing" for an empty place, so the teddy was refused by the glass.
        Assert.Equal("nothing", Holds("copier/Glass"));
        Put(sheet, "copier/Glass");
        // On the copier the film is lit without any lamp being tapped.
        Assert.NotEqual(Color.White, film.Color);
        Press("copier/Button");
        var copy = Holds("copier/Tray");
        Assert.Equal(sheet + "(Clone)", copy);
        // The sheet was lit and moved before it was copied, and no delayed event may have been
        // copied with it.
        Assert.Empty(Game.Find(copy).GetAll<EventDelayer>());

        // The doors are passed in this order, each from the room that the one before led to, with
        // the copy in hand.
        foreach (var door in (string[])["door-to-square", "arrow-left", "door-to-kitchen"]) TakeThrough(copy, door);
        Assert.Equal("kitchen", Rooms.CurrentRoom!.Name);
        Restart();
        // Sheets now looks in the kitchen, so a single match with the name of the copy means that
        // the original stayed behind. The last check finds it on the glass.
        Assert.Equal(copy, Assert.Single(Sheets).Name);
        Game.GoTo("clinic");
        Assert.Equal(sheet, Holds("copier/Glass"));
    }

    [Fact]
    public void Nothing_slips_through_the_shut_door_of_the_booth()
    {
        // The handle works both ways: this press shuts the door, and the one after the teddy has
        // landed on the floor opens it.
        Press("x-ray-booth/Handle");
        Restart();
        Put("Teddy", "x-ray-booth/Door");
        Assert.Equal("floor", Game.Find("Teddy").Parent!.Name);
        Press("x-ray-booth/Handle");
        // The door gets a second to move before anything is carried past it.
        Game.Run(1);
        Hold("Teddy", Seat);
        LetGo(Game.At(new Vector2(-1.5f, 3.6f)));
        Assert.Equal("Cushion", Game.Find("Teddy").Parent!.Name);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.2f)]
    public void A_plaster_for_the_hair_of_who_sits_below_the_window_does_not_slip_behind_it(float right)
    {
        Hold("Spare plaster", "leo/Body/Head");
        // Hold has left the finger down, so the script starts with a move and lifts at 0.5. The
        // closing move belongs to pointer 9, which presses nothing and only keeps the play going
        // until 1.5.
        Game.Play($"0 move {Game.At("leo/Body/Head", right, up: 1.25f)}\n0.5 up\n1.5 move 0 0 9");
        Assert.NotEqual("Sill", Game.Find("Spare plaster").Parent!.Name);
    }

    [Theory]
    [InlineData("slot-letter")]
    [InlineData("paper-fox")]
    [InlineData("photograph")]
    [InlineData("snapshot")]
    public void Whatever_is_of_paper_is_copied_also_after_another_sheet(string template)
    {
        // Bring hands back the name of what it made, and the copy is later expected under that
        // name plus "(Clone)".
        var paper = Bring(template, Game.Find("copier").Position.x + 2);
        // The drawing occupies the glass first, so the paper has to push it out. It is expected on
        // the floor afterwards, not in the tray or under the paper.
        Put("Cat drawing", "copier/Glass");
        Put(paper, "copier/Glass");
        Press("copier/Button");
        Restart();
        Assert.Equal((paper, paper + "(Clone)", "floor"), (Holds("copier/Glass"), Holds("copier/Tray"), Game.Find("Cat drawing").Parent!.Name));
        Game.LookAt("copier");
        // The template in the file name keeps the four cases from overwriting each other's
        // picture.
        Game.KeepPicture(template + "-copied.png");
    }

    [Fact]
    public void The_copier_refuses_an_apple()
    {
        // Copy names the new apple after its source plus "(Clone)", which is the name that Put
        // asks for below.
        Platform.Object.Copy(Game.Stage.Resources.Get<GameObject>("apple")!, Game.Find("copier").Position + new Vector3(0, -0.5f), Quaternion.Identity, Rooms.CurrentRoom!.SaveScene!);
        Game.Run(0.5f);
        Put("apple(Clone)", "copier/Glass");
        Press("copier/Button");
        Assert.Equal(("nothing", "nothing"), (Holds("copier/Glass"), Holds("copier/Tray")));
    }

    [Fact]
    public void An_empty_chair_is_printed_while_the_marker_is_high_enough()
    {
        Press("x-ray-booth/Handle");
        // Five presses bring the marker so low that the print yields no sheet; two presses up are
        // enough to get one.
        for (var i = 0; i < 5; i++) Press("x-ray-booth/Down");
        Press("x-ray-booth/Print");
        Assert.Empty(Sheets);

        Press("x-ray-booth/Up");
        Press("x-ray-booth/Up");
        Press("x-ray-booth/Print");
        Assert.Contains("chair", Assert.Single(Sheets).Name);

        Press("x-ray-booth/Handle");
        Restart();
        // The chair is still where the marker left it after the door was opened and the game
        // restarted.
        Assert.Equal(3, Game.Find("x-ray-booth/Chair").Position.y, 0.01f);

        // Asked with the door open, it shuts that first; and quitting does not cost the sheet.
        Game.Find<Zorvi3XRayMachine>("x-ray-booth").PrintXRay();
        // No time is run between the print and the restart, so the sheet must survive being cut
        // short. Two sheets are expected: the earlier one and this.
        Restart();
        Assert.Equal((true, 2), (IsShown("x-ray-booth/Door"), Sheets.Count));
    }

    [Theory]
    [InlineData("leo", true, 9, false)]
    [InlineData("leo", false, 9, true)]
    [InlineData("asha", true, 3, false)]
    [InlineData("asha", false, 3, true)]
    public void The_lamp_lends_a_colour_for_half_a_minute(string who, bool isDay, int choices, bool leaves)
    {
        // Noted before the lamp touches the skin, as the colour that has to return at the end.
        var own = Skin(who);
        ManagerRunner.FindManager<EnvironmentManager>()!.SetDayTime(isDay);
        Put(who, Bed);
        Game.Run(1);
        var lamp = Game.Find<Zorvi3Solarium>("colour-lamp");
        HashSet<Color> offered = [];
        // Ten steps are one more than the largest expected count of nine, so at least one colour
        // comes round again, and the set counts it once.
        for (var i = 0; i < 10; i++)
        {
            lamp.ChangeColors(changeUp: true);
            offered.Add(lamp.colorSprite!.Color);
        }

        Assert.Equal(choices, offered.Count);
        // Shining twice with a change of colour between must leave one pending event, not two, or
        // an earlier one could end the later loan.
        Press("colour-lamp/Shine");
        Press("colour-lamp/Next");
        Press("colour-lamp/Shine");
        var lent = Skin(who);
        Assert.Contains(lent, offered);
        Assert.Single(Game.Find(who).GetAll<EventDelayer>());

        // With the patient moved to the other chair, a further change of colour and another shine
        // must not reach them.
        Game.Carry(who, "dentist-chair/Chair/Place to sit");
        Assert.Equal("nothing", Holds(Bed));
        Press("colour-lamp/Back");
        Press("colour-lamp/Shine");
        Assert.Equal(lent, Skin(who));
        if (leaves) TakeThrough(who, "door-to-square");
        else Restart();

        // The time runs out only after the restart or the walk to the square, so the countdown has
        // to travel with the character. The event must also be gone once it has done its work.
        Game.Run(30);
        Assert.Equal(own, Skin(who));
        Assert.Empty(Game.Find(who).GetAll<EventDelayer>());
    }

    [Theory]
    [InlineData(null)]
    [InlineData("leo")]
    public void The_lamp_keeps_the_colour_that_was_chosen(string? patient)
    {
        // With null the bed stays empty, so the choice must be kept without anybody lying there.
        if (patient is not null) Put(patient, Bed);
        for (var i = 0; i < 3; i++) Press("colour-lamp/Next");
        var chosen = Picture("colour-lamp/Sample").Color;
        Game.GoTo("square");
        Game.GoTo("clinic");
        Assert.Equal(chosen, Picture("colour-lamp/Sample").Color);
        Restart();
        // One step on and one back ends at the chosen colour only if the position in the row of
        // colours was restored, not just the tint of the sample.
        Press("colour-lamp/Next");
        Press("colour-lamp/Back");
        Assert.Equal(chosen, Picture("colour-lamp/Sample").Color);
    }

    [Fact]
    public void The_cupboard_opens_only_with_all_four_pieces()
    {
        // Places are capitalised and pieces are not: "Sun" puts "sun piece" into
        // "puzzle-cupboard/Sun".
        foreach (var piece in (string[])["Sun", "Cloud", "Flower"]) Put(piece.ToLowerInvariant() + " piece", "puzzle-cupboard/" + piece);
        Restart();
        Game.LookAt("puzzle-cupboard");
        // Three pieces are in and the fourth place is empty, so this tap must not open anything.
        Game.Tap("puzzle-cupboard/Snail");
        Assert.False(IsShown("puzzle-cupboard/Open"));

        Put("snail piece", "puzzle-cupboard/Snail");
        // The handle toggles. That the first tap opens shows that laying the last piece did not
        // open the cupboard by itself.
        foreach (var isOpen in (bool[])[true, false, true])
        {
            Game.Tap("puzzle-cupboard/Handle", right: -1.1f);
            Assert.Equal(isOpen, IsShown("puzzle-cupboard/Open"));
        }

        Restart();
        Game.Run(0.3f);
        Assert.Equal(2, Game.Find<Socket>("puzzle-cupboard/Open/Upper").Count);
    }

    [Fact]
    public void The_chair_keeps_its_height_and_the_hose_both_its_ends()
    {
        Put("leo", "dentist-chair/Chair/Place to sit");
        // One press comes before the restart and one after it, so the height checked below builds
        // on the height that was restored.
        Press("dentist-chair/Pedal");
        Restart();
        Press("dentist-chair/Pedal");
        Game.Run(0.5f);
        Assert.Equal(3.8f, Game.Find("dentist-chair/Chair").Position.y, 0.01f);

        var hose = Game.Find<LineRenderer>("hand-shower/Hose");
        // There is no lifting here: the head stays in hand through both moves of the loop, until
        // LetGo.
        Game.Play($"0 down {Game.At("hand-shower/Head")}");
        foreach (var (right, up) in ((float, float)[])[(1, -2), (-4, 1)])
        {
            Game.Play($"0.3 move {Game.At("hand-shower/Tap", right, up)}");
            Game.Run(0.6f);
            // The first point of the line belongs to the tap and the last to the head. The last
            // stretch may be at most 0.7 long, so the hose cannot jump to its end in one straight
            // line.
            Assert.Equal(Game.Find("hand-shower/Tap").Position, hose.GetPoint(0));
            Assert.Equal(Game.Find("hand-shower/Head/End").Position, hose.GetPoint(hose.PointCount - 1));
            Assert.InRange((hose.GetPoint(hose.PointCount - 2) - hose.GetPoint(hose.PointCount - 1)).Length, 0, 0.7f);
            Assert.Equal("S_DRAGGABLE", Game.Find<SortingGroup>("hand-shower").SortingLayerName);
        }

        Assert.Equal(Game.Find("leo").Position.x, Game.Find("hand-shower/Head/Spray").Position.x, 0.4f);
        LetGo();
        Assert.Equal("S_INTERACTIVE", Game.Find<SortingGroup>("hand-shower").SortingLayerName);

        // One that is no furniture.
        Platform.Object.DestroyNow(Game.Find<Furniture>("hand-shower"));
        // Without the furniture component the layer set here must stay while the head is held,
        // where it changed to S_DRAGGABLE before.
        Game.Find<SortingGroup>("hand-shower").SortingLayerName = "S_OVERLAY";
        Restart();
        Game.LookAt("hand-shower/Tap");
        Game.Play($"0 down {Game.At("hand-shower/Head")}\n0.3 move {Game.At("hand-shower/Tap", 1, -2)}");
        Assert.Equal("S_OVERLAY", Game.Find<SortingGroup>("hand-shower").SortingLayerName);
    }

    /// <summary>
    /// Finds the character anew on each call, so it works after a restart and in the next room. It
    /// needs a character with a head.
    /// </summary>
    private Color Skin(string who) => Game.Find<CharacterController>(who).Head!.Color;
}
