namespace Framework.Core;

/// <summary>Puts what the player carried through a door beside that door.</summary>
public sealed class RoomNavigationHandler : RoomArrivalHandler<GoToSpawnPoint>
{
    protected override int Priority => RoomSpawningPriorities.NAVIGATION_PRIORITY;

    protected override bool TryToSpawn(GoToSpawnPoint mark) => RoomSpawnPoint.TryToSpawn(mark);
}
