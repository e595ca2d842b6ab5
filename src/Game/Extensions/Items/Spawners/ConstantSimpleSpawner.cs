using Framework.Core;

namespace Framework.Extensions;

/// <summary>A spawner that needs no asking.</summary>
public sealed class ConstantSimpleSpawner : SimpleSpawner
{
    private const float TimeBetweenTries = 0.2f;

    public SpawnOptions spawnOptions;

    public enum SpawnOptions
    {
        /// <summary>Always has one on offer.</summary>
        InstantSpawn = 0,

        /// <summary>Makes one whenever the time limit has passed.</summary>
        AutoSpawn = 1,
    }

    protected override void WhenStarted()
    {
        if (spawnOptions == SpawnOptions.AutoSpawn)
        {
            CallRepeatedly(nameof(SpawnOnTime), spawnTimeLimit, MathF.Max(spawnTimeLimit, TimeBetweenTries));
            return;
        }

        if (LastSpawned == null) AdoptWhatLiesThere();
        CallRepeatedly(nameof(Refill), TimeBetweenTries, TimeBetweenTries);
        popsUp = false;
        Refill();
        popsUp = true;
    }

    protected override void LastSpawned_onPointerDown(DownInputData inputData)
    {
        base.LastSpawned_onPointerDown(inputData);
        LastSpawned = null;
        if (spawnOptions == SpawnOptions.InstantSpawn) Refill();
    }

    /// <summary>The timer keeps the time itself: by the limit, every other call would come a hair too soon.</summary>
    private void SpawnOnTime()
    {
        if (!HasTemplate) CancelCall(nameof(SpawnOnTime));
        lastSpawnedTime = float.NegativeInfinity;
        SpawnItem();
    }

    /// <summary>Asked again and again: at its first touch a copy still lies in its place, and one that times out tells nobody.</summary>
    private void Refill()
    {
        if (!HasTemplate) CancelCall(nameof(Refill));
        if (LastSpawned == null && GameObject.IsActiveInHierarchy) SpawnItem();
    }

    private void AdoptWhatLiesThere()
    {
        foreach (var place in spawnTransforms.Length > 0 ? spawnTransforms : [spawnTransform])
        {
            if (place == null || Occupant(place!) is not { } copy) continue;

            LastSpawned = copy;
            if (copy.Get<Draggable>() is { } thing) AwaitTouch(thing);
        }
    }
}
