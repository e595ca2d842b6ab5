using Framework.Core;
using Framework.Core.FlatLight;

namespace WorldBuilder.Scenes;

/// <summary>All that a room shows takes its light. By day nobody would notice a picture that does not.</summary>
internal static class LightRules
{
    /// <summary>What would stay bright at night in a room, whose scenes have been built but not brought to life.</summary>
    public static IEnumerable<Fault> Check(params Scene[] scenes)
    {
        foreach (var root in scenes.SelectMany(static scene => scene.Roots))
        {
            if (root.GetAllBelow<SpriteRenderer>(includeInactive: true).Find(IsUnlit) is { } picture)
            {
                yield return new(picture, $"the picture \"{picture.Name}\" of \"{root.Name}\" takes no light: start \"{root.Name}\" from \"scenery\" or \"backdrop\", or give its template a \"FlatLightReceiver\": {{}}");
            }

            // The receiver of a shelf would go on lighting it, wherever it is carried.
            foreach (var thing in root.GetAllBelow<Draggable>(includeInactive: true).Where(static thing => thing.Get<FlatLightReceiver>() is null))
            {
                yield return new(thing, $"\"{thing.Name}\" can be carried and needs a \"FlatLightReceiver\": {{}} of its own");
            }
        }
    }

    private static bool IsUnlit(SpriteRenderer picture) => picture.GetAbove<FlatLightReceiver>(includeInactive: true) is null;
}
