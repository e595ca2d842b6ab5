/*
 * Checks how much of a lamp's light reaches a receiver and how soon a change shows. Room sets a
 * lamp at the origin and a cup 20 units away, out of reach at the default radius, so each test
 * brings the two together itself. The receiver keeps the share of each lamp in sources, and at
 * night the lamp's colour times that share is added to Inside.
 */
using Framework.Core.FlatLight;
using static Game.Tests.Lighting.LitGame;

namespace Game.Tests.Lighting;

public sealed class LightSourceTests
{
    private const string Rectangle = """ "type": "RectangleArea", "area": [2, 2], "fadeArea": [2, 2] """;

    /// <summary>
    /// Null means the lamp isn't listed, 0 that it is listed but gives nothing. At distance 1.5 of
    /// the default radius 3 the linear share is 1 - 1.5 / 3 = 0.5; the Squared rows fit 1 - 2.25 /
    /// 3 = 0.25, which is used up by 1.8, as 3.24 exceeds 3. Spot angles count from the x axis, and
    /// a cup at exactly 0 degrees gets nothing from [0, 90]. The rectangle is full up to 1 from its
    /// centre and fades out at 2; on the diagonal both axes multiply, 0.5 * 0.5 = 0.25.
    /// </summary>
    [Theory]
    [InlineData("", 1.5f, 0, 0.5f)]
    [InlineData("", 3, 0, 0f)]
    [InlineData("", 3.01f, 0, null)]
    [InlineData(""" "radius": 0 """, 0, 0, null)]
    [InlineData(""" "bias": 1 """, 0.5f, 0, null)]
    [InlineData(""" "bias": 1, "intensity": 3 """, 1, 0, 2f)]
    [InlineData(""" "fadeType": "Squared" """, 1.5f, 0, 0.25f)]
    [InlineData(""" "fadeType": "Squared" """, 1.8f, 0, 0f)]
    [InlineData(""" "type": "SpotLight", "angles": [0, 90] """, 0.9f, 1.2f, 0.5f)]
    [InlineData(""" "type": "SpotLight", "angles": [0, 90] """, -1, 1, null)]
    [InlineData(""" "type": "SpotLight", "angles": [0, 90] """, 1, 0, null)]
    [InlineData(""" "type": "SpotLight", "angles": [-45, 45] """, 1.2f, -0.9f, 0.5f)]
    [InlineData(""" "type": "SpotLight", "angles": [-45, 45] """, 1.2f, 0.9f, 0.5f)]
    [InlineData(""" "type": "SpotLight", "angles": [-45, 45] """, 0, -1, null)]
    [InlineData(Rectangle, 0.5f, 0, 1f)]
    [InlineData(Rectangle, -1.5f, 1.5f, 0.25f)]
    [InlineData(Rectangle, 2.01f, 0, null)]
    [InlineData(Rectangle + """, "fadeOffset": [1, 0] """, 2, 0, 0.5f)]
    [InlineData(Rectangle + """, "fadeType": "None" """, 1.5f, 0, null)]
    [InlineData(Rectangle + """, "biasArea": [1, 1] """, 0, 0, null)]
    [InlineData(Rectangle + """, "biasArea": [1, 1] """, 0.5f, 0, 1f)]
    public void EachShapeGivesItsShare(string settings, float x, float y, float? weight)
    {
        using var lit = new LitGame(Room(settings));
        var cup = lit.Find<FlatLightReceiver>("cup");

        cup.Transform.Position = new Vector3(x, y);
        lit.Game.Run(1);

        // The cast to a nullable keeps an absent lamp apart from a share of 0, and SingleOrDefault
        // throws if there is more than one.
        Assert.Equal(weight, cup.sources.Values.Select(static share => (float?)MathF.Round(share, 3)).SingleOrDefault());
    }

    [Fact]
    public void WhateverCodeWritesShowsInTheSameFrame()
    {
        using var lit = new LitGame(Room(""" "color": [1, 0, 0, 0] """)).AtNight();
        var (lamp, cup) = (lit.Find<FlatLightSource>("lamp"), lit.Find<FlatLightReceiver>("cup"));
        (Action Change, Color Shown)[] steps =
        [
            (() => lamp.Transform.Position = new Vector3(18.5f, 0), new Color(1, 0.5f, 0.5f)),
            (() => lamp.color = new Color(0, 1, 0, 1), new Color(0.5f, 1, 0.5f, 1.5f)),
            (() => lit.Lighting.optiDistance = OptiDistance.SquareRoot, new Color(0.5f, 1.25f, 0.5f, 1.75f)),
            (() => lamp.falloff.Keys = [new Keyframe(0, 0.25f)], new Color(0.5f, 0.75f, 0.5f, 1.25f)),
            (() => cup.pivotOffset = new Vector2(5, 0), Inside),
            (() => lamp.radius = 9, new Color(0.5f, 0.75f, 0.5f, 1.25f)),
            (() => cup.receiveSources = 0, Inside),
            (() => cup.SelfLight = 0.5f, new Color(0.75f, 0.75f, 0.75f)),
            (() => cup.SelfLight = 2, Color.White),
        ];

        // Each step keeps the changes before it, so their order matters. The first leaves the lamp
        // 1.5 away, giving 0.5 + 0.5 = 1 red; the pivot offset later makes that 6.5, beyond radius
        // 3 but within 9.
        foreach (var (change, shown) in steps)
        {
            change();
            lit.Game.Run(1);
            Same(shown, lit.Shown("cup"));
        }
    }

    [Fact]
    public void ALampMadeLaterShinesUntilItIsSwitchedOffOrGone()
    {
        using var lit = new LitGame(Room("")).AtNight();
        // The copy lands on the cup and adds a full 1 to the 0.5 of the night. No frame runs
        // between here and the checks, so each change must act at once.
        var lamp = Object.Copy(lit.Find<FlatLightSource>("lamp"), new Vector3(20, 0), Quaternion.Identity);
        Assert.Equal(1.5f, lit.Shown("cup").r);

        lamp.Toggle();
        Assert.Equal(Inside, lit.Shown("cup"));

        // Switched on again first, so that it is the destruction that takes the light away.
        lamp.Toggle();
        Object.DestroyNow(lamp.GameObject);
        Assert.Equal(Inside, lit.Shown("cup"));
    }

    private static string Room(string lamp) =>
        $$"""
        { "name": "lamp", "components": { "FlatLightSource": { {{lamp}} } } },
        { "name": "cup", "at": [20, 0], "components": { "SpriteRenderer": {}, "FlatLightReceiver": {} } }
        """;
}
