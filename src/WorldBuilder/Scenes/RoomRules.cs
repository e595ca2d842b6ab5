using Framework.Core;
using Framework.Core.Sockets;

namespace WorldBuilder.Scenes;

/// <summary>What rooms must keep to, or their saves would lose things.</summary>
internal sealed class RoomRules(Resources resources)
{
    private readonly Dictionary<int, string> _identifiers = [];
    private readonly PeopleRules _people = new();

    /// <summary>Checks one room of the data files.</summary>
    public IEnumerable<WorldError> Check(string path, WorldNode text)
    {
        var room = resources.Get<Room>(path)!;
        if (!_identifiers.TryAdd(room.RoomIdentifier, room.Name))
        {
            yield return text.Error($"the saves of \"{room.Name}\" and \"{_identifiers[room.RoomIdentifier]}\" would be one file: give one of them another name");
        }

        foreach (var scene in new[] { room.SaveHierarchy, room.StaticHierarchy })
        {
            if (scene.IsAssigned && resources.FindScene(scene.GetSceneName) is null) yield return text.Error($"there is no scene \"{scene.GetSceneName}\"");
        }

        if (room.SaveHierarchy.IsAssigned && resources.FindScene(room.SaveHierarchy.GetSceneName) is { } saved)
        {
            var savedScene = new Scene(saved.Name, saved.Path) { IsLive = false };
            resources.Fill(savedScene, saved);
            foreach (var fault in _people.Check(savedScene)) yield return text.Error(fault);
        }

        if (!room.SaveHierarchy.IsAssigned || !room.StaticHierarchy.IsAssigned || resources.FindScene(room.StaticHierarchy.GetSceneName) is not { } entry) yield break;

        // Whatever lands somewhere becomes a part of it, and what never changes is not saved.
        var fixedScene = Build(entry);
        foreach (var component in fixedScene.GetAll<Component>(includeInactive: true))
        {
            if (component is Collider2D { IsTrigger: false } or PlacementCollider or Socket)
            {
                yield return text.Error($"\"{component.Name}\" in {entry.Path} can hold things: it belongs into the saved scene {room.SaveHierarchy.GetSceneName}");
            }
        }

        if (resources.FindScene(room.SaveHierarchy.GetSceneName) is not { } saved) yield break;

        foreach (var mistake in DoorRules.Check(fixedScene, Build(saved))) yield return text.Error(mistake);
    }

    private Scene Build(SceneResource entry)
    {
        var scene = new Scene(entry.Name, entry.Path) { IsLive = false };
        resources.Fill(scene, entry);
        return scene;
    }
}
