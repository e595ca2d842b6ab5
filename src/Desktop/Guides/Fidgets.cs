using Framework.Core;

namespace Desktop;

/// <summary>Up to ten fingers without a plan: they tap everywhere, grab whatever they see and fling it.</summary>
internal sealed class Fidgets(Random dice)
{
    private readonly Finger?[] _fingers = new Finger?[10];

    private static Stage Stage => Stage.Current;

    /// <summary>What they do until the next frame. Those that are down go on to their ends.</summary>
    /// <param name="busy">So many may begin something new.</param>
    public void Step(int busy)
    {
        for (var id = 0; id < _fingers.Length; id++)
        {
            if (_fingers[id] is { } finger) Move(id, finger);
            else if (id < busy && dice.Next(8) == 0) PutDown(id);
        }
    }

    private void PutDown(int id)
    {
        var place = SomethingToTouch();
        _fingers[id] = dice.Next(2) == 0 ? new Finger(place, place, dice.Next(1, 6)) : new Finger(place, Anywhere(), dice.Next(3, 40));
        Stage.Input.Post(InputEvent.Down(id, place));
    }

    private void Move(int id, Finger finger)
    {
        if (finger.FramesLeft == 0 && dice.Next(4) > 0)
        {
            _fingers[id] = null;
            Stage.Input.Post(InputEvent.Up(id, finger.Place));
            return;
        }

        // Goes on elsewhere, sometimes.
        if (finger.FramesLeft == 0) finger = new Finger(finger.Place, Anywhere(), dice.Next(3, 60));
        var place = Vector2.Lerp(finger.Place, finger.End, 1f / finger.FramesLeft);
        _fingers[id] = finger with { Place = place, FramesLeft = finger.FramesLeft - 1 };
        if (place != finger.Place) Stage.Input.Post(InputEvent.Move(id, place));
    }

    private Vector2 SomethingToTouch()
    {
        if (Camera.Main is not { } camera || dice.Next(5) == 0) return Anywhere();

        // Doors are large, and would end each visit within a moment.
        var places = Stage.Scenes.GetAll<IBlocker>()
            .Where(static thing => thing is not Component part || part.Get<RoomNavigator>() is null)
            .Select(static thing => thing.GetCollider().OrNull()?.WorldBounds.center).OfType<Vector3>()
            .Where(place => camera.WorldRect.Contains(place)).ToList();
        return places.Count == 0 ? Anywhere() : camera.WorldToScreen(places[dice.Next(places.Count)]);
    }

    private Vector2 Anywhere() => new(dice.Next(Stage.Screen.Width), dice.Next(Stage.Screen.Height));

    private sealed record Finger(Vector2 Place, Vector2 End, int FramesLeft);
}
