using Framework.Core;
using Framework.Utility;

namespace Content.Common;

/// <summary>
/// Drives out of the room on the right when told to, comes in again on the left and stops where it stood, with all that
/// rides on it. If the player leaves meanwhile, it drives on at the next visit.
/// </summary>
[SavedLast]
public class RoundTrip : Behaviour
{
    /// <summary>Speed gained in a second, and lost before it stops.</summary>
    private const float Acceleration = 4;

    /// <summary>So slowly it rolls into its place.</summary>
    private const float LastSpeed = 0.4f;

    /// <summary>Where it comes in and goes out, within its parent: both out of sight.</summary>
    public float From = -10;

    public float To = 10;

    public float TopSpeed = 7;

    public Transform[] Wheels = [];

    public float WheelRadius = 0.3f;

    public FrameworkEvent Started = new();

    public FrameworkEvent Arrived = new();

    public float Speed;

    /// <summary>How far it still is to where it stood.</summary>
    public float WayLeft;

    public void SetOff()
    {
        if (WayLeft > 0) return;

        WayLeft = To - From;
        Started.Invoke();
    }

    protected override void WhenFrame()
    {
        if (WayLeft <= 0) return;

        var speedToStop = MathF.Sqrt(2 * Acceleration * WayLeft);
        Speed = MathF.Min(MathF.Min(Speed + Acceleration * Time.Delta, TopSpeed), MathF.Max(speedToStop, LastSpeed));
        var step = MathF.Min(Speed * Time.Delta, WayLeft);
        WayLeft -= step;

        var place = Transform.LocalPosition;
        place.x += step;
        if (place.x > To) place.x -= To - From;
        Transform.LocalPosition = place;
        foreach (var wheel in Wheels) wheel.Turn(-float.RadiansToDegrees(step / WheelRadius));

        if (WayLeft > 0) return;

        Speed = 0;
        ShowWhatItHides();
        Arrived.Invoke();
    }

    /// <summary>Things may have been put down in its place while it was away.</summary>
    private void ShowWhatItHides()
    {
        if (Get<Collider2D>() is not { } outline) return;

        foreach (var thing in GameObject.Scene.GetAll<Draggable>())
        {
            if (thing.draggableCollider.OrNull()?.WorldBounds.Overlaps(outline.WorldBounds) == true) thing.ComeIntoSight();
        }
    }
}
