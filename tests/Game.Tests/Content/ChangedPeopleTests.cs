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

    [Fact]
    public void A_second_shrinking_seed_lasts_longer_and_nobody_leaves_the_room_small()
    {
        Game.LookAt("kai");
        Game.KeepPicture("seeds.png");
        Feed("shrinking seed");
        Feed("second shrinking seed");
        Game.Run(4);
        Game.KeepPicture("small.png");
        Assert.Equal(0.2f, Game.Find("kai/Body").LocalScale.y, 0.001f);

        TakeThrough("kai", "door-to-street");

        Assert.Equal(("street", Vector3.One), (Rooms.CurrentRoom!.Name, Game.Find("kai/Body").LocalScale));
        Assert.True(Game.Find<DraggableSocketHandler>("kai").Enabled);
        Assert.Equal(2.7f, Game.Find<BoxCollider2D>("kai").Size.y, 0.001f);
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

        if (quits) Restart();
        Game.Run(quits ? 1 : 6);

        Assert.Equal(skin.ToString(), Picture("kai/Body/Head").Color.ToString());
        Assert.Equal(0, Game.Find("kai").LocalRotation.z, 0.001f);
        Assert.InRange(Game.Find("kai").Position.y, 0.2f, 0.6f);
        Assert.True(Game.Find<Draggable>("kai").draggableCollider!.Enabled && Game.Find<Limbs>("kai/Body").Enabled);
        Assert.Null(Game.Find("kai/Body").Get<SpecialSeeds>());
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
        Assert.Equal((known + 1, known + 1), (Styles(), Game.Find("hair-machine/Heads").ChildCount));

        Game.LookAt("coco");
        Game.Drag("coco/Body/Head/Touch", -2.5f, -1);
        Put("emil", Chair);
        Press("hair-machine/Up");
        Press("hair-machine/Up");
        Press("hair-machine/OK");
        Game.KeepPicture("hair-machine-working.png");
        Restart();
        Assert.Equal("hair-parting-front", HairOf("emil"));

        Press("hair-machine/OK");
        Game.Run(2);
        Game.KeepPicture("hair-machine-done.png");
        TakeThrough("emil", "door-to-square");
        Assert.Equal(("square", "hair-bob-front"), (Rooms.CurrentRoom!.Name, HairOf("emil")));
        Assert.Same(Game.Find("emil/Body/Head").GetChild(2), Game.Find<CharacterFace>("emil/Body/Head/Face").visualData.hair!.Transform);

        int Styles() => Game.Find<HairMachine>("hair-machine").hairs.Count;
        string HairOf(string person) => Picture(person + "/Body/Head/Hair/Front").Sprite!.Name;
    }

    [Fact]
    public void Each_who_sat_under_the_flower_sneezes_once_wherever_he_is()
    {
        Start("garden");
        Put("lina", Stool);
        Game.KeepPicture("flower.png");
        Game.Drag("lina/Body/Head/Touch", -3, -1);
        Put("hugo", Stool);
        Assert.Equal(1, Sneezes("lina", 3.5f));

        Game.Drag("hugo/Body/Head/Touch", 3, -1);
        Game.Run(2);
        Put("hugo", Stool);
        Hold("hugo", "arrow-right/Way", seconds: 2);
        Game.Play("0 up");
        Game.WaitForRoom();

        Assert.Equal(("street", 1), (Rooms.CurrentRoom!.Name, Sneezes("hugo", 12)));
        Assert.Null(Game.Find("hugo").Get<EventDelayer>());
    }

    [Fact]
    public void A_copier_that_lacks_a_type_for_a_listener_says_so_and_copies_nothing()
    {
        Start("garden");
        var copier = Game.Find<EventDelayerCopier>(Stool);
        copier.components = [];

        Assert.Single(Complaints(() => copier.CopyDelay(Game.Find("lina"))));
        Assert.Null(Game.Find("lina").Get<EventDelayer>());
    }

    [Fact]
    public void A_sleeper_snores_now_and_then_after_a_restart_until_he_is_taken_out()
    {
        Start("bedroom");
        Restart();
        Assert.Equal(["", "baby-snore"], Heard(12).Distinct().Order());

        Game.Find<Socket>("cot/Inside").TryToRemoveAll(drop: true, supressErrors: false);
        Assert.Equal([""], Heard(4).Distinct());

        IEnumerable<string> Heard(int turns)
        {
            for (; turns > 0; turns--, Game.Run(5))
            {
                yield return string.Concat(Game.Find("cot/Inside").GetAllBelow<AudioSource>().Where(static source => source.IsPlaying && source.Loops).Select(static source => source.Clip!.Name));
            }
        }
    }

    private void Feed(string seed)
    {
        Hold(seed, "kai" + Mouth, seconds: 1.2f);
        LetGo();
    }

    private int Sneezes(string person, float seconds)
    {
        var (face, count) = (Game.Find<CharacterFace>(person + "/Body/Head/Face"), 0);
        for (var before = face.currentEmotion; seconds > 0; seconds -= Game.Frame, before = face.currentEmotion)
        {
            Game.Stage.RunFrame(Game.Frame);
            if (face.currentEmotion == (int)CharacterEmotionType.Wonder && before != face.currentEmotion) count++;
        }

        return count;
    }
}
