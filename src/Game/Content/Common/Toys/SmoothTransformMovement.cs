using System.Collections;

namespace Framework.Extensions;

/// <summary>Leads something along a smooth road, drawn by chance, through a rectangle and back to where it set off.</summary>
public sealed class SmoothTransformMovement : Behaviour
{
    private const int FreePoints = 7;
    private const int HomewardPoints = 2;
    private const int SmoothingPasses = 3;

    /// <summary>From and to, in the world.</summary>
    public Vector2 xPosRange;

    public Vector2 yPosRange;
    public Transform? transformToMove;

    /// <summary>Seconds for one unit of road.</summary>
    public float durationMultiplier = 0.8f;

    /// <summary>Its picture faces the way it goes.</summary>
    public bool useFlipping;

    /// <summary>Whether that is mirrored on the way to the right.</summary>
    public bool flipX;

    /// <summary>Seconds for one unit when it darts off.</summary>
    public float onTapDurationMultiplier = 0.2f;

    private Vector3 startPosition;
    private float duration = 0.9f;
    private Routine? _road;

    public event Action? OnMovementStarted;

    public event Action? OnMovementEnded;

    /// <summary>Cuts every corner off between the quarters on either side of it.</summary>
    public static List<Vector2> Chaikin(List<Vector2> points)
    {
        var smooth = new List<Vector2>(2 * points.Count) { points[0] };
        for (var i = 1; i < points.Count - 1; i++)
        {
            smooth.Add(Vector2.Lerp(points[i - 1], points[i], 0.75f));
            smooth.Add(Vector2.Lerp(points[i], points[i + 1], 0.25f));
        }

        smooth.Add(points[^1]);
        return smooth;
    }

    /// <summary>Sets off from where it is, also from the middle of another road.</summary>
    public void StartMovement()
    {
        _road?.Stop();
        startPosition = transformToMove!.Position;
        _road = StartRoutine(FlyAnimation(transformToMove, GenerateRoad(transformToMove)));
    }

    /// <summary>It stays where it is, and no end is told.</summary>
    public void StopMovement() => StopRoutines();

    /// <summary>Darts off, and is back to its usual pace after so many seconds.</summary>
    public void SpeedUpMovement(float slowDownDelay)
    {
        StopRoutines();
        duration = onTapDurationMultiplier;
        StartMovement();
        StartRoutine(YSlowDown(slowDownDelay));
    }

    public void SlowDownMovement() => duration = durationMultiplier;

    public List<Vector2> GenerateRoad(Transform tr)
    {
        var (home, dice) = ((Vector2)tr.Position, Dice.Shared);
        List<Vector2> road = [home];
        for (var i = 0; i < FreePoints; i++) road.Add(new Vector2(dice.Float(xPosRange), dice.Float(yPosRange)));
        for (var i = 0; i < HomewardPoints; i++) road.Add(dice.Point(home, road[^1]));
        road.Add(home);
        for (var i = 0; i < SmoothingPasses; i++) road = Chaikin(road);
        return road;
    }

    protected override void WhenStarted() => SlowDownMovement();

    private IEnumerator FlyAnimation(Transform tr, List<Vector2> positions)
    {
        OnMovementStarted?.Invoke();
        var picture = useFlipping ? tr.GetBelow<SpriteRenderer>() : null;
        for (var next = 0; next < positions.Count;)
        {
            yield return null;

            // What is left of a frame's way at one point leads on towards the next, so it never halts there.
            var way = duration > 0 ? Time.Delta / duration : ((Vector2)tr.Position - positions[next]).Length;
            do
            {
                var ahead = positions[next] - (Vector2)tr.Position;
                if (ahead.x != 0) picture?.FlipX = ahead.x > 0 == flipX;
                tr.Position += (Vector3)ahead.ClampLength(way);
                way -= ahead.Length;
            }
            while (way >= 0 && ++next < positions.Count && way > 0);
        }

        tr.Position = startPosition;
        OnMovementEnded?.Invoke();
    }

    private IEnumerator YSlowDown(float slowDownDuration)
    {
        var change = durationMultiplier - duration;
        while (slowDownDuration > 0 && duration < durationMultiplier)
        {
            yield return null;
            duration += change * Time.Delta / slowDownDuration;
        }

        SlowDownMovement();
    }
}
