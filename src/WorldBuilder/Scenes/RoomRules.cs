/*
 * Builds the scenes of each room without bringing them to life, runs the rules for people, things,
 * gifts, ways, doors, light and switches over them, and turns each fault into an error at the
 * place where the thing was written. Check notes gifts and ways while it goes through a room, and
 * CheckGame compares them with the managers in a game's scenes, so all rooms have to come first.
 * Both are iterators: nothing is checked or noted until their results are read.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;

namespace WorldBuilder.Scenes;

/// <summary>What rooms must keep to, or their saves would lose things.</summary>
internal sealed class RoomRules(Resources resources, TextRules texts)
{
    /// <summary>
    /// From a room's identifier to the name of the first room that had it.
    /// </summary>
    private readonly Dictionary<int, string> _identifiers = [];
    private readonly PeopleRules _people = new();
    private readonly GiftRules _gifts = new();
    private readonly WayRules _ways = new();
    /// <summary>
    /// The text behind each root object of the scenes built here. ErrorOf can only place a fault
    /// whose root is listed.
    /// </summary>
    private readonly Dictionary<Transform, WorldNode> _written = [];

    /// <summary>Checks what each thing must have, wherever it is used.</summary>
    public static IEnumerable<Fault> CheckParts(List<Component> components, TextRules texts) =>
        RequiredFields.Check(components).Concat(texts.Check(components)).Concat(ThingRules.CheckParts(components));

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
            // Told here because Build answers a missing scene with null, just as it does a
            // reference that was not assigned.
            if (scene.IsAssigned && resources.FindScene(scene.GetSceneName) is null) yield return text.Error($"there is no scene \"{scene.GetSceneName}\"");
        }

        // Ends for a room that names no saved scene, or one that was just told as missing.
        if (Build(room.SaveHierarchy) is not { } savedScene) yield break;

        _gifts.Note(savedScene);
        foreach (var fault in _people.Check(savedScene).Concat(CheckParts(savedScene)).Concat(ThingRules.Check(savedScene))) yield return ErrorOf(fault);

        if (Build(room.StaticHierarchy) is not { } fixedScene) yield break;

        _ways.Note(room, fixedScene, savedScene);

        // Whatever lands somewhere becomes a part of it, and what never changes is not saved.
        foreach (var component in fixedScene.GetAll<Component>(includeInactive: true))
        {
            // Triggers may stay in the fixed scene, since only solid colliders let things come to
            // rest.
            if (component is Collider2D { IsTrigger: false } or PlacementCollider or Socket)
            {
                yield return ErrorOf(new(component, $"\"{component.Name}\" in {fixedScene.Path} can hold things: it belongs into the saved scene {savedScene.Name}"));
            }
        }

        // These rules take both scenes together, since what they compare may be spread over the
        // two.
        var faults = DoorRules.Check(fixedScene, savedScene).Concat(LightRules.Check(fixedScene, savedScene)).Concat(SwitchRules.Check(fixedScene, savedScene));
        foreach (var fault in faults.Concat(CheckParts(fixedScene))) yield return ErrorOf(fault);
    }

    /// <summary>Checks what a game expects of its rooms, once all of those have been checked.</summary>
    public IEnumerable<WorldError> CheckGame(WorldNode game)
    {
        // The caller gets here only when no mistake is known, so the game has its "scenes" and
        // each of them exists.
        foreach (var scene in game["scenes"]!.Items.Select(name => Build(name.AsText())!))
        {
            var runners = scene.GetAll<ManagerRunner>(includeInactive: true);
            // Gift messages name no component that could lead to a file, so they are told at the
            // game itself.
            foreach (var fault in runners.SelectMany(_gifts.Check)) yield return game.Error(fault);
            foreach (var fault in runners.SelectMany(_ways.Check).Concat(CheckParts(scene))) yield return ErrorOf(fault);
        }
    }

    private IEnumerable<Fault> CheckParts(Scene scene) => CheckParts(scene.GetAll<Component>(includeInactive: true), texts);

    /// <summary>A room is written in many files, and the mistake in one of them.</summary>
    private WorldError ErrorOf(Fault fault)
    {
        // The second place is only added when the fault names another component that could be
        // mended instead.
        var beside = fault.With?.Transform.Root is { } other && _written[other] is var place ? $" (\"{other.Name}\" stands in {place.File}:{place.Line})" : "";
        return _written[fault.Of.Transform.Root].Error(fault.Text + beside);
    }

    private Scene? Build(RuntimeSceneReference reference) => reference.IsAssigned ? Build(reference.GetSceneName) : null;

    private Scene? Build(string name)
    {
        if (resources.FindScene(name) is not { } entry) return null;

        // IsLive has to be off before Fill puts anything into the scene, or the objects would come
        // to life while they are built.
        var scene = new Scene(entry.Name, entry.Path) { IsLive = false };
        resources.Fill(scene, entry);
        // Pairs by position: the roots must stand in the order of the items they were built from,
        // or errors would point to the wrong lines.
        foreach (var (root, text) in scene.Roots.Zip(entry.Node.Items)) _written[root.Transform] = text;
        return scene;
    }
}
