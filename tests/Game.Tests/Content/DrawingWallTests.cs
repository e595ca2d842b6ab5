/*
 * Draws on the blackboard and sprays the brick wall through finger scripts, then compares pixels
 * of the picture on the screen. Tests start in the workshop, where the board is, and go to the
 * street for the wall. Colours of the bare board or bricks are taken before anything is drawn,
 * since they are the measure for what was wiped or left alone. Positions are offsets from the
 * middle of the board or wall, so a stroke and the pixel that checks it use the same numbers.
 */
using Framework.Actions;
using Framework.Core;
using Framework.Core.FlatLight;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>The blackboard in the workshop and the brick wall in the street, judged by what is on the screen.</summary>
public sealed class DrawingWallTests() : RoomPlay("workshop")
{
    private const string Board = "blackboard";
    private const string Wall = "Brick wall";

    [Fact]
    public void Chalk_draws_under_the_finger_and_is_back_in_its_tray_after_a_restart()
    {
        Game.LookAt(Board);
        // The bare colour and the place in the tray are noted before the first stroke.
        var (slate, tray) = (Seen(Board), Game.Find("blackboard/Pink").Position);
        Stroke(up: 0.8f);
        Choose("Yellow");
        Stroke(up: 0);
        Choose("Sponge");
        Game.Play($"0 down {Game.At(Board, 1, 1.2f)}\n0.3 move {Game.At(Board, 1, -1)}\n0.4 up\n0.8 move 0 0 9");
        // Both strokes run from -2 to 2, so the left side keeps white above yellow. The sponge
        // went down at 1 and must have cleared both there.
        Assert.Equal([ColourOf("White"), ColourOf("Yellow"), slate, slate], [Seen(Board, -1, 0.8f), Seen(Board, -1), Seen(Board, 1, 0.8f), Seen(Board, 1)]);

        Choose("Pink");
        // The finger is never lifted, so the restart comes while the chalk is away from its tray.
        Game.Play($"0 down {Game.At(Board)}\n0.3 move {Game.At(Board, 1, 1)}");
        Restart();
        Game.LookAt(Board);
        Assert.Equal(slate, Seen(Board, -1));
        Assert.Equal(0, (Game.Find("blackboard/Pink").Position - tray).Length, 0.001f);
        // Nothing is chosen after the restart, so the pink line shows that the last choice was
        // kept although the drawing was not.
        Stroke(up: -1);
        Assert.Equal(ColourOf("Pink"), Seen(Board, -1, -1));
    }

    [Theory]
    [InlineData(10)]
    [InlineData(30)]
    public void Quick_strokes_are_whole_and_a_short_tap_wipes_however_few_frames_there_are(int rate)
    {
        Rate = rate;
        Game.LookAt(Board);
        // At 10 frames a second these 0.2 seconds are about two frames for a line four units long,
        // so what lies between the frames has to be filled in.
        Game.Play($"0 down {Game.At(Board, -2, 1)}\n0.2 move {Game.At(Board, 2, 1)}\n0.2 up\n1 move 0 0 9");
        Assert.All([-1.95f, 0, 1.95f], place => Assert.Equal(ColourOf("White"), Seen(Board, place, 1)));

        Game.GoTo("street");
        Game.LookAt(Wall);
        float[] places = [-1.8f, -1, -0.2f, 0.6f, 1.4f, 2.2f];
        // Reads the six places from the screen at the time of the call, so results before and
        // after can be compared.
        Color32[] Look() => [.. places.Select(place => Seen(Wall, place, 0.9f))];
        var bricks = Look();
        // Paint lands half a unit up and to the right, so a can going from -2.4 to 2 at 0.4 paints
        // from -1.9 to 2.5 at 0.9, which covers all six places.
        Game.Play($"0 down {Game.At("graffitispray-sea")}\n0.3 move {Game.At(Wall, -2.4f, 0.4f)}\n0.6 move {Game.At(Wall, -2.4f, 0.4f)}\n0.8 move {Game.At(Wall, 2, 0.4f)}\n0.8 up\n2 move 0 0 9");
        Assert.All(bricks.Zip(Look()), static place => Assert.NotEqual(place.First, place.Second));

        // Each tap goes half a unit left of and below the place that is checked. It lasts 0.05
        // seconds, less than one frame at a rate of 10.
        foreach (var place in places) Game.Play($"0 down {Game.At(Wall, place - 0.5f, 0.4f)}\n0.05 up\n0.4 move 0 0 9");
        Game.Find<Clickable>(Wall).PointerDown(Game.Find(Wall).Position, pointerID: 0, pointerIndex: 1);
        Assert.Equal(bricks, Look());
    }

    [Fact]
    public void A_second_finger_on_the_board_draws_nothing_and_ends_no_stroke()
    {
        Game.LookAt(Board);
        var slate = Seen(Board);
        Game.Play($"""
            0 down {Game.At(Board, -2, 1)} 1
            0.1 down {Game.At(Board, -2, -1)} 2
            0.3 move {Game.At(Board, 0, -1)} 2
            0.35 up 2
            0.7 move {Game.At(Board, 2, 1)} 1
            0.8 up 1
            1.2 move 0 0 9
            """);
        // The first pixel lies on the path of the second finger and the next between the two
        // starting points, so no line may join the fingers. The third is reached by the first
        // finger after the second has been lifted.
        Assert.Equal([slate, slate, ColourOf("White")], [Seen(Board, -1, -1), Seen(Board, -1), Seen(Board, 1.5f, 1)]);
    }

    [Fact]
    public void A_pause_takes_the_board_from_its_finger_and_another_can_draw()
    {
        Game.LookAt(Board);
        // Finger 1 never goes up, so only the pause can free the board for the stroke that
        // follows.
        Game.Play($"0 down {Game.At(Board, -2, 1)} 1\n0.3 move {Game.At(Board, 2, 1)} 1\n0.4 pause\n0.6 resume\n2 move 0 0 9");
        Stroke(up: -1);
        Assert.Equal(ColourOf("White"), Seen(Board, 0, -1));
    }

    [Fact]
    public void A_can_that_was_in_hand_when_the_game_ended_or_when_it_was_sent_off_does_not_spray_on_by_itself()
    {
        const string can = "graffitispray-sea";
        (bool, bool) Sprays() => (Game.Find<ParticleSystem>(can + "/Mist").IsEmitting, Game.Find<ActionAudioControl>(can + "/Hiss").control.AudioController?.IsPlaying == true);

        Start("street");
        Hold(can, Wall);
        // First the mist, then the hiss. Both must run while the can is held, or the checks for
        // silence below would prove nothing.
        Assert.Equal((true, true), Sprays());
        Restart();
        Assert.Equal((false, false), Sprays());

        // With no time for snapping, the can is in the mailbox at once when it is let go.
        Game.Find<Socket>("mailbox-to-garden/Mouth").receiveData.snapDuration = 0;
        Put(can, "mailbox-to-garden/Mouth");
        Game.GoTo("garden");
        Game.Run(3);
        Assert.Equal((false, false), Sprays());
    }

    [Fact]
    public void Cans_uncover_their_pictures_in_place_and_a_finger_wipes_them_away()
    {
        Game.GoTo("street");
        Game.LookAt(Wall);
        // Taken from the bare wall at the spot where the second picture will be sampled and wiped.
        var bricks = Seen(Wall, 2.64f, 0.3f);
        Spray("sea", -1.1f, -0.4f);
        Spray("space", 2.64f, 0.3f);

        // The whale's cheek and the moon's forehead, by their places in the drawings.
        Assert.Equal([new Color32(0xff, 0x9f, 0xc0), new Color32(0xff, 0xe8, 0x8a)], [Seen(Wall, -0.64f, -0.4f), Seen(Wall, 2.64f, 0.3f)]);

        // Lifting the finger shows what the wall would still wait with.
        Game.Find<GraffitiWall>(Wall).updateEveryXDrag = 100;
        Game.Play($"0 down {Game.At(Wall, 2.2f, -0.2f)}\n0.05 up\n0.2 move 0 0 9");
        Assert.Equal(bricks, Seen(Wall, 2.64f, 0.3f));
    }

    [Fact]
    public void Two_cans_at_once_each_leave_their_own_picture()
    {
        Game.GoTo("street");
        Game.LookAt(Wall);
        // The fingers overlap in time but end apart, at 1 and 1.1. Each can stops half a unit
        // below the height that is sampled, because the paint lands above it.
        Game.Play($"""
            0 down {Game.At("graffitispray-sea")} 1
            0 down {Game.At("graffitispray-space")} 2
            0.3 move {Game.At(Wall, -1.7f, -0.9f)} 1
            0.3 move {Game.At(Wall, 2.04f, -0.2f)} 2
            0.6 move {Game.At(Wall, -1.1f, -0.9f)} 1
            0.9 move {Game.At(Wall, 2.64f, -0.2f)} 2
            1 up 1
            1.1 up 2
            2 move 0 0 9
            """);
        Assert.Equal([new Color32(0xff, 0x9f, 0xc0), new Color32(0xff, 0xe8, 0x8a)], [Seen(Wall, -0.64f, -0.4f), Seen(Wall, 2.64f, 0.3f)]);
    }

    [Fact]
    public void Paint_and_drawings_go_with_their_room_and_leave_nothing_behind()
    {
        (long AssetBytes, int Lit) Visit()
        {
            // The textures are held on to before their room is left, so that they can be asked
            // afterwards whether they are gone.
            var drawing = Game.Find<RawImage>("blackboard/Surface").Texture;
            Game.GoTo("street");
            Spray("rainbow", 0, 0);
            var (paint, lit) = (Picture(Wall).Sprite!, Game.Find<FlatLightReceiver>(Wall).renderers.Length);
            var texels = paint.Texture;
            // Returning here unloads the street and puts the player where the next visit starts.
            Game.GoTo("workshop");
            Assert.Equal([true, true, true], [drawing.IsGone(), paint.IsGone(), texels.IsGone()]);
            // The size of this file shows whether a visit has left entries behind: it would grow
            // from one visit to the next.
            var assets = Path.Combine(ManagerRunner.FindManager<SaveManager>()!.GetSharingDirectory(), SaveManager.IdentifierManagerFileName);
            return (new FileInfo(assets).Length, lit);
        }

        var first = Visit();
        Assert.Equal(2, first.Lit);
        // Two more visits must give the same size and the same count as the first.
        Assert.Equal([first, first], [Visit(), Visit()]);
    }

    private void Choose(string piece) => Game.Tap($"{Board}/{piece}");

    /// <summary>
    /// The colour comes from the chalk itself, so the tests hold for whatever colours the pieces
    /// have.
    /// </summary>
    private Color32 ColourOf(string piece) => Game.Find<BlackboardChalk>($"{Board}/{piece}").chalk.color;

    private void Stroke(float up) => Game.Play($"0 down {Game.At(Board, -2, up)}\n0.4 move {Game.At(Board, 2, up)}\n0.5 up\n0.9 move 0 0 9");

    /// <summary>Paint lands half a unit up and to the right of the can.</summary>
    private void Spray(string can, float right, float up)
    {
        Game.LookAt(Wall);
        // The can comes to rest half a unit below the wanted height, which puts the paint at that
        // height, half a unit right of the can.
        Game.Play($"""
            0 down {Game.At("graffitispray-" + can)}
            0.3 move {Game.At(Wall, right - 0.6f, up - 0.5f)}
            0.6 move {Game.At(Wall, right, up - 0.5f)}
            0.7 up
            1.6 move 0 0 9
            """);
    }

    private Color32 Seen(string path, float right = 0, float up = 0)
    {
        // At gives the place as text, "x y" in whole pixels, as the scripts need it. Here it is
        // turned back into numbers.
        var place = Array.ConvertAll(Game.At(path, right, up).Split(' '), int.Parse);
        // A new picture for each call, so the colour is that of the current screen.
        using var picture = Game.TakePicture();
        var pixel = picture.GetPixel(place[0], place[1]);
        return new Color32(pixel.Red, pixel.Green, pixel.Blue);
    }
}
