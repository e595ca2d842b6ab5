/*
 * Builds one small room from JSON in a Playground and drives it with touches at world coordinates.
 * The constructor loads the scene, gives its renderers a picture, works out the cup's colliders
 * and lets things settle, so a test starts with the cup at rest and the door on. The tests then
 * tap, carry and run the room, and read the cup's parent, position and activity.
 */
using Content.Common;
using Framework.Core;
using Game.Tests.Interaction;

namespace Game.Tests.Content;

/// <summary>A room as designers write it: things come to rest by themselves, and furniture opens when tapped.</summary>
public sealed class FirstRoomTests : IDisposable
{
    private readonly Playground _room = new();
    private readonly Draggable _cup;
    private readonly Switch _door;

    public FirstRoomTests()
    {
        var stage = _room.Stage;
        stage.WaitsForLoads = true;
        // Inside names its target from the door's own place in the tree, so "../Shelf" is the
        // door's sibling. World places add up: the shelf is at y 1 + 4 = 5, the door at 1 + 1 = 2.
        stage.Resources.AddScene("scenes/room", WorldNode.Parse("""
            [
              { "name": "Floor", "at": [0, 2], "components": { "Ledge": { "Size": [10, 1.5] } } },
              {
                "name": "Cupboard", "at": [3, 1], "components": { "Furniture": {} },
                "children": [
                  { "name": "Shelf", "at": [0, 4], "components": { "Ledge": { "Size": [2, 0.1] } } },
                  { "name": "Door", "at": [0, 1], "components": {
                    "SpriteRenderer": {}, "Switch": { "Inside": ["../Shelf"], "IsOn": true }, "Touchable": { "Tapped": ".: Toggle()" } } }
                ]
              },
              {
                "name": "Cup", "at": [-2, 4], "layer": "L_OBJECT",
                "components": {
                  "SortingGroup": {}, "BoxCollider2D": { "IsTrigger": true }, "BoxCollider2D#2": {}, "Rigidbody2D": {},
                  "Draggable": { "dropSound": "None" }, "Toy": {}, "FirstPlace": {}
                },
                "children": [ { "name": "Look", "components": { "SpriteRenderer": {} } } ]
              }
            ]
            """, "room.json"));
        var load = stage.Scenes.LoadLater("room");
        // The scene is read from the load only after this run, because LoadLater does not hand it
        // over at once.
        _room.Run(1);
        var picture = Sprite.Create(new Texture2D(100, 100), new Rect(0, 0, 100, 100), new Vector2(0.5f, 0.5f));
        // The JSON names no pictures, so the renderers get one before the colliders are
        // calculated.
        foreach (var renderer in load.Scene!.GetAll<SpriteRenderer>()) renderer.Sprite = picture;
        _cup = load.Scene.Get<Draggable>()!;
        _cup.CalculateColliders(draggable: true, support: true);
        _door = load.Scene.Get<Switch>()!;
        // The door begins with IsOn true, and two taps toggle it off and on again, which leaves
        // the shelf shown for the tests.
        _door.Get<Touchable>()!.Tap();
        _door.Get<Touchable>()!.Tap();
        _room.Run(10);
    }

    public void Dispose() => _room.Dispose();

    [Fact]
    public void A_new_thing_stands_on_what_is_below_it_and_belongs_there()
    {
        Assert.Equal("Floor", _cup.Transform.Parent!.Name);
        Assert.InRange(_cup.Transform.Position.y, 0.5f, 1.1f);
        Assert.True(_cup.IsFromThisRoom);
    }

    [Fact]
    public void It_hops_when_tapped_and_is_never_elsewhere_than_it_seems_for_long()
    {
        var (place, look) = (_cup.Transform.Position, _cup.Transform.GetChild(0));
        Tap(place.x, place.y);
        _room.Run(3);
        Assert.True(look.LocalPosition.y > 0.1f);
        // The second tap comes while the look is still in the air from the first, and the look
        // must nevertheless end at exactly zero.
        Tap(place.x, place.y);
        _room.Run(20);
        Assert.Equal(Vector3.Zero, look.LocalPosition);
        Assert.Equal(place.x, _cup.Transform.Position.x, 0.001f);
    }

    [Fact]
    public void A_thing_put_onto_a_shelf_is_hidden_with_it()
    {
        // The cup is let go at y 6.5, above the shelf, and must sink to 5.4 as a child of it.
        _room.Carry(_cup.Transform.Position.x, _cup.Transform.Position.y, 3, 6.5f);
        _room.Run(30);
        Assert.Equal("Shelf", _cup.Transform.Parent!.Name);
        Assert.Equal(5.4f, _cup.Transform.Position.y, 0.05f);

        Tap(3, 2);
        Assert.False(_door.IsOn);
        // The cup is not switched off itself; it goes with its parent, the shelf, and comes back
        // at the same height.
        Assert.False(_cup.GameObject.IsActiveInHierarchy);
        _room.Run(10);
        Tap(3, 2);
        _room.Run(10);
        Assert.True(_cup.GameObject.IsActiveInHierarchy);
        Assert.Equal(5.4f, _cup.Transform.Position.y, 0.05f);
    }

    private void Tap(float x, float y)
    {
        _room.Down(x, y);
        _room.Up(x, y);
    }
}
