/*
 * Tries what alters people for a while or for good: seeds that shrink, lift or colour them, a
 * machine that gives hair, a flower that makes them sneeze, and beds in which they snore. The
 * tests play in the tower unless Start opens another room. Effects take time, so a door, a restart
 * or a drag may cut in, and the person must then be as before or carry the effect along. Scales,
 * hair sprites, faces and playing sounds serve as evidence.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Custom;
using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>Seeds, the hair machine, the dusty flower and snoring.</summary>
public sealed class ChangedPeopleTests() : RoomPlay("tower")
{
    private const string Chair = "hair-machine/Place to sit";
    private const string Stool = "dusty-flower/Place to sit";

    /// <summary>In Kai's very middle a finger gets the collar of his cape.</summary>
    private const float Belly = -0.5f;

    [Fact]
    public void A_second_shrinking_seed_lasts_longer_and_nobody_leaves_the_room_small()
    {
        Game.LookAt("kai");
        Game.KeepPicture("seeds.png");
        Feed("shrinking seed");
        Feed("second shrinking seed");
        // Four seconds after the second seed kai must still be at his smallest, a fifth of his
        // height.
        Game.Run(4);
        Game.KeepPicture("small.png");
        Assert.Equal(0.2f, Game.Find("kai/Body").LocalScale.y, 0.001f);

        TakeThrough("kai", "door-to-street");

        Assert.Equal(("street", Vector3.One), (Rooms.CurrentRoom!.Name, Game.Find("kai/Body").LocalScale));
        Assert.Equal(2.7f, Game.Find<BoxCollider2D>("kai").Size.y, 0.001f);

        Hold("kai", "door-to-kitchen/Way", up: Belly);
        GoThrough("door-to-kitchen");
        Hold("kai", "Left chair/Place to sit", up: Belly);
        LetGo();
        Assert.Equal("kai", Holds("Left chair/Place to sit"));
    }

    [Fact]
    public void A_seed_that_passes_a_pets_mouth_works_on_whom_it_goes_on_to()
    {
        var mouth = Game.Find("kai" + Mouth).Position;
        // Moves the whole owl by the distance from its muzzle to a point 0.75 left of kai's mouth,
        // so that one finger passes the pet first and kai next.
        Game.Find("owl").Position += mouth - new Vector3(0.75f, 0) - Game.Find("owl/Muzzle").Position;
        Hold("shrinking seed", "owl/Muzzle");
        Game.Play($"0.3 move {Game.At("kai" + Mouth)}");
        Game.Run(2);
        Assert.False(IsShown("shrinking seed"));
        Assert.True(Game.Find("kai/Body").LocalScale.y < 0.9f);
    }

    [Theory]
    [InlineData("floating seed")]
    [InlineData("green seed")]
    public void A_seed_does_nothing_to_somebody_seated(string seed)
    {
        var (kai, skin) = (Game.Find("kai"), Picture("kai/Body/Head").Color);
        var seat = Bring("chair", x: -4.5f) + "/Place to sit";
        Hold("kai", seat, up: Belly);
        LetGo();
        Assert.Equal("kai", Holds(seat));
        var place = kai.LocalPosition;

        Feed(seed);
        // The seed is used up all the same; only its effect is missing.
        Assert.False(IsShown(seed));
        Game.Run(1);
        Assert.Equal((place, skin), (kai.LocalPosition, Picture("kai/Body/Head").Color));
    }

    [Fact]
    public void No_finger_takes_a_floater_and_one_who_is_tiny_as_well_comes_down_whole()
    {
        Feed("shrinking seed");
        Feed("floating seed");
        Game.Run(1);
        // A drag by this spot moves people elsewhere, so here it is the floating that keeps him
        // out of the hand.
        Game.Play($"0 down {Game.At("kai/Body/Head/Touch")}\n0.3 move 900 300");
        Assert.False(Game.Find<Draggable>("kai").IsInHand);
        LetGo();
        Game.Run(6);

        Assert.Equal((Vector3.One, "floor"), (Game.Find("kai/Body").WorldScale, Game.Find("kai").Parent?.Name));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Somebody_green_who_floats_is_as_before_when_it_wears_off_or_the_game_ends(bool quits)
    {
        var skin = Picture("kai/Body/Head").Color;
        Feed("green seed");
        Feed("floating seed");
        Game.Run(1.5f);
        Game.KeepPicture("floating.png");
        Assert.NotEqual(skin, Picture("kai/Body/Head").Color);
        Assert.True(Game.Find("kai").Position.y > 2);

        // A restart must end both effects at once, so one second is enough before the checks,
        // whereas wearing off is given six.
        if (quits) Restart();
        Game.Run(quits ? 1 : 6);

        Assert.Equal(skin.ToString(), Picture("kai/Body/Head").Color.ToString());
        Assert.Equal(0, Game.Find("kai").LocalRotation.z, 0.001f);
        Assert.InRange(Game.Find("kai").Position.y, 0.2f, 0.6f);
        Assert.True(Game.Find<Draggable>("kai").draggableCollider!.Enabled && Game.Find<Limbs>("kai/Body").Enabled);
        Assert.Null(Game.Find("kai/Body").Get<SpecialSeeds>());
        // If the green seed is in sight the jar must hold two, and if it is hidden one, so either
        // way the sum is 2.
        Assert.Equal(2, Game.Find<Socket>("Frog jar/Inside").Count + (IsShown("green seed") ? 0 : 1));
    }

    [Fact]
    public void The_hair_machine_learns_a_style_once_and_hands_it_on()
    {
        Start("salon");
        var known = Styles();
        Put("coco", Chair);
        Game.Run(0.5f);
        Game.KeepPicture("hair-machine.png");
        Restart();
        // Coco's style was learned before the restart and must not be learned a second time after
        // it.
        Assert.Equal((known + 1, known + 1), (Styles(), Game.Find("hair-machine/Heads").ChildCount));

        Game.LookAt("coco");
        Game.Drag("coco/Body/Head/Touch", -2.5f, -1);
        Put("emil", Chair);
        Press("hair-machine/Up");
        Press("hair-machine/Up");
        Press("hair-machine/OK");
        Game.KeepPicture("hair-machine-working.png");
        // Ends the game while the machine is at work, so emil keeps his old hair until OK is
        // pressed again.
        Restart();
        Assert.Equal("hair-parting-front", HairOf("emil"));

        Press("hair-machine/OK");
        Game.Run(2);
        Game.KeepPicture("hair-machine-done.png");
        TakeThrough("emil", "door-to-square");
        Assert.Equal(("square", "hair-bob-front"), (Rooms.CurrentRoom!.Name, HairOf("emil")));
        // The face must refer to the very hair that is now the head's child 2.
        Assert.Same(Game.Find("emil/Body/Head").GetChild(2), Game.Find<CharacterFace>("emil/Body/Head/Face").visualData.hair!.Transform);

        int Styles() => Game.Find<HairMachine>("hair-machine").hairs.Count;
    }

    [Fact]
    public void Hats_shampoo_and_dye_work_on_new_hair_at_once()
    {
        const string crown = "coco/Body/Head/Hat Socket";
        Start("salon");
        Put("coco", Chair);
        Press("hair-machine/OK");
        Game.Run(2);
        // Fetched after the machine is done, so that this is the new hair.
        var hair = Game.Find<CharacterHair>("coco/Body/Head/Hair");
        var colour = hair.front!.Color;
        Assert.Equal("hair-whirl-front", HairOf("coco"));

        Hold("blue-shampoo", crown, seconds: 1.2f);
        // Moved off the head before the finger lets go, so that the bottle is not dropped on the
        // hat socket.
        MoveTo("Shampoo shelf");
        LetGo();
        Assert.True(Game.Find<ParticleSystemEntity>("coco/Body/Head/Foam").particleSystem.Count > 30);

        Hold(Bring("hair-chalk"), crown, seconds: 2);
        MoveTo("Shampoo shelf");
        LetGo();
        Assert.NotEqual(colour, hair.front.Color);

        Put(Bring("cap"), crown);
        Assert.Same(hair.safeSprite, hair.front.Sprite);
    }

    [Fact]
    public void A_baby_has_styles_of_its_own_and_work_for_somebody_who_has_left_changes_nobody()
    {
        Start("salon");
        var baby = Bring("pip");
        Put(baby, Chair);
        Assert.Equal(4, Game.Find<HairMachine>("hair-machine").babyHairs.Count);
        Press("hair-machine/OK");
        Game.Run(2);
        Assert.Equal("hair-tufts-front", HairOf(baby));

        Press("hair-machine/Down");
        Press("hair-machine/OK");
        // The baby is pulled off while the machine works on the next style, so the old hair must
        // stay. With the chair empty, OK can no longer be pressed.
        Game.Drag(baby + "/Body/Head/Touch", -2.5f, -1);
        Game.Run(2);
        Assert.Equal(("hair-tufts-front", false), (HairOf(baby), Game.Find<CircleCollider2D>("hair-machine/OK").Enabled));
    }

    [Fact]
    public void Each_who_sat_under_the_flower_sneezes_once_wherever_he_is()
    {
        Start("garden");
        Put("lina", Stool);
        Game.KeepPicture("flower.png");
        Game.Drag("lina/Body/Head/Touch", -3, -1);
        Put("hugo", Stool);
        // Lina sneezes after she has left the stool and although hugo has taken it.
        Assert.Equal(1, Sneezes("lina", 3.5f));

        Game.Drag("hugo/Body/Head/Touch", 3, -1);
        Game.Run(2);
        // Sitting down a second time must not add a second sneeze, and the one that is due must go
        // with him into the street.
        Put("hugo", Stool);
        Hold("hugo", "arrow-right/Way", seconds: 2);
        Game.Play("0 up");
        Game.WaitForRoom();

        Assert.Equal(("street", 1), (Rooms.CurrentRoom!.Name, Sneezes("hugo", 12)));
        Assert.Null(Game.Find("hugo").Get<EventDelayer>());
    }

    [Fact]
    public void A_tickle_outlasts_a_restart()
    {
        Start("garden");
        Put("lina", Stool);
        Restart();

        Assert.Equal(1, Sneezes("lina", 11));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_copier_that_lacks_a_module_or_a_type_for_a_listener_says_so_and_copies_nothing(bool hasModule)
    {
        Start("garden");
        var copier = Game.Find<EventDelayerCopier>(Stool);
        // Either the types to copy or the delayer's modules are missing; both must lead to one
        // complaint and no EventDelayer on lina.
        if (hasModule) copier.components = [];
        else copier.delayer!.modules = [];

        var told = Complaints.Expect("copies nothing");
        copier.CopyDelay(Game.Find("lina"));
        Assert.Single(told);
        Assert.Null(Game.Find("lina").Get<EventDelayer>());
    }

    [Theory]
    [InlineData("otto", "bed", "snore")]
    [InlineData("ben", "bed", "boy-snore")]
    [InlineData("nana", "bed", "whistling-snore")]
    [InlineData("pip", "cot", "baby-snore")]
    public void A_sleeper_snores_now_and_then_on_the_next_visit_until_he_is_taken_out(string who, string bed, string snore)
    {
        var inside = bed + "/Inside";
        Start("bedroom");
        if (who is "otto" or "ben") who = Bring(who);
        // Skipped for a sleeper who already lies there.
        if (Holds(inside) != who) Put(who, inside);
        Game.GoTo("closet");
        Game.GoTo("bedroom");

        // He is taken out in the middle of a snore.
        var heard = Heard().SkipWhile(static sound => sound == "").SkipWhile(sound => sound == snore).SkipWhile(static sound => sound == "");
        // Samples are drawn one by one, 5 seconds of play apart, and the filters pass over
        // silence, one snore and the silence after it. First stops at the next sound without
        // playing on, so he is dragged out while it is still heard. If 20 samples bring no second
        // snore, First throws.
        Assert.Equal(snore, heard.First());
        Game.LookAt(who);
        Game.Drag(who + "/Body/Head/Touch", 3, -2);
        Assert.Equal([""], Heard().Take(3).Distinct());

        IEnumerable<string> Heard()
        {
            for (var turn = 0; turn < 20; turn++, Game.Run(5))
            {
                // Joins the names of the looping clips, so two at once would give a name that no
                // case expects.
                yield return string.Concat(Game.Find(inside).GetAllBelow<AudioSource>().Where(static source => source.IsPlaying && source.Loops).Select(static source => source.Clip!.Name));
            }
        }
    }

    private string HairOf(string person) => Picture(person + "/Body/Head/Hair/Front").Sprite!.Name;

    private void Feed(string seed)
    {
        Hold(seed, "kai" + Mouth, seconds: 1.2f);
        LetGo();
    }

    private int Sneezes(string person, float seconds)
    {
        var (face, count) = (Game.Find<CharacterFace>(person + "/Body/Head/Face"), 0);
        // Steps frame by frame and counts only the change into Wonder, so a sneeze that lasts many
        // frames counts once, and a face that already shows it at the start is not counted.
        for (var before = face.currentEmotion; seconds > 0; seconds -= Game.Frame, before = face.currentEmotion)
        {
            Game.Stage.RunFrame(Game.Frame);
            if (face.currentEmotion == (int)CharacterEmotionType.Wonder && before != face.currentEmotion) count++;
        }

        return count;
    }
}
