using System.Collections;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>
/// Has a spawner drop something at one of several places, again and again. That spawner must have no list of places of its
/// own, and a time limit below the wait.
/// </summary>
public sealed class Zorvi1RandomSpawner : Behaviour
{
    public Transform?[] positions = [];
    public float timeToWait;
    public SimpleSpawner? spawner;

    protected override void WhenStarted()
    {
        if (positions.Length == 0 || spawner == null) Log.Warning($"{Name} needs positions and a spawner, and will drop nothing.", this);
        else StartRoutine(Drop());
    }

    private IEnumerator Drop()
    {
        while (true)
        {
            Tell("started waiting");
            yield return Wait.Seconds(timeToWait);
            Tell("Finished waiting");
            if (spawner == null) yield break;

            var position = Dice.Shared.Pick(positions);
            Tell("Got position");
            spawner.spawnTransform = position;
            Tell("Set position");
            spawner.SpawnItem();
            Tell("Spawned item");
        }
    }

    private void Tell(string step) => Log.Info($"{nameof(Zorvi1RandomSpawner)}: {step}", this);
}
