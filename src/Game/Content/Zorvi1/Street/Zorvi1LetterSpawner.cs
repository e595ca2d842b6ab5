using Framework.Extensions;

namespace Framework.Custom;

/// <summary>Brings the post: two folded animals to begin with, then a letter or an animal at any of three spawners each.</summary>
[SavedLast]
public class Zorvi1LetterSpawner : Behaviour
{
    private const int FirstAnimals = 2;
    private const int Places = 3;

    public SimpleSpawner?[] origamiSpawners = [];
    public SimpleSpawner?[] simpleLetterSpawners = [];
    public float waitTime;
    public int timesSpawned;

    public void Spawn()
    {
        var spawner = timesSpawned < FirstAnimals
            ? origamiSpawners.ElementAtOrDefault(timesSpawned)
            : (Dice.Shared.Int(2) == 1 ? simpleLetterSpawners : origamiSpawners).ElementAtOrDefault(Dice.Shared.Int(Places));
        spawner.OrNull()?.SpawnItem();
        timesSpawned++;
    }

    protected override void WhenStarted() => CallRepeatedly(nameof(Spawn), waitTime, waitTime);
}
