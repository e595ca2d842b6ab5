/*
 * Checks the light that things receive by day and night, indoors and outdoors, from ambients and
 * without data, and how weather is announced. Each test builds a small LitGame from JSON, changes
 * its sky or lighting, and reads the colour that arrives with Shown. AtNight and ComeBack return
 * the LitGame, so they can be chained. ComeBack leaves the room and enters it again, which shows
 * what survives a reload.
 */
using Framework.Core;
using Framework.Core.FlatLight;
using static Game.Tests.Lighting.LitGame;

namespace Game.Tests.Lighting;

/// <summary>The light of a room as a whole, and the weather.</summary>
public sealed class DaylightTests
{
    /// <summary>
    /// Ends with a comma so that another thing can be appended directly. It is also used alone.
    /// </summary>
    private const string Cup = """{ "name": "cup", "components": { "SpriteRenderer": {}, "FlatLightReceiver": {} } },""";

    [Fact]
    public void DuskTakesOneSecondAndThenNothingIsWrittenAnyMore()
    {
        using var lit = new LitGame(Cup + """{ "name": "lamp", "at": [9, 0], "components": { "FlatLightSource": {} } }""");
        var (changes, told) = (0, new List<string>());
        lit.Find<FlatLightReceiver>("cup").OnAfterLightChange += () => changes++;
        lit.Sky.onDaytimeChanging += isDay => told.Add($"{isDay} {lit.Sky.isDaytime}");

        lit.Sky.SetDayTime(false);
        lit.Game.Run(15);
        // Halfway through dusk: 0.75 lies midway between full light, 1, and the night value
        // indoors, 0.5.
        Same(new Color(0.75f, 0.75f, 0.75f), lit.Shown("cup"));
        lit.Game.Run(60);

        Assert.Equal(Inside, lit.Shown("cup"));
        // The clock ran for 75 frames, but the receiver was told 30 times, so the updates stop
        // when dusk is over.
        Assert.Equal(30, changes);
        lit.ComeBack();
        // Each entry pairs the event's argument with isDaytime as read inside the handler. Both
        // are False, so the property is already set when the event is raised.
        Assert.Equal(["False False", "False False", "False False"], told);
    }

    [Theory]
    [InlineData(EnvironmentType.Indoors, EnvironmentType.None, 0.5f)]
    [InlineData(EnvironmentType.Outdoors, EnvironmentType.None, 0.2f)]
    [InlineData(EnvironmentType.None, EnvironmentType.None, 1)]
    [InlineData(EnvironmentType.Indoors, EnvironmentType.Outdoors, 0.1f)]
    [InlineData(EnvironmentType.Outdoors, EnvironmentType.Indoors, 0.3f)]
    public void AReceiverPicksTheSameLightByItselfAsInABroadcast(EnvironmentType room, EnvironmentType own, float red)
    {
        using var lit = new LitGame(Cup);
        var cup = lit.Find<FlatLightReceiver>("cup");
        (lit.Game.Hall.environmentType, cup.ambientOverride) = (room, own);

        // AtNight reaches the cup through the broadcast, and Refresh below makes it pick its light
        // alone. The rows use different red values, so a wrong choice between room and override
        // shows up.
        Assert.Equal(red, lit.AtNight().Shown("cup").r, 3);
        cup.Refresh();
        Assert.Equal(red, lit.Shown("cup").r, 3);
    }

    [Theory]
    [InlineData(0, -0.3f, 0, true, 0.3f)]
    [InlineData(1, 0, 0.5f, true, 0.5f)]
    [InlineData(1, -0.3f, 0.5f, true, 0.5f)]
    [InlineData(0.5f, -0.3f, 0.1f, false, 0.5f)]
    public void AmbientsShiftTheTimeOfDayIndoors(float time, float curtain, float lamp, bool allowed, float shifted)
    {
        using var lit = new LitGame();
        lit.Lighting.allowDarkening = lit.Lighting.allowLightening = allowed;
        foreach (var amount in new[] { curtain, lamp }) new GameObject().Add<FlatLightAmbient>().amount = amount;

        // Negative amounts darken and positive ones lighten. With time 1, curtain -0.3 and lamp
        // 0.5 the result is 0.5 and not 0.8, so the curtain cannot push the night beyond 1. When
        // neither is allowed, the time comes back unchanged.
        Assert.Equal(shifted, lit.Lighting.GetRealAmbientAmount(time), 4);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void AnAmbientActsAtOnceAndKeepsItsSwitchWhileHidden(int amount)
    {
        using var lit = new LitGame(Cup + $$"""{ "name": "lamp", "components": { "FlatLightAmbient": { "amount": {{amount}} } } }""");
        if (amount > 0) lit.AtNight();
        // A lamp of 1 is tested at night and turns Inside into white. One of -1 is tested by day
        // and does the opposite.
        var (on, off) = amount > 0 ? (Color.White, Inside) : (Inside, Color.White);
        lit.Find<FlatLightAmbient>("lamp").GameObject.SetActive(false);
        Assert.Equal(off, lit.Shown("cup"));

        lit.ComeBack();
        lit.Find<FlatLightAmbient>("lamp").GameObject.SetActive(true);
        Assert.Equal(on, lit.Shown("cup"));

        lit.Find<FlatLightAmbient>("lamp").Toggle();
        // Toggled off and then reloaded: the switch must still be off.
        lit.ComeBack();
        Assert.Equal(off, lit.Shown("cup"));
    }

    [Fact]
    public void WhatLivesOutsideTheRoomsKeepsItsLight()
    {
        using var lit = new LitGame();
        var kite = new GameObject("kite").Add<SpriteRenderer>();
        // The kite belongs to no room, so reloading the hall must not cut it off from the light
        // manager.
        kite.GameObject.KeepAcrossScenes();
        kite.GameObject.Add<FlatLightReceiver>();

        lit.ComeBack();
        lit.AtNight();

        Assert.Equal(Inside, kite.Light);
    }

    [Theory]
    [InlineData(true, "No FlatLightManagerData was give to the FlatLightManager!")]
    [InlineData(false, "No EnvironmentManagerData assigned to the EnvironmentManager.")]
    public void WithoutDataThereIsOneComplaintAndNoLight(bool hasWeather, string complaint)
    {
        // Registered before the game is built, because a complaint may already come while it is
        // being set up.
        var told = Complaints.Expect(complaint);
        using var lit = new LitGame(Cup, sky => (sky.data, sky.flatLightManager!.data) = (hasWeather ? sky.data : null, null));

        lit.AtNight().ComeBack();

        Assert.Equal(Color.White, lit.Shown("cup"));
        // Nightfall and a reload must not repeat the complaint.
        Assert.Single(told);
    }

    [Fact]
    public void EveryChangeOfTheWeatherIsToldOnceAndTheTemplatesNeverPlay()
    {
        using var lit = new LitGame(change: static sky =>
        {
            const string group = """{ "components": { "EnvironmentParticles": {}, "ParticleSystem": {} } }""";
            Stage.Current.Resources.AddTemplate("templates/drops", WorldNode.Parse(group, "drops"));
            var drops = Stage.Current.Resources.Get<EnvironmentParticles>("drops");
            (sky.enableWeather, sky.data!.rain, sky.data.snow, sky.data.particles) = (true, drops, drops, [drops, null]);
        });
        var (sky, told) = (lit.Sky, "");
        sky.onRainStart += () => told += "rain ";
        sky.onRainStop += () => told += "dry ";
        sky.onSnowStart += () => told += "snow ";

        sky.StartSnow();
        // Stopping rain that has not begun tells nothing. The second StartRain is silent too,
        // while the forced one is told again, hence "rain" twice.
        sky.StopRain();
        sky.StartRain();
        sky.StartRain();
        sky.StartRain(force: true);
        sky.StopRain();
        // Index 0 is the one usable entry: -1 and 2 lie outside the list and 1 is null. These must
        // be passed over without an exception.
        for (var index = -1; index < 3; index++) sky.StartParticle(index);
        lit.ComeBack();

        Assert.Equal("snow rain rain dry ", told);
        // The last value reads the template itself, which stays off although its copies play.
        Assert.Equal((false, true, true, false), (sky.IsRaining, sky.IsSnowing, sky.IsParticleOn(0), sky.data!.rain!.IsOn));
        var playing = sky.GetManagerRunner()!.GameObject.Scene.GetAll<ParticleSystem>(includeInactive: false).Select(static system => system.IsEmitting);
        // Three systems exist under the runner's scene: one stopped, two playing. A playing
        // template would show up here as a further entry.
        Assert.Equal([false, true, true], playing);
    }
}
