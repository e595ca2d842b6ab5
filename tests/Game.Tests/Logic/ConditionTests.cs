/*
 * Checks the condition language by itself and in what uses it: gates, trigger areas, character
 * modules and the notation of world files. A condition is a text of who, key, comparer and value,
 * with one more word for some keys, as in target physics_weight > 2.5. RawConditions answers it
 * for a source and a target and gives back in result the thing it was asked about. Most expected
 * answers rest on the fixed values of Bottle, Basket and Folk, so a change to those shifts many
 * rows.
 */
using Framework.Actions;
using Framework.Conditions;
using Framework.Core;
using Framework.Extensions;
using Framework.Utility;
using Game.Tests.Interaction;

namespace Game.Tests.Logic;

/// <summary>The condition language, and who uses it.</summary>
public sealed class ConditionTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each case, so each gets a playground of its own, which
    /// Dispose ends.
    /// </summary>
    private readonly Playground _play = new();

    public void Dispose() => _play.Dispose();

    /// <summary>
    /// has ignores case, so BOT finds Bottle, while is compares exactly and fails on bottle. A
    /// doubled space spoils a condition, and so does an unknown key. Colours are compared loosely,
    /// as Bottle's green of 0.502 passes for 0.5, but two numbers don't make a colour. The last
    /// word of a _ key names a type and a member, and the type may be written in lower case.
    /// </summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("target name is bottle", false)]
    [InlineData("target name has BOT", true)]
    [InlineData("target name has_not tle", false)]
    [InlineData("anybody name has bottle", true)]
    [InlineData("source name is basket", true)]
    [InlineData("target  name has bottle", false)]
    [InlineData("target colour is red", false)]
    [InlineData("target gameobject_active is x", true)]
    [InlineData("target gameobject_active is_not x", false)]
    [InlineData("target renderer_color == 1,0.5,0,1", true)]
    [InlineData("target renderer_color != 1,0.5,0,1", false)]
    [InlineData("target renderer_color != 1,1,1,1", true)]
    [InlineData("target renderer_color == 1,0.5", false)]
    [InlineData("target renderer_spritename has_not fish", true)]
    [InlineData("target physics_weight > 2.5", true)]
    [InlineData("source is_socket is x", true)]
    [InlineData("target is_socket is_not x", true)]
    [InlineData("source socket_tag has PLA", true)]
    [InlineData("source socket_count == 0", true)]
    [InlineData("target is_fooditem is x", false)]
    [InlineData("target char_sitting is x", true)]
    [InlineData("target char_standing is_not x", true)]
    [InlineData("target char_gender is_not 0", true)]
    [InlineData("target _float > 0.1 Framework.Core.Clickable+inputCoolDown", true)]
    [InlineData("target _bool is_not x framework.core.clickable+shouldIgnoreBackground", true)]
    public void Conditions_ask_about_things(string condition, bool holds)
    {
        var bottle = Bottle();
        Assert.Equal(holds, RawConditions.Check(Basket(), bottle, condition, out var result));
        // result is set whenever something was asked, even if the condition fails. Only the empty
        // condition, which holds by itself, leaves it null.
        Assert.Equal(condition is not "", result is not null);
    }

    /// <summary>
    /// The rows lack a value, give a word where a number belongs, and name a type that doesn't
    /// exist.
    /// </summary>
    [Theory]
    [InlineData("target name has")]
    [InlineData("target physics_weight > much")]
    [InlineData("target _int == 3 No.Such+thing")]
    public void Mistakes_never_hold_and_are_told_once(string condition)
    {
        var bottle = Bottle();
        var told = Complaints.Expect(condition);
        Assert.False(RawConditions.Check(null, bottle, condition));
        // The second check must fail in silence, since told gathers the complaints about this
        // condition and may hold just one.
        Assert.False(RawConditions.Check(null, bottle, condition));
        Assert.Single(told);
    }

    [Theory]
    [InlineData("""["target name has a", "target name has b"]""", "a+b")]
    [InlineData("""[["target name has a"], ["target name has b", ""]]""", "a|b+")]
    [InlineData("""{ "modules": [{ "conditions": ["target name has a"] }] }""", "a")]
    [InlineData("""["target name has"]""", "four words")]
    [InlineData("""["target nam has a"]""", "Did you mean \"name\"?")]
    [InlineData("""["target name == a"]""", "is, is_not, has, has_not, print, not by \"==\"")]
    public void Designers_write_conditions_briefly_and_hear_of_mistakes(string written, string expected)
    {
        // A space in expected marks it as a piece of an error message; without one it is the short
        // form of the groups that were read.
        if (!expected.Contains(' '))
        {
            var groups = ConditionNotation.ReadBlock(WorldNode.Parse(written, "gate.json")).modules!;
            // Conditions are cut to their last word and joined by +, modules by |. The second row
            // gives a|b+, where the trailing plus comes from the empty condition, which is kept.
            Assert.Equal(expected, string.Join('|', groups.Select(group => string.Join('+', group.conditions!.Select(condition => condition.Split(' ')[^1])))));
            return;
        }

        // The written return type void picks the Action overload of Throws, although ReadBlock
        // returns a value.
        Assert.Contains(expected, Assert.Throws<WorldError>(void () => ConditionNotation.ReadBlock(WorldNode.Parse(written, "gate.json"))).Message);
    }

    [Fact]
    public void Reading_a_value_moves_its_holder_on()
    {
        var dial = new GameObject("dial").Add<DataHolderInt>();
        dial.AddValue(2, -1);
        dial.AddValue(3, -1);
        dial.AddValue(4, -1);
        // The last word is a place. Place 1 holds 3, and reading it moves the holder on to place
        // 2, which is why GetValue then gives 4.
        Assert.True(RawConditions.Check(null, dial.GameObject, "target dataholder_int == 3 1"));
        Assert.Equal(4, dial.GetValue());
        // Place 7 lies past the end and reads as 0, so the condition holds instead of throwing.
        Assert.True(RawConditions.Check(null, dial.GameObject, "target dataholder_int == 0 7"));

        // The first condition fails, so the second is never asked.
        var block = new RawConditions.Block([new RawConditions.Module(["target dataholder_int == 9 0", "target dataholder_int == 3 1"]), new RawConditions.Module("target name is dial")]);
        // The first module reads place 0, finds 2 instead of 9 and leaves the holder at place 1,
        // hence the 3 below; had its second condition been asked, the holder would have moved on
        // to 4. The other module then holds, and one that holds is enough for the block.
        Assert.True(block.Check(null, dial.GameObject, out var result));
        Assert.Same(dial.Transform, result);
        Assert.Equal(3, dial.GetValue());
    }

    [Fact]
    public void New_parts_of_the_game_add_keys()
    {
        // The key stays registered beyond this test, and ConditionKeyTests passes over names that
        // begin with test_, so the prefix has to stay. AlsoAbove lets hand, which has no Folk, be
        // answered by its parent, and result then names that parent.
        ConditionKeys.AddFlag<Folk>("test_laughs", static folk => folk.Laughs, ConditionKeys.Reach.AlsoAbove);
        var child = new GameObject("hand", Bottle().Transform);
        Assert.True(RawConditions.Check(null, child, "target test_laughs is x", out var result));
        Assert.Equal("Bottle", result!.Name);
        Assert.Equal(RawConditions.compareBoolean, ConditionKeys.TypeOf("test_laughs")!.comparer);
    }

    [Fact]
    public void A_gate_opens_for_red_things_only()
    {
        var gate = new GameObject("gate").Add<ActionConditions>();
        var bell = new GameObject("bell").Add<ActionGameObjectActivator>();
        gate.modules =
        [
            new() { block = new(["target renderer_color == 1,0,0,1"]), component = bell },
            new() { type = ActionConditions.ModuleType.Revert, block = new(["source name is gate"]), sourceType = ActionConditions.SourceType.Self },
        ];
        // Execute is bound by its name and an empty list of parameter types, so renaming it would
        // break this only at run time.
        gate.modules[0].executeEvents.listeners = [new FrameworkEventListener(bell, "Execute", null, Array.Empty<Type>())];
        var (red, blue) = (Ball(new Color(1, 0, 0)), Ball(new Color(0, 0, 1)));
        // Blue fails the first module's condition, so the bell stays on and its target is still
        // itself; only red runs it and becomes its target.
        gate.Execute(blue);
        Assert.True(bell.GameObject.IsActive);
        Assert.Same(bell.Transform, bell.target);
        gate.Execute(red);
        Assert.False(bell.GameObject.IsActive);
        Assert.Same(red.Transform, bell.target);

        gate.ModuleSetActiveAll(false);
        Assert.All(gate.modules, module => Assert.False(module.enabled));
        // Turns on module 1 and no other. Starting from all off shows that it also enables, not
        // just disables the rest.
        gate.ModuleExclusiveActive(1);
        Assert.Equal([false, true], gate.modules.Select(module => module.enabled));

        static SpriteRenderer Ball(Color color)
        {
            var ball = new GameObject("ball").Add<SpriteRenderer>();
            ball.Color = color;
            return ball;
        }
    }

    /// <summary>By contact and by looking around alike.</summary>
    [Theory]
    [InlineData(TriggerEvents.TriggerType.Collider2D)]
    [InlineData(TriggerEvents.TriggerType.Raycast2D)]
    public void An_area_tells_who_comes_and_goes(TriggerEvents.TriggerType type)
    {
        var area = new GameObject("area").Add<TriggerEvents>();
        area.triggerType = type;
        if (type == TriggerEvents.TriggerType.Raycast2D) area.raycastMask = LayerMask.All;
        var box = area.GameObject.Add<BoxCollider2D>();
        box.IsTrigger = true;
        area.GameObject.Add<Rigidbody2D>().Type = BodyType.Kinematic;
        area.modules = [Module("off", "target name has cat"), Module("cats", "target name has cat"), Module("grey", "target name has grey")];
        // Switched off, this module must keep quiet about the cat's arrival although its condition
        // fits.
        area.modules[0].enabled = false;

        var cat = Walker("cat");
        var dog = Walker("grey dog");
        // Both walkers wait at (5, 5), so the area has a few frames with nobody in it before they
        // step in together.
        _play.Run(5);
        cat.Position = dog.Position = Vector3.Zero;
        _play.Run(5);
        // One that fails ends the row when things touch.
        Assert.Equal(type == TriggerEvents.TriggerType.Collider2D ? "cats: cat" : "cats: cat, grey: grey dog", _play.Hear());
        cat.Position = new Vector3(5, 5);
        _play.Run(5);
        // The module that is off still tells of the leaving. When looking around, grey tells of
        // the cat too, though it never told of its coming. The arrivals aren't in this text any
        // more, because Hear empties what it returns.
        Assert.Equal(type == TriggerEvents.TriggerType.Collider2D ? "off: cat left, cats: cat left" : "off: cat left, cats: cat left, grey: cat left", _play.Hear());

        TriggerEvents.Module Module(string name, string condition)
        {
            var module = new TriggerEvents.Module { conditions = new([condition]) };
            module.onEnter += thing => _play.Heard.Add($"{name}: {thing.Name}");
            module.onExit += thing => _play.Heard.Add($"{name}: {thing.Name} left");
            return module;
        }

        static Transform Walker(string name)
        {
            var walker = new GameObject(name);
            walker.Transform.Position = new Vector3(5, 5);
            walker.Add<CircleCollider2D>().Radius = 0.2f;
            walker.Add<Rigidbody2D>().Type = BodyType.Kinematic;
            return walker.Transform;
        }
    }

    [Fact]
    public void Characters_are_asked_for_what_is_switched_on()
    {
        var folk = Bottle().Get<Folk>();
        var module = new ConditionModule { character = new() { checkAge = true, age = [CharacterAge.Child], checkLeftHand = true, leftHandFUll = true } };
        Assert.True(module.Check(folk));
        // The list alone does nothing: Female doesn't fit the male Folk, yet the check holds until
        // checkGender is switched on.
        module.character.gender = [CharacterGender.Female];
        Assert.True(module.Check(folk));
        module.character.checkGender = true;
        Assert.False(module.Check(folk));
        module.character = null;
        module.checkTags = true;
        // With character null the tags are what is left to ask about, and Bottle gives its object
        // none.
        Assert.False(module.Check(folk));
        Assert.False(module.Check(null));
    }

    /// <summary>
    /// The rows on conditions rest on these values: the green of 0.502 has to pass for 0.5, and the
    /// mass of 3 lies above 2.5.
    /// </summary>
    private static GameObject Bottle()
    {
        var bottle = new GameObject("Bottle");
        bottle.Add<SpriteRenderer>().Color = new Color(1, 0.502f, 0);
        bottle.Add<Rigidbody2D>().Mass = 3;
        bottle.Add<Clickable>();
        bottle.Add<Folk>();
        return bottle;
    }

    /// <summary>
    /// The tag plate is what "socket_tag has PLA" finds, and nothing is put in, so socket_count is
    /// 0.
    /// </summary>
    private GameObject Basket() => _play.Socket("basket", 0, 0, "plate").GameObject;

    /// <summary>
    /// Its answers are constant: a sitting male child with only the left hand full. The char_ rows
    /// and the character module count on just that.
    /// </summary>
    [SavedLast]
    public sealed class Folk : Behaviour, ICharacterTraits
    {
        public CharacterAge Age => CharacterAge.Child;

        public CharacterGender Gender => CharacterGender.Male;

        public CharacterState State => CharacterState.Sitting;

        public bool IsRightHandFull => false;

        public bool IsLeftHandFull => true;

        public bool Laughs => true;
    }
}
