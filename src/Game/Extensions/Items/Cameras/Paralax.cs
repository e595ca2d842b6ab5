namespace Framework.Extensions;

/// <summary>Shifts layers sideways as the device tilts, each a little more than the one before. It owns their local x.</summary>
public class Paralax : Behaviour
{
    /// <summary>From one layer to the next, at full tilt.</summary>
    private const float distance = 0.2f;

    private const float speed = 14;
    private const float TiltSpeed = 6;

    /// <summary>A layer that is this near its place rests, and need not be painted anew.</summary>
    private const float Unseen = 0.001f;

    public GameObject?[] layers = [];

    /// <summary>The tilt, smoothed, from -1 to 1.</summary>
    private float acceleration;

    protected override void WhenFrame()
    {
        acceleration = Maths.Lerp(acceleration, Math.Clamp(Stage.Current.Device.Tilt / Device.FullTilt, -1, 1), Time.Delta * TiltSpeed);
        for (var i = 0; i < layers.Length; i++)
        {
            if (layers[i].OrNull()?.Transform is not { } layer) continue;

            var (place, target) = (layer.LocalPosition, i * distance * acceleration);
            if (MathF.Abs(place.x - target) > Unseen) layer.LocalPosition = place with { x = Maths.Lerp(place.x, target, Time.Delta * speed) };
        }
    }
}
