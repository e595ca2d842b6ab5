/*
 * Checks how a light receiver colours the sprites, lines and particles below it. Each test builds
 * a LitGame, mostly from the Doll tree, and brings it to night, when the room's light is Inside,
 * so a lit colour is the unlit one times 0.5. The unlit colours are kept in originals, in step
 * with renderers, while the light goes into a sprite's Light or a renderer's material override.
 * ComeBack saves and rereads the room, so tests look their objects up after it.
 */
using Framework.Core.FlatLight;
using static Game.Tests.Lighting.LitGame;

namespace Game.Tests.Lighting;

public sealed class LightReceiverTests
{
    /// <summary>
    /// The order of the tree fixes the receiver's indexes: doll 0, hat 1, shoe 2. The inactive hat
    /// counts too, while sign is left out, as it hangs under badge, a receiver of its own that
    /// isn't recursive.
    /// </summary>
    private const string Doll =
        """
        {
          "name": "doll", "components": { "SpriteRenderer": { "Color": [1, 0.5, 0.5] }, "FlatLightReceiver": {} },
          "children": [
            { "name": "hat", "active": false, "components": { "SpriteRenderer": {} } },
            { "name": "shoe", "components": { "SpriteRenderer": {} } },
            {
              "name": "badge", "components": { "FlatLightReceiver": { "recursive": false } },
              "children": [ { "name": "sign", "components": { "SpriteRenderer": {} } } ]
            }
          ]
        }
        """;

    [Fact]
    public void ItLightsAllBelowItUpToTheNextReceiver()
    {
        using var lit = new LitGame(Doll).AtNight();

        lit.ComeBack();

        // The doll's own (1, 0.5, 0.5) times 0.5 gives (0.5, 0.25, 0.25), and the white hat gives
        // Inside. sign stays white: badge ends the doll's reach and passes no light on itself.
        Assert.Equal([new Color(0.5f, 0.25f, 0.25f), Inside, Color.White], new[] { "doll", "hat", "sign" }.Select(lit.Shown));
        Assert.Same(lit.Find<FlatLightReceiver>("doll"), FlatLightBase.GetReceiver(lit.Find<Transform>("hat")));
        Assert.Null(FlatLightBase.GetReceiver(lit.Find<Transform>("sign")));
    }

    [Fact]
    public void TheSettersChangeTheUnlitColourOfListedSpritesOnly()
    {
        using var lit = new LitGame(Doll).AtNight();
        var (shoe, sign) = (lit.Find<SpriteRenderer>("shoe"), lit.Find<SpriteRenderer>("sign"));

        Assert.Same(shoe, FlatLightStatic.FlatLightSpriteRendererSetColor(shoe, Color.Red));
        Assert.Same(shoe, FlatLightStatic.FlatLightSpriteRendererSetAlpha(shoe, 0.5f));
        // sign is in no receiver's list, so both setters return null and leave its colour alone.
        Assert.Null(FlatLightStatic.FlatLightSpriteRendererSetColor(sign, Color.Red));
        Assert.Null(FlatLightStatic.FlatLightSpriteRendererSetAlpha(sign, 0));

        Assert.Equal((new Color(0.5f, 0, 0, 0.5f), Color.White), (lit.Shown("shoe"), lit.Shown("sign")));
        Assert.Equal(new Color(1, 0, 0, 0.5f), lit.Find<FlatLightReceiver>("doll").GetOriginalColor(shoe));
    }

    [Fact]
    public void SeveralTweensRunAtOnceAndAreLitAllTheWay()
    {
        using var lit = new LitGame(Doll).AtNight();
        var (doll, body, shoe) = (lit.Find<FlatLightReceiver>("doll"), lit.Find<SpriteRenderer>("doll"), lit.Find<SpriteRenderer>("shoe"));
        var late = shoe.TweenColor(Color.Blue, 0.3f);
        FlatLightStatic.FlatLightTweenUpdate(body.TweenColor(Color.Green, 0.3f), body);
        FlatLightStatic.FlatLightTweenUpdate(late, shoe);
        // The delay is set only after the receiver has taken the tween, so shoe has to stay white
        // through the first 14 frames and still be lit in them.
        late.Delay(0.5f);
        // Taking out hat moves shoe from index 2 to 1 while its tween is pending, so its end
        // colour must land in the shifted place.
        doll.RemoveTargets([1]);

        // Thirty frames outlast the longer tween, 0.5 s of delay plus 0.3 s of change.
        for (var frame = 0; frame < 30; frame++)
        {
            lit.Game.Run(1);
            Assert.Equal((Inside, Inside), (body.Light, shoe.Light));
            if (frame < 14) Assert.Equal(Color.White, shoe.Color);
        }

        Assert.Equal([Color.Green, Color.Blue], doll.originals);
    }

    [Fact]
    public void TargetsComeAndGoAndBadListsAreRefused()
    {
        using var lit = new LitGame(Doll).AtNight();
        var (doll, sign) = (lit.Find<FlatLightReceiver>("doll"), lit.Find<SpriteRenderer>("sign"));

        // Both complaints are announced ahead of the calls that raise them: two colours for one
        // sprite, and index 9 in a list of four.
        Complaints.Expect("colors arrays had different lengths");
        Complaints.Expect("non-existant index of 9 on doll");
        Assert.Null(doll.AddTargets([sign], [Color.Red, Color.Red]));
        Assert.Equal(3, doll.AddTarget(sign, Color.Red));
        lit.Game.Run(1);
        Assert.Equal(new Color(0.5f, 0, 0), lit.Shown("sign"));

        doll.RemoveTargets([3, 9]);
        // sign already went with index 3, so this asks for a target that is gone and must stay
        // quiet.
        doll.RemoveTargets([sign], suppressErrors: true);
        doll.CleanRenderersAndChildren([lit.Find<SpriteRenderer>("shoe")]);

        Assert.Equal(["doll", "hat"], doll.renderers.Select(static picture => picture!.Name));
    }

    [Fact]
    public void NeitherASavedSuspendNorMissingColoursSpoilAVisit()
    {
        using var lit = new LitGame(Doll);
        lit.Find<FlatLightReceiver>("doll").suspend = true;
        Assert.Equal(Color.White, lit.AtNight().Shown("shoe"));

        lit.ComeBack();
        var doll = lit.Find<FlatLightReceiver>("doll");
        // With an empty list, Init has to read the unlit colours back from the sprites, whose
        // Color holds no light.
        doll.originals = [];
        doll.Init(null);

        Assert.Equal(Inside, lit.Shown("shoe"));
        Assert.Equal([new Color(1, 0.5f, 0.5f), Color.White, Color.White], doll.originals);
    }

    [Theory]
    [InlineData(""" "LineRenderer": { "Material": "Sprites/Default" }, "FlatLightLine": """, "_Color")]
    [InlineData(""" "ParticleSystem": {}, "ParticleRenderer": { "Material": "Particles/Default" }, "FlatLightPS": """, "_TintColor")]
    [InlineData(""" "ParticleSystemEntity": { "material": "Particles/Default" }, "FlatLightPSEntity": """, "_TintColor")]
    [InlineData(""" "ParticleSystem": {}, "ParticleRenderer": { "Material": "Particles/Default" }, "ParticleSystemEntity": {}, "FlatLightPSEntity": """, "_TintColor")]
    public void LinesAndParticlesAreLitThroughTheirMaterial(string components, string property)
    {
        // The case text ends at a component's name and colon, and the template adds its settings.
        // lamp and it share a position, so the lamp counts in full: 0.5 + 0.4 * 0.5 = 0.7 red.
        using var lit = new LitGame(
            $$"""
            { "name": "lamp", "components": { "FlatLightSource": { "color": [1, 0, 0, 0], "intensity": 0.4 } } },
            { "name": "it", "components": { {{components}} { "receiveSources": 0.5 } } }
            """).AtNight();

        lit.ComeBack();

        var (renderer, block) = (lit.Find<Transform>("it").GetBelow<Renderer>()!, new PropertyBlock());
        renderer.GetOverrides(block);
        Same(new Color(0.7f, 0.5f, 0.5f), block.GetColor(Shader.PropertyId(property)));
        Assert.Equal(Color.White, renderer.Material!.Color);
    }
}
