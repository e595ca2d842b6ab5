using Content.Common;
using Framework.Core.Sockets;

namespace Game.Tests.Content;

/// <summary>Eating, toasting, baking and sitting together, in the real kitchen.</summary>
public sealed class KitchenTests : IDisposable
{
    private const string Apple = "Apple bowl/Inside/apple";

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-kitchen").FullName;
    private PlayedGame _game;

    public KitchenTests()
    {
        _game = new PlayedGame(_folder, "kitchen");
        _game.LookAt("counter");
    }

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void An_apple_is_eaten_bite_by_bite_also_across_a_restart_and_grows_back_whole()
    {
        const string mouth = "mia/Body/Head/Mouth Socket";
        var whole = Picture(Apple).Sprite!.Name;
        _game.Carry(Apple, mouth);
        Assert.Equal(1, _game.Find<Edible>(mouth + "/apple").Bites);
        Assert.NotEqual(whole, Picture(mouth + "/apple").Sprite!.Name);

        _game.Quit();
        _game = new PlayedGame(_folder, "kitchen");
        _game.Run(2);
        Assert.Equal(0, _game.Find<Socket>(mouth).Count);

        _game.Run(25);
        Assert.Equal(whole, Picture(Apple).Sprite!.Name);
    }

    [Fact]
    public void The_toaster_waits_for_a_finger_and_flings_toast_high()
    {
        const string toaster = "toaster";
        _game.Run(3);
        var slice = _game.Find(toaster + "/Slot/slice");
        var (start, highest) = (slice.Position.y, 0f);

        _game.Tap(toaster);
        for (var i = 0; i < 60; i++)
        {
            _game.Run(0.05f);
            highest = MathF.Max(highest, slice.Position.y - start);
        }

        Assert.True(highest > 1.5f, $"It flew {highest} high.");
        Assert.Equal("toast-cooked", slice.GetChild(0).Get<SpriteRenderer>()!.Sprite!.Name);
        Assert.Equal(0, _game.Find<Socket>(toaster + "/Slot").Count);
    }

    [Fact]
    public void The_oven_bakes_behind_its_shut_door_once()
    {
        var pie = Picture("cooker/Rack/pie");
        _game.LookAt("cooker");
        _game.Tap("cooker/Oven");
        var before = pie.Color;
        _game.Run(3);
        Assert.Equal(before, pie.Color);

        _game.Tap("cooker/Oven");
        _game.Run(3);
        var baked = pie.Color;
        Assert.NotEqual(before, baked);
        _game.Run(5);
        Assert.Equal(baked, pie.Color);
    }

    private SpriteRenderer Picture(string path) => _game.Find(path).GetChild(0).Get<SpriteRenderer>()!;
}
