/*
 * Keeps the points of a line on a row of bodies: WhenStarted sizes the line and places it once,
 * and StartFollow runs a routine that places it again each frame until the time is up or canUpdate
 * goes off.
 */
using System.Collections;

namespace Framework.Custom;

/// <summary>Draws the line beside it through a chain of bodies: a rope, a cable.</summary>
[SavedLast, Needs(typeof(LineRenderer))]
public class Zorvi1LineFollow : Behaviour
{
    public Rigidbody2D?[] rigidBodies = [];

    private LineRenderer? line;
    private bool canUpdate;

    /// <summary>For so many seconds; with 0, until it is stopped.</summary>
    public void StartFollow(float time)
    {
        canUpdate = true;
        StartRoutine(Follow(time));
    }

    public void StopFollow()
    {
        canUpdate = false;
        StopRoutines();
    }

    public bool GetCanUpdate() => canUpdate;

    /// <summary>
    /// False ends a running follow at its next check; true does not begin one, since the routine
    /// comes from StartFollow.
    /// </summary>
    public void SetCanUpdate(bool value) => canUpdate = value;

    protected override void WhenStarted()
    {
        line = Get<LineRenderer>()!;
        line.PointCount = rigidBodies.Length;
        UpdateLine();
    }

    private IEnumerator Follow(float time)
    {
        for (var elapsed = 0f; canUpdate && (time <= 0 || elapsed < time); elapsed += Time.Delta)
        {
            UpdateLine();
            yield return null;
        }
    }

    private void UpdateLine()
    {
        if (line == null) return;
        for (var i = 0; i < rigidBodies.Length; i++)
        {
            // A body that is gone leaves its point where it was last set, and the others keep
            // their index.
            if (rigidBodies[i].OrNull() is { } link) line.SetPoint(i, link.Transform.Position);
        }
    }
}
