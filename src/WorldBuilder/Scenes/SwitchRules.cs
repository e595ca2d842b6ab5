using Framework.Custom;
using Framework.Utility;

namespace WorldBuilder.Scenes;

/// <summary>A light switch knows its rows by number alone. A wrong one would only leave a lamp unswitched.</summary>
internal static class SwitchRules
{
    /// <summary>The rows that lead nowhere in a room, whose scenes have been built but not brought to life.</summary>
    public static IEnumerable<Fault> Check(params Scene[] scenes)
    {
        var known = scenes.SelectMany(static scene => scene.GetAll<ObjectIdentity>(includeInactive: true)).Select(static identity => identity.Id).ToHashSet();
        known.Remove(Guid.Empty);
        return
            from scene in scenes
            from lightswitch in scene.GetAll<Lightswitch>(includeInactive: true)
            from row in lightswitch.lights.Index()
            where !known.Contains(row.Item?.lights?.crossSceneReference.Id ?? Guid.Empty)
            select new Fault(lightswitch, $"row {row.Index + 1} of the light switch \"{lightswitch.Name}\" names no object of its room: its \"lights\" needs the identifier of an \"ObjectIdentity\" there");
    }
}
