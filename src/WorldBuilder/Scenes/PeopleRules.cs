/*
 * Finds characters and outfits in a scene that lack something or are put together wrongly. Check
 * asks Lacks about each character, which goes from sockets to parts to data and face, and Mismatch
 * about each group of an outfit's layers. The tags seen so far stay in the object, so one instance
 * has to be given all scenes that are to be compared.
 */
using Framework.Core;
using Framework.Extensions;

namespace WorldBuilder.Scenes;

/// <summary>What people and clothes must have. Code finds their parts by name, and would pass over what is missing.</summary>
public sealed class PeopleRules
{
    /// <summary>
    /// Lacks pairs these with GetAllSockets by position, so the order here must be the order there.
    /// Zip ends with the shorter list and would leave the rest unchecked.
    /// </summary>
    private static readonly string[] s_sockets =
        ["outfit", "neck", "hat", "wig", "mouth", "face", "handRight", "handLeft", "shoeRight", "shoeLeft", "gloveRight", "gloveLeft"];

    /// <summary>
    /// The place in this list is also the index into an outfit's allLayers and into outfitData: 0
    /// is the torso, 3 the right leg.
    /// </summary>
    private static readonly string[] s_limbs = ["torso", "armRight", "armLeft", "legRight", "legLeft"];

    /// <summary>
    /// From the name of a tag to the first character that had it.
    /// </summary>
    private readonly Dictionary<string, string> _tagged = [];

    /// <summary>Tells what is wrong with the people and clothes of a scene, and who of them stood in an earlier one too.</summary>
    public IEnumerable<Fault> Check(Scene scene)
    {
        foreach (var character in scene.GetAll<CharacterBase>(includeInactive: true))
        {
            var who = $"\"{character.Name}\" in {scene.Name}";
            foreach (var lack in Lacks(character)) yield return new(character, $"{who} lacks {lack}");
            // TryAdd keeps the first bearer, so a third character with the tag is told against the
            // first one, not the second.
            if (character.Get<Shareable>()?.shareableTag is CharacterTag tag && !_tagged.TryAdd(tag.Name, who))
            {
                yield return new(character, $"{who} has the tag \"{tag.Name}\" of {_tagged[tag.Name]}: the game would take them for one");
            }
        }

        foreach (var garment in scene.GetAll<Outfit>(includeInactive: true))
        {
            foreach (var (group, layers) in s_limbs.Zip(garment.allLayers))
            {
                if (Mismatch(layers) is { } mismatch) yield return new(garment, $"\"{garment.Name}\" in {scene.Name}: \"{group}\" {mismatch}");
            }
        }
    }

    private static IEnumerable<string> Lacks(CharacterBase character)
    {
        var missing = s_sockets.Zip(character.socketData.GetAllSockets()).Where(static socket => socket.Second is null).ToList();
        foreach (var (socket, _) in missing) yield return $"the socket \"{socket}\"";
        // Init below is only reached by a character that has all its sockets.
        if (missing.Count > 0) yield break;

        // Nothing in the scene has come to life, so Init is called here by hand, before the parts
        // and the head are read.
        character.Init(force: true);
        foreach (var part in character.MissingParts) yield return $"the part \"{part}\"";
        if (character.Head is null) yield return "a picture with \"head\" in its name";
        for (var i = 0; i < s_limbs.Length; i++)
        {
            if (character.outfitData.GetByIndex(i) is null) yield return $"a part with \"outfit\" in its name below its {s_limbs[i]}";
        }

        // A mannequin takes no poses and has no moods.
        if (character is not CharacterController) yield break;

        foreach (var lack in LacksInData(character.characterData).Concat(LacksInFace(character.GetBelow<CharacterFace>(includeInactive: true)))) yield return lack;
    }

    private static IEnumerable<string> LacksInData(CharacterData? data)
    {
        if (data is null)
        {
            yield return "its \"characterData\"";
            yield break;
        }

        foreach (var part in CharacterBase.PositionTargets.Concat(CharacterBase.ColliderTargets))
        {
            // A row in either of the two tables is enough; only a part that is in neither is told.
            if (!data.standingPositions.ContainsKey(part) && !data.standingColliders.ContainsKey(part)) yield return $"the row \"{part}\" for standing in \"{data.Name}\"";
            if (!data.sittingPositions.ContainsKey(part) && !data.sittingColliders.ContainsKey(part)) yield return $"the row \"{part}\" for sitting in \"{data.Name}\"";
        }

        foreach (var mood in Enum.GetValues<CharacterEmotionType>())
        {
            // The mood's number is its place in the list. A list that is too short counts as a
            // missing voice and does not throw.
            if (data.emotionsAudio.ElementAtOrDefault((int)mood) is null) yield return $"a voice for {mood} in \"{data.Name}\"";
        }
    }

    /// <summary>
    /// Each emotion must stand at the place of its own number. If place 2 holds the emotion with
    /// number 3, then number 2 is told as missing.
    /// </summary>
    private static IEnumerable<string> LacksInFace(CharacterFace? face) => face is null
        ? ["a face"]
        : Enum.GetValues<CharacterEmotionType>()
            .Where(mood => face.emotions.ElementAtOrDefault((int)mood)?.type != mood)
            .Select(static mood => $"the emotion {mood} as number {(int)mood} of its face");

    /// <summary>
    /// Null means that the group is in order. The first layer's renderer is taken as the top of the
    /// group, and the pictures found from there must be the listed ones in the same order: layers
    /// a, b against pictures a, c, b are a mismatch.
    /// </summary>
    private static string? Mismatch(Outfit.SpriteLayer[] layers)
    {
        if (layers.Length == 0) return null;

        // An empty first renderer gives no pictures, which can never equal a list of at least one
        // layer, so it is told as a mismatch.
        var pictures = layers[0].renderer?.GetAllBelow<SpriteRenderer>(includeInactive: true) ?? [];
        if (!pictures.SequenceEqual(layers.Select(static layer => layer.renderer)))
        {
            return $"lists the layers {Names(layers.Select(static layer => layer.renderer))}, but its pictures are {Names(pictures)}";
        }

        return Array.Find(layers, static layer => layer.spriteZeroAdult is null) is { } bare ? $"has no \"spriteZeroAdult\" for {bare.renderer!.Name}" : null;
    }

    private static string Names(IEnumerable<SpriteRenderer?> pictures) => $"[{string.Join(", ", pictures.Select(static picture => picture?.Name ?? "nothing"))}]";
}
