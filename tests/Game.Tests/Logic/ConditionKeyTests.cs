/*
 * Checks each condition key on a pair of things, one for which the condition holds and one for
 * which it doesn't. Furnish first copies in what the kitchen lacks and puts some things into a
 * known state. The test then sends the rows of s_cases through Holds and at last compares their
 * keys with the registered ones. A new key therefore needs a row here, and often a line in Furnish
 * to make its two things differ.
 */
using Framework.Extensions;
using Game.Tests.Content;

namespace Game.Tests.Logic;

/// <summary>All that conditions can ask, asked of the things and people of the town.</summary>
public sealed class ConditionKeyTests() : KitchenPlay
{
    /// <summary>
    /// The plus parts a type's full name from the member to read, which the rows add at the end.
    /// </summary>
    private const string Touch = "Framework.Core.Draggable+";
    private const string Place = "Framework.Core.Sockets.Socket+";

    /// <summary>Where a key reads something, both things have it to be read: it is the value that decides.</summary>
    private static readonly (string Condition, string Yes, string No)[] s_cases =
    [
        ("name is fries", "fries", "fish"),
        ("gameobject_active is x", "fries", "Hotplate/Light"),
        ("renderer_color == 1,1,1,1", "ghost/Look", "Hotplate/Light"),
        ("renderer_spritename has ghost", "ghost/Look", "puffer-fish/Look"),
        ("particles_color == 1,0,0,1", "fries/Steam", "fries/Smoke"),
        ("physics_weight > 2", "toolbox", "fries"),
        ("is_socket is x", "mia" + Mouth, "mia"),
        ("has_socket is x", "mia", "ghost"),
        ("socket_tag has mouth", "mia" + Mouth, "flower-pot"),
        ("socket_count > 0", "mia/Body/Torso/Torso Socket", "mia" + Mouth),
        ("is_character is x", "mia" + Mouth, "ghost"),
        ("is_mannequin is x", "mannequin/Body", "ghost"),
        ("char_gender is 1", "mia" + Mouth, "ben"),
        ("char_age is 0", "man", "girl"),
        ("char_standing is x", "man", "girl"),
        ("char_sitting is x", "girl", "boy"),
        ("char_sleeping is x", "boy", "man"),
        ("is_fooditem is x", "fries", "jug"),
        ("food_full is x", "fries", "pizza"),
        ("food_burned is x", "sausage", "fish"),
        ("food_cooked is x", "fish", "fries"),
        ("food_plated is x", "spaghetti", "fries"),
        ("food_condimented is x", "fries", "sausage"),
        ("is_liquiditem is x", "jug", "fish"),
        ("liquid_full is x", "teapot", "jug"),
        ("liquid_empty is x", "glass", "jug"),
        ("liquid_percent < 0.6", "jug", "teapot"),
        ("is_plant is x", "flower-bed", "bean"),
        ("plant_set is x", "flower-pot", "flower-bed/1"),
        ("plant_growing is x", "flower-pot", "flower-bed/1"),
        ("plant_grown is x", "flower-bed/2", "flower-pot"),
        ("is_scrollable is x", "hat-rack/Row/1", "hat-rack"),
        ("is_contextual is x", "cat", "ghost"),
        ("is_breakable is x", "glass", "ghost"),
        ("is_stackable is x", "block", "ghost"),
        ("dataholder_keytag is fruit", "apple", "story-cape"),
        ("dataholder_string is kettle", "kettle", "court-ball"),
        ("dataholder_bool is x", "blender-cup", "goods"),
        ("dataholder_int == 2", "story-cape", "tree-row"),
        ("dataholder_float > 2 1", "puffer-fish", "ghost"),
        ("dataholder_color == 1,0,0,1", "chameleon", "apple"),
        ("_string has fries " + Touch + "Name", "fries", "fish"),
        ("_bool is x " + Place + "allowSnapPreview", "mia" + Mouth, "flower-pot"),
        ("_int > 0 " + Place + "Count", "mia/Body/Torso/Torso Socket", "mia" + Mouth),
        ("_float < 3 " + Touch + "respawnInterval", "bean", "flower-pot"),
        ("_enum == 1 Framework.Extensions.CharacterBase+state", "girl", "man"),
        ("_array_length == 4 Framework.Extensions.SeedPlant+plantSpriteStates", "flower-pot", "flower-bed/1"),
    ];

    [Fact]
    public void Every_key_tells_one_thing_from_another()
    {
        Furnish();
        // Assert.All goes through the whole table before it reports, so one run shows each row
        // that fails.
        Assert.All(s_cases, row => Assert.Equal((true, false), (Holds(row.Condition, row.Yes), Holds(row.Condition, row.No))));
        // Holds puts "target " in front, so this asks for a key with an empty name between two
        // spaces, which must not hold.
        Assert.False(Holds(" is x", "fries"));

        // Other tests add keys of their own.
        var known = ConditionKeys.Names.ToList().Where(static key => !key.StartsWith("test_", StringComparison.Ordinal));
        // Both lists are sorted but not made distinct, so a key without a row fails the test, and
        // so does a key with two.
        Assert.Equal(known.Order(), s_cases.Select(static row => row.Condition.Split(' ')[0]).Order());
    }

    /// <summary>
    /// The source is null, so a condition can speak of the target only. thing may be a path to a
    /// child, such as fries/Steam.
    /// </summary>
    private bool Holds(string condition, string thing) => RawConditions.Check(null, Game.Find(thing).GameObject, "target " + condition);

    /// <summary>Brings what the kitchen lacks, and has things happen to some.</summary>
    private void Furnish()
    {
        string[] brought =
        [
            "ghost", "puffer-fish", "chameleon", "flower-pot", "flower-bed", "bean", "mannequin", "man", "girl", "boy", "hat-rack", "block",
            "story-cape", "court-ball", "blender-cup", "goods", "tree-row",
        ];
        foreach (var template in brought)
        {
            // Renamed after its template, because the rows and the steps below find things by that
            // name.
            Platform.Object.Copy(Game.Stage.Resources.Get<GameObject>(template)!, new Vector3(0, 1), Quaternion.Identity, Rooms.CurrentRoom!.SaveScene!).Name = template;
        }

        Game.Run(0.1f);
        // flower-bed/2 is sown before the long run and flower-pot after it, so that the one is
        // grown and the other still growing when the rows are asked. flower-bed/1 stays unsown as
        // the counterexample for plant_set.
        Sow("flower-bed/2");
        Food("pizza").Consume(auto: false);
        Game.Run(10);
        Sow("flower-pot");
        Food("fries").EnableAllCondiments();
        Food("fish").EndCooking();
        Food("sausage").Overcook();
        // This leaves the jug between full and empty: it answers no to both and yes to
        // liquid_percent < 0.6.
        Drink("jug").amount = 1.5f;
        // With the girl sitting and the boy asleep, the man is the one who stands. Sitting is also
        // the value that the _enum row expects to read as 1.
        Game.Find<CharacterBase>("girl").ChangeBodyState(CharacterState.Sitting);
        Game.Find<CharacterBase>("boy").ChangeBodyState(CharacterState.Sleeping);
        Game.Find<Rigidbody2D>("toolbox").Mass = 3;
        Game.Find<ParticleSystemEntity>("fries/Steam").ChangeColor(Color.Red);
        Game.Find<DataHolderColor>("chameleon").SetValue(Color.Red, 0, add: false);
        Game.Find<DataHolderInt>("story-cape").SetValue(2, 0, add: false);
        // The row asks for place 1, but this 3 stands at place 0. A key that ignored the place
        // would find 3 > 2 and hold for the ghost too.
        Game.Find("ghost").GameObject.Add<DataHolderFloat>().AddValue(3, 0);
    }

    private void Sow(string place)
    {
        var plant = Game.Find<SeedPlant>(place);
        // The states come from the seed and have to be set before growth begins; the _array_length
        // row expects 4 of them in the sown pot.
        plant.SetupPlant(Game.Find<Seed>("bean").plantStates, null, []);
        plant.StartGrowth();
    }
}
