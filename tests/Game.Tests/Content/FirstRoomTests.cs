using Content.Common;
using Framework.Utility;

namespace Game.Tests.Content;

/// <summary>Things answer fingers: one unit is 100 pixels of the screen here.</summary>
public sealed class FirstRoomTests : IDisposable
{
    private readonly Stage _stage = new() { WaitsForLoads = true };
    private readonly Toy _cup;
    private readonly Flip _door;

    public FirstRoomTests()
    {
        GameLayers.Register();
        _stage.Screen.Resize(1000, 800);
        _stage.Resources.AddScene("scenes/room", WorldNode.Parse("""
            [
              { "name": "Camera", "at": [5, 4, -10], "label": "MainCamera", "components": { "Camera": { "OrthographicSize": 4 } } },
              { "name": "Hands", "components": { "Hands": { "RightEdge": 10 } } },
              { "name": "Floor", "at": [5, 1], "components": { "Ledge": { "Size": [10, 1] } } },
              {
                "name": "Cupboard", "at": [8, 1], "components": { "Furniture": {} },
                "children": [
                  { "name": "Shelf", "at": [0, 2], "components": { "Ledge": { "Size": [2, 0] } } },
                  { "name": "Door", "at": [0, 1], "components": { "SpriteRenderer": {}, "Flip": { "Inside": ["../Shelf"], "IsOpen": true } } }
                ]
              },
              { "name": "Cup", "at": [2, 3], "components": { "SpriteRenderer": {}, "Toy": {} } }
            ]
            """, "room.json"));
        var load = _stage.Scenes.LoadLater("room");
        _stage.RunFrame(0.03f);
        _cup = load.Scene!.Get<Toy>()!;
        _door = load.Scene.Get<Flip>()!;
    }

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void A_thing_stands_on_what_is_below_it_and_hops_when_tapped()
    {
        Assert.Equal(1, _cup.Transform.Position.y, 3);

        Touch(new Vector2(2, 1), new Vector2(2, 1));
        Run(0.15f);
        Assert.True(_cup.Transform.Position.y > 1.1f);
        Touch(_cup.Transform.Position, _cup.Transform.Position);
        Run(0.5f);
        Assert.Equal(1, _cup.Transform.Position.y, 3);
    }

    [Fact]
    public void A_thing_carried_onto_a_shelf_stays_there_and_is_hidden_with_it()
    {
        Touch(new Vector2(2, 1), new Vector2(8, 4));
        Run(1);
        Assert.Equal(3, _cup.Transform.Position.y, 3);
        Assert.Equal(8, _cup.Transform.Position.x, 1);

        Touch(new Vector2(8, 2), new Vector2(8, 2));
        Assert.False(_door.IsOpen);
        Assert.False(_cup.GameObject.IsActiveInHierarchy);
    }

    [Fact]
    public void A_finger_on_nothing_to_carry_slides_the_view_within_the_room()
    {
        _stage.Screen.Resize(500, 800);
        Touch(new Vector2(6, 5), new Vector2(4, 5));
        Assert.Equal(7, Camera.Main!.Transform.Position.x, 2);
        Touch(new Vector2(7, 5), new Vector2(0, 5));
        Assert.Equal(7.5f, Camera.Main.Transform.Position.x, 2);
    }

    /// <summary>Down at one place of the room, over to another within half a second, and up.</summary>
    private void Touch(Vector2 from, Vector2 to)
    {
        var (start, end) = ((Vector2)Camera.Main!.WorldToScreen(from), (Vector2)Camera.Main.WorldToScreen(to));
        _stage.Input.Post(InputEvent.Down(1, start));
        Run(0.06f);
        if (from != to)
        {
            _stage.Input.Post(InputEvent.Move(1, end));
            Run(0.5f);
        }

        _stage.Input.Post(InputEvent.Up(1, end));
        Run(0.06f);
    }

    private void Run(float seconds)
    {
        for (; seconds > 0; seconds -= 0.03f) _stage.RunFrame(0.03f);
    }
}
