/*
 * Follows day and night, lamps and weather through the rooms of two games that share one save
 * folder. A test starts a game in a room, changes the time through Sky or by tapping something,
 * lets the change run out and then reads how much light falls on a thing. Restart quits and starts
 * again on the same folder, which shows what was stored. Lamps are often switched off first to
 * measure a dark value, because later checks are relative to it. The helpers at the end move the
 * camera to a thing before touching it.
 */
using Content.Common;
using Framework.Actions;
using Framework.Core;
using Framework.Core.FlatLight;
using Framework.Core.Managers;

namespace Game.Tests.Content;

/// <summary>One night for the whole town, its lamps, and its weather.</summary>
public sealed class NightTests : IDisposable
{
    /// <summary>
    /// Kept for the whole test and handed to each game it starts, so a restarted or sister game
    /// finds what the last one saved.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-night").FullName;
    /// <summary>
    /// Empty until Start has run; the helpers and Dispose rely on it.
    /// </summary>
    private PlayedGame _game = null!;

    /// <summary>
    /// Looked up at each use, because a restart brings new managers.
    /// </summary>
    private static EnvironmentManager Sky => ManagerRunner.FindManager<EnvironmentManager>()!;

    private static RoomManager Rooms => ManagerRunner.FindManager<RoomManager>()!;

    public void Dispose()
    {
        // The game is closed before the folder it saves into is removed.
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Night_follows_into_the_street_a_restart_and_the_sister_game()
    {
        Start("kitchen");
        Tap("Window/View", up: 0.5f);
        // Read right after the tap, while the change is still under way; the later steps must
        // reach full night all the same.
        Assert.InRange(Sky.flatLightManager!.currentPercent, 0.2f, 0.8f);

        _game.GoTo("street");
        AssertNight("roadside");
        Assert.Equal((false, true), (_game.Find("sun").GameObject.IsActiveInHierarchy, _game.Find("moon").GameObject.IsActiveInHierarchy));
        Restart("street");
        AssertNight("roadside");
        Restart("bedroom", "merfolk");
        AssertNight("Wall");
        Assert.True(_game.Find("Woolly").GameObject.IsActiveInHierarchy);
    }

    [Fact]
    public void After_a_flurry_of_fingers_and_pauses_in_the_dusk_the_room_shows_the_time_that_is_stored()
    {
        Start("kitchen");
        _game.LookAt("Window/View");
        var window = _game.At("Window/View", up: 0.5f);
        var fingers = Enumerable.Range(1, 5).ToArray();
        for (var round = 0; round < 3; round++)
        {
            // All five fingers press at once and lift together after 0.1 seconds. The pause that
            // follows catches the change in the middle, three times over.
            _game.Play(string.Join('\n', [.. fingers.Select(finger => $"0 down {window} {finger}"), .. fingers.Select(finger => $"0.1 up {finger}")]));
            _game.Stage.Device.Pause();
            _game.Stage.Device.Resume();
            _game.Run(0.3f);
        }

        _game.Run(1);
        var shown = Sky.flatLightManager!.currentPercent;
        // After a calm second the change must have run to its end, and the restarted game must
        // show the same value.
        Assert.Equal(1, shown);
        Restart("kitchen");
        Assert.Equal(shown, Sky.flatLightManager.currentPercent);
    }

    [Fact]
    public void After_ten_nights_with_a_save_in_each_every_colour_is_what_it_was()
    {
        Start("bedroom");
        var colours = ShownColours();
        for (var night = 0; night < 10; night++)
        {
            Sky.SwapDayTime();
            // Leaving after 0.2 seconds saves the room in half light. A colour stored with that
            // light in it would drift further with each of the ten nights.
            _game.Run(0.2f);
            _game.GoTo("closet");
            _game.GoTo("bedroom");
            Assert.NotEqual(colours, ShownColours());
            Sky.SwapDayTime();
            _game.Run(1.1f);
        }

        // Compared exactly, without tolerance, so a small error that adds up is found too.
        Assert.Equal(colours, ShownColours());
    }

    [Theory]
    [InlineData("menu", "sun", "moon")]
    [InlineData("tower", "Telescope", "Side window/View")]
    [InlineData("street", "Workshop house/house-window", "Workshop house/house-window")]
    public void What_shows_the_sky_swaps_the_time_of_day(string room, string toNight, string toDay)
    {
        Start(room);
        foreach (var (thing, isDay) in new[] { (toNight, false), (toDay, true) })
        {
            // The first tap has to bring night and the second day, so a thing that only works one
            // way fails. The street uses the same window for both.
            Tap(thing, up: 0.55f);
            _game.Run(1);
            Assert.Equal(isDay, Sky.isDaytime);
        }
    }

    [Fact]
    public void The_torch_lights_what_it_passes_in_any_room_and_shines_after_a_restart_in_a_drawer()
    {
        StartAtNight("bedroom");
        // The lamp is switched off so that the value measured next is night without any help,
        // against which the torch is judged.
        Tap("Lamp", up: 0.7f);
        var dark = LightOn("loving-teddy");
        Tap("torch");
        _game.Carry("torch", "loving-teddy", right: -1.3f, up: 0.2f);
        Assert.InRange(LightOn("loving-teddy"), dark + 0.2f, 1.1f);
        _game.KeepPicture("torch.png");

        // The check runs while the torch is held at the door, and demands that the teddy is
        // exactly as dark as before: the light must not stay behind.
        CarryThrough("torch", "door-to-street", meanwhile: () => Assert.Equal(dark, LightOn("loving-teddy")));
        CarryThrough("torch", "door-to-kitchen");
        // The kitchen's own lamps go off, so that what brightens the apple bowl can only come from
        // the torch in the open drawer.
        Tap("lamp");
        Tap("Fridge lamp");
        Tap("counter/Upper drawer");
        CarryFar("torch", "counter/Upper drawer box");
        Assert.InRange(LightOn("Apple bowl"), dark + 0.1f, 1.1f);
        Tap("counter/Upper drawer", up: -0.15f);
        Assert.False(_game.Find("torch").GameObject.IsActiveInHierarchy);

        Restart("kitchen");
        // Measured again after the restart, with the torch shut in the drawer, where it must light
        // nothing.
        dark = LightOn("Apple bowl");
        AssertNight("Apple bowl");
        Tap("counter/Upper drawer");
        CarryFar("torch", "cat", right: -1.3f);
        Assert.InRange(LightOn("cat"), dark + 0.2f, 1.1f);
    }

    [Theory]
    [InlineData("reef", "nilo", "merfolk")]
    [InlineData("salon", "coco")]
    public void Where_lamps_overlap_their_light_adds_up_but_nothing_looks_brighter_than_by_day(string room, string near, string family = "roomfolk")
    {
        Start(room, family);
        Sky.SwapDayTime();
        _game.LookAt(near);
        _game.Run(1.1f);
        // A value above 1 shows that the lamps add up. The pictures then prove that this surplus
        // does not reach the screen.
        Assert.InRange(LightOn(near), 1.15f, 2);

        // Both pictures are of the same moment.
        using var night = _game.TakePicture();
        // White light on all pictures makes the same scene look as it does by day.
        foreach (var picture in _game.Stage.Scenes.GetAll<Renderer>()) picture.Light = Color.White;
        using var day = _game.TakePicture();
        var (lit, unlit) = (night.Bytes, day.Bytes);
        Assert.NotEqual(unlit, lit);
        // The bytes are subtracted one by one, and the greatest surplus of the night picture may
        // be 2 out of 255, which leaves room for rounding.
        Assert.InRange(lit.Zip(unlit, static (lit, unlit) => lit - unlit).Max(), 0, 2);
    }

    [Fact]
    public void The_kitchens_curtain_darkens_it_and_lamp_and_fridge_lighten_it()
    {
        Start("kitchen");
        var shades = new HashSet<float>();
        // Notes the cooker's light at each report of the running game. Equal values fall together
        // in the set, so its size tells in how many steps the curtain darkened the room: at least
        // 5, at most 10.
        _game.Ran += () => shades.Add(LightOn("cooker"));
        Tap("Window/Curtain");
        Assert.InRange(LightOn("cooker"), 0.7f, 0.9f);
        Assert.InRange(shades.Count, 5, 10);
        // What is seen through the window lies outside and keeps its full light.
        Assert.Equal(1, LightOn("Window/View"));

        Sky.SwapDayTime();
        _game.Run(1.1f);
        Assert.True(IsOn("lamp"));
        var evening = LightOn("cooker");
        // With three lamps off, the fridge's front gives the dark value. Opening the fridge must
        // brighten its front by 0.2 but leave the cooker at exactly that value.
        Tap("lamp");
        Tap("Cooking lamp");
        Tap("Fridge lamp");
        var dark = LightOn("fridge");
        Assert.InRange(evening, dark + 0.04f, 1.1f);
        Tap("fridge/Fridge");
        Assert.InRange(LightOn("fridge"), dark + 0.2f, 1.1f);
        Assert.Equal(dark, LightOn("cooker"));
        _game.KeepPicture("fridge-at-night.png");
    }

    [Fact]
    public void The_street_lamp_comes_on_at_dusk_and_stays_as_a_tap_leaves_it()
    {
        Start("street");
        Assert.False(IsOn("street-lamp"));
        Sky.SwapDayTime();
        _game.Run(1);
        Assert.True(IsOn("street-lamp") && IsOn("corner-lantern"));

        Tap("street-lamp");
        // It is still night when the game returns, so the lamp would come on again if only the
        // time of day counted and not the tap.
        Restart("street");
        Assert.Equal((false, true), (IsOn("street-lamp"), IsOn("corner-lantern")));
    }

    [Theory]
    [InlineData("salon", "dressing-mirror/Frame", "coco")]
    [InlineData("clinic", "dentist-chair/Lamp", "asha")]
    [InlineData("clinic", "colour-lamp/Bulb", "Teddy")]
    public void A_machines_lamp_comes_on_at_dusk_lights_who_is_near_and_obeys_a_tap(string room, string lamp, string near)
    {
        StartAtNight(room);
        Assert.True(IsOn(lamp));
        var lit = LightOn(near);
        Tap(lamp);
        // The fall of at least 0.05 shows that the lamp did reach this figure, and the lower bound
        // that night is not black.
        Assert.InRange(LightOn(near), 0.5f, lit - 0.05f);

        Restart(room);
        Assert.False(IsOn(lamp));
    }

    [Fact]
    public void What_is_dyed_at_night_never_flashes_and_has_the_true_colour_which_opens_the_gate()
    {
        StartAtNight("workshop");
        // Without this light the night value is lower, and a flash to full light during the dyeing
        // stands out.
        _game.Find("Room light/Ambient").GameObject.SetActive(false);
        // No thing of several pictures lies beside the vats.
        var radio = Object.Copy(_game.Stage.Resources.Get<GameObject>("radio")!, _game.Find("pale-duckling").Position + Vector3.Left, Quaternion.Identity, Rooms.CurrentRoom!.SaveScene!);
        // The later steps find the copy by this name.
        radio.Name = "radio";
        _game.Run(1);
        var (night, dye) = (LightOn("radio"), _game.Find<SpriteRenderer>("Red hat/Look").Color);

        // A short wait, so that the eight frames watched next fall into the dyeing itself.
        _game.Carry("radio", "vat/Bath", wait: 0.1f);
        for (var frame = 0; frame < 8; frame++)
        {
            _game.Run(_game.Frame);
            Assert.All(radio.GetAllBelow<SpriteRenderer>(), picture => Assert.Equal(night, picture.Light.r));
        }

        // Green lies between the dye's and full, so the colour is still on its way. The room is
        // then left and entered again with the radio in this state.
        Assert.InRange(radio.GetBelow<SpriteRenderer>()!.Color.g, dye.g + 0.05f, 0.99f);
        _game.GoTo("closet");
        _game.GoTo("workshop");
        _game.Run(1);
        _game.Carry("radio", "red-gate/Doorstep");
        Assert.True(_game.Find<ActionTransform>("red-gate/Grille").isOn);

        Sky.SwapDayTime();
        _game.Run(1.1f);
        // By day the colour times the light must be the dye itself. Turning both into 8 bits a
        // channel ignores differences too small to be seen.
        Assert.All(_game.Find("radio").GetAllBelow<SpriteRenderer>(), picture => Assert.Equal((Color32)dye, (Color32)(picture.Color * picture.Light)));
    }

    [Fact]
    public void The_light_show_darkens_the_workshop_colours_who_stands_in_a_beam_and_ends()
    {
        Start("workshop");
        var below = _game.Find("light-show").Position;
        // Puts the duckling to the left of the show, where a beam passes that is redder than blue.
        _game.Find("pale-duckling").Position = new Vector3(below.x - 1.3f, 1.3f);

        Tap("light-show");
        Assert.InRange(LightOn("red-gate"), 0.4f, 0.7f);
        _game.Run(1.5f);
        var light = _game.Find("pale-duckling").GetBelow<SpriteRenderer>()!.Light;
        Assert.True(light.r > light.b + 0.2f);
        _game.KeepPicture("light-show.png");

        // Together with the time before, about 8.5 seconds have passed, after which the gate must
        // have its daylight back.
        _game.Run(7);
        Assert.InRange(LightOn("red-gate"), 1, 1.05f);
    }

    [Fact]
    public void Rain_fills_the_view_outside_is_dim_at_night_and_never_falls_indoors()
    {
        Start("street");
        Tap("Cloud");
        _game.LookAt("bus");
        _game.Run(1);
        var rain = _game.Stage.Scenes.GetAll<ParticleRenderer>().First(static renderer => renderer.Name == "rain");
        var sound = rain.GetAbove<AudioSource>()!;
        AssertFillsTheView(rain);
        _game.KeepPicture("rain.png");

        _game.GoTo("kitchen");
        // It goes on raining in the town while picture and sound are off indoors. The same
        // renderer is used again in the street, so it outlives the change of room.
        Assert.Equal((true, false, false), (Sky.IsRaining, rain.Enabled, sound.IsPlaying));

        Sky.SwapDayTime();
        _game.GoTo("street");
        AssertFillsTheView(rain);
        var block = new PropertyBlock();
        rain.GetOverrides(block);
        // The drops get their night shade through an override of the tint and not through Light;
        // the range is the one AssertNight uses.
        Assert.InRange(block.GetColor(Shader.PropertyId("_TintColor")).r, 0.4f, 0.8f);
        Assert.True(sound.IsPlaying);

        // Taps on the cloud go round: rain, then snow, then clear sky.
        Tap("Cloud");
        Assert.Equal((false, true), (Sky.IsRaining, Sky.IsSnowing));
        _game.Run(5);
        _game.KeepPicture("snow.png");
        Tap("Cloud");
        Assert.False(Sky.IsRaining || Sky.IsSnowing);
    }

    [Fact]
    public void The_campfire_is_lit_at_dusk_burns_once_after_a_restart_and_blossoms_fall_from_the_whole_crown()
    {
        StartAtNight("garden");
        // The fire is already burning at dusk, so the first tap puts it out for the dark value and
        // the second lights it again.
        Tap("campfire");
        var dark = LightOn("Left log");
        Tap("campfire");

        Restart("garden");
        // Inactive ones are counted too, so a fire built a second time while loading would raise
        // the number.
        Assert.Equal(2, _game.Find("campfire").GetAllBelow<ParticleSystem>(includeInactive: true).Count);
        Assert.True(_game.Find("campfire/Fire/Flames").GetBelow<ParticleSystem>()!.Count > 0);
        Assert.InRange(LightOn("Left log"), dark + 0.3f, 1.3f);

        Tap("weather-vane");
        _game.LookAt("campfire");
        _game.Run(3);
        Assert.True(Sky.IsParticleOn(0));
        Assert.InRange(_game.Find("falling-blossoms").GetBelow<ParticleRenderer>()!.WorldBounds.Size.x, 2, 6);
        _game.KeepPicture("campfire.png");

        Tap("campfire");
        Assert.Equal(dark, LightOn("Left log"));
    }

    /// <summary>
    /// The weather must reach beyond the camera's middle by 7 to each side and 3.5 up and down.
    /// With the camera at x = 3, that means from below -4 to above 10.
    /// </summary>
    private static void AssertFillsTheView(Renderer weather)
    {
        var (view, drops) = (Camera.Main!.Transform.Position, weather.WorldBounds);
        Assert.True(weather.Enabled && drops.Min.x < view.x - 7 && drops.Max.x > view.x + 7 && drops.Min.y < view.y - 3.5f && drops.Max.y > view.y + 3.5f);
    }

    private void Start(string room, string game = "roomfolk") => _game = new PlayedGame(_folder, room, game: game);

    /// <summary>
    /// Expects a folder without a saved night, since the swap only turns the time over. The 1.1
    /// seconds let the change finish, so later readings stand still.
    /// </summary>
    private void StartAtNight(string room)
    {
        Start(room);
        Sky.SwapDayTime();
        _game.Run(1.1f);
    }

    private void Restart(string room, string game = "roomfolk")
    {
        // Quitting comes first, so that the new game reads what the old one has stored.
        _game.Quit();
        Start(room, game);
    }

    private void Tap(string thing, float up = 0)
    {
        // Aims the camera at the middle of the touchable area, or at the thing's own position if
        // it has none. One frame then lets the camera move take effect before the tap.
        var place = _game.Find(thing).Get<IBlocker>()?.GetCollider()?.WorldBounds.center ?? _game.Find(thing).Position;
        Rooms.MoveCamera(place.x, place.y);
        _game.Run(_game.Frame);
        _game.Tap(thing, up: up);
    }

    /// <summary>Holds it while the view goes there, and lets go after so many seconds.</summary>
    private void CarryFar(string thing, string to, float right = 0, float hold = 0.2f, Action? meanwhile = null)
    {
        _game.LookAt(thing);
        _game.Play($"0 down {_game.At(thing)}\n0.2 move {_game.At(thing, up: 0.6f)}");
        _game.LookAt(to);
        _game.Play($"0.2 move {_game.At(to, right)}");
        // The finger is still down here, so the callback sees the scene while the thing is held at
        // its goal.
        meanwhile?.Invoke();
        _game.Run(hold);
        _game.Play("0 up\n0.8 move 0 0 9");
    }

    private void CarryThrough(string thing, string door, Action? meanwhile = null)
    {
        // Holding for two seconds at the door gives it time to lead into the next room before the
        // finger lifts.
        CarryFar(thing, $"{door}/Way", hold: 2, meanwhile: meanwhile);
        _game.Run(1.5f);
        // Works only for doors named after their room: door-to-street must end in the room street.
        Assert.Equal(door, $"door-to-{Rooms.CurrentRoom!.Name}");
    }

    private bool IsOn(string thing) => _game.Find<Switch>(thing).IsOn;

    /// <summary>How much red falls on it: that is what the night lacks most.</summary>
    private float LightOn(string thing) => _game.Find<FlatLightReceiver>(thing).renderers[0]!.Light.r;

    /// <summary>
    /// Darker than by day, when the value is about 1, but not black.
    /// </summary>
    private void AssertNight(string thing) => Assert.InRange(LightOn(thing), 0.4f, 0.8f);

    /// <summary>
    /// Multiplies colour and light, which is what reaches the eye, and sorts by the channels, since
    /// a reloaded room may list its pictures in another order. Pictures whose receiver is switched
    /// off are left out.
    /// </summary>
    private static Color[] ShownColours() =>
    [
        .. Rooms.CurrentRoom!.SaveScene!.GetAll<SpriteRenderer>(includeInactive: true)
            .Where(static picture => picture.GetAbove<FlatLightReceiver>(includeInactive: true)!.IsActiveAndEnabled)
            .Select(static picture => picture.Color * picture.Light)
            .OrderBy(static colour => (colour.r, colour.g, colour.b, colour.a)),
    ];
}
