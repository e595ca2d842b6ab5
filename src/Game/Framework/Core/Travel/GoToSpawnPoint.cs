namespace Framework.Core;

/// <summary>Marks a thing that the player is carrying into another room.</summary>
public class GoToSpawnPoint : Component
{
    /// <summary>The room it comes from.</summary>
    public Room? spawnFromRoom;
}
