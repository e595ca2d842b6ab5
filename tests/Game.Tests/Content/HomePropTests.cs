/*
 * Plays the larger props of the home: kettle and burners, wall bed, bird window, toy camera,
 * bedside clock, clothes machine and steam engine. A test works a prop as a player would, with
 * Press, Put, Hold and Tap, then reads what is shown or heard. Restart or a visit to another room
 * in between checks that the state was kept, or that passing things were not. Lookups go by name
 * or path and are made again after a restart, since the objects are then new ones.
 */
using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Custom;
using Framework.Extensions;

namespace Game.Tests.Content;

public sealed class HomePropTests() : RoomPlay("living")
{
    private const string Burner = "kettle-burner/Place";
    private const string Shutters = "bird-window/Shutters";
    private const string Photo = "first photo/Look/Picture";

    private bool Steams => Game.Find<ParticleSystem>("kettle/Steam").IsEmitting;

    /// <summary>
    /// False as well when there is no audio controller, so a burner that never whistled counts as
    /// silent.
    /// </summary>
    private bool Whistles => Game.Find<ActionAudioControl>("kettle-burner/Whistle").control.AudioController is { IsPlaying: true };

    /// <summary>
    /// The birds are children of Air that come and go, so they are counted afresh at each use.
    /// </summary>
    private List<SortingGroup> Birds => Game.Find("bird-window/Air").GetAllBelow<SortingGroup>();

    [Fact]
    public void A_kettle_that_is_filled_on_its_lit_burner_boils()
    {
        Start("kitchen");
        Press("kettle-burner/Knob");
        // The burner is lit before the restart and the kettle filled after it, so a burner that
        // came back unlit would not boil it.
        Restart();
        // The milk has to stay over the rim for three seconds to fill the kettle, and it is still
        // held when the picture is kept.
        Hold(Bring("milk", Game.Find("kettle").Position.x + 1), "kettle/Rim", seconds: 3);
        Game.KeepPicture("kettle-filled.png");
        LetGo();
        Game.Run(4);
        Assert.Equal((true, true), (Steams, Whistles));
    }

    [Fact]
    public void The_cooker_boils_a_kettle_as_well_and_hands_it_on_boiling()
    {
        const string burner = "cooker/Left burner";
        Start("kitchen");
        Hold(Bring("milk", Game.Find("kettle").Position.x + 1), "kettle/Rim", seconds: 3);
        // The milk is carried off before it is let go, so that it does not come down at the
        // kettle.
        MoveTo("table/Top");
        LetGo();
        Put("pot", "table/Top");
        Put("kettle", burner + "/Place");
        // Checked before the knob is pressed, so that a kettle refused by the burner fails here
        // and not as missing steam.
        Assert.Equal("kettle", Holds(burner + "/Place"));
        Press(burner + "/Knob");
        Game.Run(3.5f);
        Game.KeepPicture("kettle-on-cooker.png");
        Assert.Equal((true, true), (Steams, Game.Find<ActionAudioControl>(burner + "/Whistle").control.AudioController is { IsPlaying: true }));
        // The other burner is lit before the kettle moves over, so it can go on boiling there.
        Press("kettle-burner/Knob");
        Put("kettle", Burner);
        Game.Run(6);
        Assert.Equal((true, true), (Steams, Whistles));
        Press("kettle-burner/Knob");
        // With the burner off, the kettle has to run out of steam within 5.5 seconds.
        Game.Run(5.5f);
        Assert.False(Steams);
    }

    [Fact]
    public void A_filled_kettle_whistles_until_it_has_cooled_or_left_the_room()
    {
        Start("kitchen");
        Press("kettle-burner/Knob");
        // As long as the filled kettles elsewhere need to boil; an empty one must not steam after
        // that.
        Game.Run(3.5f);
        Assert.False(Steams, "it is empty");
        Press("kettle-burner/Knob");

        // The mug stands on the dish under the tap and has to make room for the kettle.
        Game.Carry("sink/Basin/Dish/mug", "sink", up: -1);
        Put("kettle", "sink/Basin/Dish");
        Press("sink/Basin/Tap");
        Game.Run(2);
        Put("kettle", Burner);
        Press("kettle-burner/Knob");
        Game.Run(3);
        Assert.Equal((true, true), (Steams, Whistles));
        Game.KeepPicture("kettle.png");

        // Kept before leaving, because the burner cannot be looked up from the street. A
        // controller that is gone by then counts as silent.
        var whistle = Game.Find<ActionAudioControl>("kettle-burner/Whistle").control.AudioController;
        Game.GoTo("street");
        Assert.False(whistle.OrNull() is { IsPlaying: true });
        Game.GoTo("kitchen");
        Assert.Equal((true, true), (Steams, Whistles));
        Restart();
        Assert.Equal((true, true), (Steams, Whistles));
        Press("kettle-burner/Knob");
        // Four seconds after the burner goes off the kettle still boils, and one second later it
        // does not: cooling lasts between the two.
        Game.Run(4);
        Assert.Equal((true, true), (Steams, Whistles));
        Game.Run(1);
        Assert.Equal((false, false), (Steams, Whistles));

        Press("kettle-burner/Knob");
        Game.Run(3);
        // The kettle is boiling again when it goes through the door, and must neither steam in the
        // street nor leave its whistle behind in the kitchen.
        TakeThrough("kettle", "door-to-street");
        Assert.Equal(("street", false), (Rooms.CurrentRoom!.Name, Steams));
        Game.GoTo("kitchen");
        Assert.False(Whistles);
    }

    [Fact]
    public void A_second_kettle_ends_the_steam_of_the_first()
    {
        Start("kitchen");
        var first = Game.Find("kettle").GameObject;
        var second = Object.Copy(first, first.Transform.Position + new Vector3(0, -3), Quaternion.Identity, first.Scene);
        // Both would otherwise bear the same name, and lookups by name could not tell them apart.
        second.Name = "second kettle";
        // Fills both directly, which spares the way to the tap.
        first.Get<LiquidItem>()!.amount = second.Get<LiquidItem>()!.amount = 1;
        Press("kettle-burner/Knob");
        Game.Run(3);
        Game.Carry("kettle", "kettle-burner", right: -2, up: -2.5f);
        // Away from the burner the first kettle is still hot, so the steam that ends below is
        // ended by the second kettle and not by the carrying.
        Assert.True(Steams);

        Put("second kettle", Burner);
        // Read right after the second kettle is put down: steam and whistle stop at once, and
        // begin again only when that one boils.
        Assert.Equal((false, false), (Steams, Whistles));
        Game.Run(3);
        Assert.Equal((true, true), (Game.Find<ParticleSystem>("second kettle/Steam").IsEmitting, Whistles));
    }

    [Fact]
    public void The_wall_bed_drops_its_sleeper_and_brings_its_shelves_back()
    {
        Put("toy-camera/Photos/first photo", "wall-bed/Shelves/Upper right/First");
        // The height is noted while the bed is folded away, as opening it carries the shelves with
        // the photo up beyond 8.
        var shelf = Game.Find("first photo").Position;
        Game.Tap("wall-bed/Front", up: 2.2f);
        Assert.True(Game.Find("first photo").Position.y > 8);
        Put("tom", "wall-bed/Upper berth");
        Assert.Equal("tom", Holds("wall-bed/Upper berth"));
        Game.KeepPicture("wall-bed.png");

        // The game ends in the middle of the fold.
        Game.Play($"0 down {Game.At("wall-bed/Front", up: -2.3f)}");
        // Only 0.05 seconds of the fold have passed. After the restart it has to be complete: the
        // berth empty, tom visible near the floor and the photo back at its first height.
        Game.Run(0.05f);
        Restart();
        Game.Run(1.5f);
        Assert.Equal(("nothing", true), (Holds("wall-bed/Upper berth"), IsShown("tom")));
        Assert.InRange(Game.Find("tom").Position.y, 0, 2.4f);
        Assert.Equal(shelf.y, Game.Find("first photo").Position.y, 0.01f);

        Game.LookAt("wall-bed");
        // The lower berth opens from the right part of the front, the upper one from its middle.
        Game.Tap("wall-bed/Front", right: 1.8f, up: 2.2f);
        Assert.True(IsShown("wall-bed/Lower berth"));
    }

    [Fact]
    public void The_wall_bed_comes_back_with_its_doors_shut()
    {
        const string opened = "wall-bed/Doors/left-wall-bed-door-open";
        Press("wall-bed/Doors");
        Assert.True(IsShown(opened));
        // The first tap folds the bed out with its doors open, the second folds it back, and only
        // then are the doors looked at.
        Game.Tap("wall-bed/Front", up: 2.2f);
        Game.Tap("wall-bed/Front", right: 1.8f, up: 2.2f);
        Assert.Equal((true, false), (IsShown("wall-bed/Doors/left-wall-bed-door"), IsShown(opened)));
        // No shift in drawing may be left over from the movement.
        Assert.Null(Game.Find("wall-bed/Doors").DrawnShift);

        // A finger that slides the view leaves it alone. Something else that presses it never lets go.
        Game.Play($"0 down {Game.At("wall-bed/Front", up: 2.2f)}\n0.5 move 200 360\n1 up");
        Assert.False(IsShown("wall-bed/Lower berth"));
        var presser = Game.Find("wall-bed").GameObject.Add<Zorvi1TemporaryWaitAction>();
        (presser.waitTime, presser.clickableToActivate) = (0.5f, Game.Find<Clickable>("wall-bed/Front"));
        // The action presses the front after 0.5 seconds, so its wait and its target must be set
        // before this call. The run of 1.5 seconds leaves time for the bed to fold out.
        presser.Execute();
        Game.Run(1.5f);
        Assert.True(IsShown("wall-bed/Lower berth"));
    }

    [Fact]
    public void One_bird_comes_at_a_time_and_none_is_saved()
    {
        CallBird();
        Restart();
        Game.Run(2);
        // One bird may be there, but not a saved one beside a new one. The shutters' collider must
        // be on, or they could not be pressed again.
        Assert.True(Birds.Count <= 1 && Game.Find<PolygonCollider2D>(Shutters).Enabled);

        CallBird();
        Game.Run(2);
        Game.KeepPicture("bird.png");
        // Assert.Single also hands the bird back, whose name is needed for the path, as it is made
        // during play.
        Press("bird-window/Air/" + Assert.Single(Birds).Name);
        Game.Run(1);
        Assert.Empty(Birds);

        CallBird();
        Game.Run(2);
        // Pressing the shutters with a bird in the air shuts it out, and it must be gone a second
        // later.
        Press(Shutters);
        Game.KeepPicture("bird-shut-out.png");
        Game.Run(1);
        Assert.Empty(Birds);
    }

    [Fact]
    public void A_photo_keeps_its_picture_and_size_in_another_room()
    {
        // The size of the blank picture is the measure for the photo, which must be just as wide
        // after two doors and a restart.
        var blank = Picture(Photo).WorldBounds.Size;
        Put("toy-camera", "tom/Body/Torso/Arm Left/Hand Left Socket");
        Press("toy-camera");
        var replaced = Picture(Photo).Sprite!;
        Press("toy-camera");
        // The second photo replaces the first on the same card, and the texture of the first must
        // be gone by then, or they would pile up with each press.
        Assert.True(replaced.Texture == null);
        Assert.Equal("toy-camera", Holds("tom/Body/Torso/Arm Left/Hand Left Socket"));
        // The PNG bytes are kept to compare with those loaded in the other room, where equal bytes
        // mean an unchanged picture.
        var taken = Game.Find<KeptPicture>(Photo).Png;
        Put("first photo", "photo-line/Right");
        Assert.Equal("first photo", Holds("photo-line/Right"));
        Game.KeepPicture("photo.png");

        TakeThrough("first photo", "door-to-street");
        TakeThrough("first photo", "door-to-bedroom");
        Restart();
        var shown = Picture(Photo).Sprite!;
        Assert.Equal(("bedroom", Vector2.Zero), (Rooms.CurrentRoom!.Name, shown.Pivot));
        Assert.Equal(taken, shown.Texture.Png);
        Assert.Equal(blank.x, Picture(Photo).WorldBounds.Size.x, 0.01f);

        // Forty bytes are too few for a whole picture. The complaint must be announced before the
        // restart, because loading is what raises it; the card then shows the blank picture.
        Game.Find<KeptPicture>(Photo).Png = taken[..40];
        Complaints.Expect("is damaged");
        Restart();
        Assert.Equal("snapshot-blank", Picture(Photo).Sprite!.Name);
    }

    [Fact]
    public void A_photo_that_is_put_back_is_taken_anew_when_its_turn_comes()
    {
        Press("toy-camera");
        var old = Picture(Photo).Sprite;
        Put("first photo", "photo-line/Left");
        // Put back, the first photo lies behind the others, so the next press takes another one
        // and leaves its sprite as it was.
        Put("first photo", "toy-camera/Photos");
        Press("toy-camera");
        Assert.Same(old, Picture(Photo).Sprite);

        Restart();
        // Read again, because the restart made a new sprite. With the other two on the line only
        // the first photo is left in the camera, so now it is taken anew.
        old = Picture(Photo).Sprite;
        Put("second photo", "photo-line/Left");
        Put("third photo", "photo-line/Right");
        Press("toy-camera");
        Assert.Equal("first photo", Holds("toy-camera/Photos"));
        Assert.NotSame(old, Picture(Photo).Sprite);
    }

    [Fact]
    public void The_camera_has_another_photo_when_its_own_hang_on_the_line()
    {
        const string next = "snapshot(Clone)";
        Put("first photo", "photo-line/Left");
        Put("second photo", "photo-line/Middle");
        Put("third photo", "photo-line/Right");
        Game.Run(1.5f);
        // With all three photos on the line the camera must have brought forth a further one
        // within 1.5 seconds, and a restart must not lose it.
        Assert.Equal(next, Holds("toy-camera/Photos"));
        Restart();
        Press("toy-camera");
        Assert.NotEmpty(Game.Find<KeptPicture>(next + "/Look/Picture").Png);
        Game.KeepPicture("fourth-photo.png");

        // Cards from the booth hang there as well.
        Put("third photo", "toy-camera/Photos");
        // Bring returns the name of what it fetched, which the following steps use to find the
        // card.
        var card = Bring("photograph", Game.Find("photo-line").Position.x + 2);
        Put(card, "photo-line/Right");
        Game.KeepPicture("card-on-line.png");
        Assert.Equal((card, next), (Holds("photo-line/Right"), Holds("toy-camera/Photos")));
        // The third photo was put back behind the new one. Once that one leaves, the camera must
        // offer the third and not make yet another.
        Put(next, "tom/Body/Torso/Arm Left/Hand Left Socket");
        Game.Run(1.5f);
        Assert.Equal("third photo", Holds("toy-camera/Photos"));
    }

    [Fact]
    public void The_bedside_clock_follows_the_calendar()
    {
        Start("bedroom");
        // Three seconds before ten. After 1.5 seconds the clock still shows 09:59, and after 4.5
        // in all it has passed the hour.
        Game.Stage.Calendar.Now = Calendar.Parse("2031-03-02 09:59:57");
        var digits = Game.Find<TextMesh>("Bedside clock/Case/Digits");
        Game.Run(1.5f);
        Assert.Equal("09:59", digits.Text);
        Game.Run(3);
        Assert.Equal("10:00", digits.Text);
        Press("Bedside clock");
        Assert.False(digits.GameObject.IsActive);
    }

    [Fact]
    public void The_clothes_machine_prints_what_its_pads_show_also_after_a_visit_elsewhere()
    {
        Start("workshop");
        Put("white shirt", "clothes-machine/Drum");
        foreach (var key in (string[])["Modes/Print", "Patterns/Row/heart"]) Press("clothes-machine/" + key);
        // Leaving and returning loads the machine again, and each pad must still show its own
        // pattern, not only the chosen heart.
        GoOutAndReturn();
        foreach (var pattern in (string[])["star", "heart", "flower", "rainbow", "dots", "fish"])
        {
            Assert.Equal("print-" + pattern, Picture($"clothes-machine/Patterns/Row/{pattern}/Motif").Sprite!.Name);
        }
    }

    [Fact]
    public void A_dyed_and_printed_shirt_stays_so()
    {
        Start("workshop");
        Put("white shorts", "clothes-machine/Drum");
        // With shorts in the drum the cover over the modes is drawn, whereas the shirt that
        // follows can be printed.
        Assert.True(Picture("clothes-machine/Modes/Cover").Enabled);

        Put("white shirt", "clothes-machine/Drum");
        // The order matters: Go carries out the mode that is set, so it is pressed once for the
        // dye and again after the print mode and its pattern are chosen.
        foreach (var key in (string[])["Colours/leaf", "Go", "Modes/Print", "Patterns/On", "Patterns/Row/rainbow", "Go"]) Press("clothes-machine/" + key);
        Game.KeepPicture("clothes-machine.png");
        Assert.Equal("print-rainbow-folded", Picture("white shirt/Look/Folded/Folded Sticker").Sprite!.Name);

        // A pattern without a folded picture.
        var machine = Game.Find<Zorvi1ClothMachine>("clothes-machine");
        // With no folded pictures to choose from, a further Go must leave the folded sticker as it
        // was.
        machine.patternsFolded = [];
        Press("clothes-machine/Go");
        Assert.Equal("print-rainbow-folded", Picture("white shirt/Look/Folded/Folded Sticker").Sprite!.Name);

        // The game ends while the shirt is out of the drum.
        var leaf = Picture("clothes-machine/Colours/leaf").Color;
        machine.SelectColors();
        // Called directly, so that the restart follows while the change is under way. The shirt
        // must then be back in the drum.
        machine.MakeChange();
        Restart();
        Assert.Equal("white shirt", Holds("clothes-machine/Drum"));

        // Takes whoever stands furthest to the right and keeps only the name, as the object itself
        // does not outlast the restart.
        var name = Rooms.CurrentRoom!.SaveScene!.GetAll<CharacterController>().MaxBy(static person => person.Transform.Position.x)!.Name;
        Put("white shirt", name + "/Body/Torso");
        Restart();
        Game.LookAt(name);
        Game.KeepPicture("printed-shirt.png");
        // The worn copy has the dyed cloth first and the print second; both are read after a
        // restart, so they come from the save.
        var worn = Game.Find<Outfit>("white shirt").torsoClone!;
        Assert.Equal((leaf, "print-rainbow"), (worn[0]!.Color, worn[1]!.Sprite!.Name));

        var seat = Rooms.CurrentRoom.SaveScene.GetAll<Socket>().First(static socket => socket.HasTag(SocketTagValues.AREA_CHARACTER_SITTING));
        // Sitting down changes the pose, and the same worn renderers must keep colour and print
        // through it.
        Assert.True(seat.TryToReceive(Game.Find(name)));
        Game.Run(0.5f);
        Assert.Equal((leaf, "print-rainbow"), (worn[0]!.Color, worn[1]!.Sprite!.Name));
    }

    [Fact]
    public void The_engine_follows_its_slider_while_its_main_switch_is_on()
    {
        Start("workshop");
        // Looks the hum up at each call, so it can be used on both sides of a restart.
        float Volume() => Game.Find<ActionAudioControl>("Steam engine/Hum").control.AudioController!.Volume;
        bool Smokes() => Game.Find<ParticleSystem>("Steam engine/Chimney").IsEmitting;
        Game.LookAt("Steam engine");
        Game.Tap("Steam engine/Handle", right: 0.25f);
        Assert.True(Volume() > 0.1f && Smokes(), "a tap turns it up, too");
        // The pull goes beyond the end of the slider, and the volume must stop at 1.
        Game.Drag("Steam engine/Handle", right: 2, up: 0);
        Restart();
        Assert.Equal((1, true), (Volume(), Smokes()));

        // Another hand turns it off while the first has the slider.
        Game.Play($"0 down {Game.At("Steam engine/Handle")} 1\n0.2 tap {Game.At("Steam engine/Main switch")} 2\n0.6 move {Game.At("Steam engine/Handle", -0.2f)} 1\n0.8 move {Game.At("Steam engine/Handle", 2)} 1\n0.9 up 1");
        Game.Drag("Steam engine/Handle", right: -2, up: 0);
        Assert.Equal((0, false), (Volume(), Smokes()));
        Restart();
        Assert.Equal((0, false, true), (Volume(), Smokes(), Picture("Steam engine/Handle").Enabled));
        Press("Steam engine/Main switch");
        // Switched on again, the engine runs at full, whatever was done to the slider while it was
        // off, and then follows the slider once more.
        Assert.Equal((1, true), (Volume(), Smokes()));
        Game.Drag("Steam engine/Handle", right: -2, up: 0);
        Assert.Equal((0, false), (Volume(), Smokes()));
    }

    /// <summary>Opens and shuts the window until one is on its way.</summary>
    private void CallBird()
    {
        // Not each press brings a bird, so it tries up to 30 times and stops at the first; the
        // check below fails if none came or more than one did.
        for (var tries = 0; tries < 30 && Birds.Count == 0; tries++) Press(Shutters);
        Assert.Single(Birds);
    }
}
