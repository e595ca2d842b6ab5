/*
 * Checks that a press takes the toy whose colour shows under the finger, though the clear part of
 * another lies in front. Thing builds both in the shared Playground; the test adds TouchBySight,
 * lets the room run, presses and reads which toy is in hand.
 */
using Content.Common;
using Framework.Core;
using Game.Tests.Interaction;

namespace Game.Tests.Content;

public sealed class TouchBySightTests : IDisposable
{
    private readonly Playground _room = new();

    public void Dispose() => _room.Dispose();

    /// <summary>A tall figure, of which only the left half has any colour, stands before a small ball.</summary>
    [Theory]
    [InlineData(-0.3f, "figure")]
    [InlineData(0.3f, "ball")]
    [InlineData(0.45f, "figure")]
    public void A_finger_gets_what_it_points_at(float x, string expected)
    {
        // At 0.3 the figure is clear and the ball behind it is taken; at 0.45 it is clear too, but
        // no ball is there, so the figure answers.
        var figure = Thing("figure", 0, order: 2, size: 100, colouredTo: 50);
        var ball = Thing("ball", 0.25f, order: 1, size: 20, colouredTo: 20);
        new GameObject("eyes").Add<TouchBySight>();
        _room.Run(2);
        _room.Down(x, 5);
        var touched = figure.IsInHand ? figure : ball.IsInHand ? ball : null;
        Assert.Equal(expected, touched.OrNull()?.Name);
    }

    private Draggable Thing(string name, float x, int order, int size, int colouredTo)
    {
        var picture = new Texture2D(size, size);
        // Column i % size alone sets the alpha: of the figure's 100 columns, 0 to 49 are opaque
        // and the rest clear.
        for (var i = 0; i < size * size; i++) picture.SetPixel(i % size, i / size, new Color32(255, 0, 0, (byte)(i % size < colouredTo ? 255 : 0)));
        var thing = _room.Item(name, x, 5, floats: true);
        thing.Transform.GetChild(0).GameObject.Add<SpriteRenderer>().Sprite = Sprite.Create(picture, new Rect(0, 0, size, size), new Vector2(0.5f, 0.5f));
        thing.CalculateColliders(draggable: true, support: true);
        thing.GameObject.Add<Toy>();
        thing.sortingGroup!.SortingOrder = order;
        return thing;
    }
}
