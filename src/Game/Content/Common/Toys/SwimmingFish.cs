/*
 * Loops the movement by hooking StartSwimming to the end event of smoothMovement, so a finished
 * road starts the next; StopMovement raises no such event, and that is what breaks the loop.
 */
namespace Framework.Extensions;

/// <summary>Takes one road after the other, until it is stopped.</summary>
public sealed class SwimmingFish : Behaviour
{
    public SmoothTransformMovement? smoothMovement;
    public bool swimOnStart = true;

    public void StartSwimming() => smoothMovement!.StartMovement();

    public void StopSwimming() => smoothMovement!.StopMovement();

    protected override void WhenStarted()
    {
        smoothMovement!.OnMovementEnded += StartSwimming;
        if (swimOnStart) StartSwimming();
    }

    protected override void WhenDestroyed() => smoothMovement?.OnMovementEnded -= StartSwimming;
}
