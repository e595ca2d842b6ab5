/*
 * Turns fixed names into SocketTag objects, so that code can ask for a kind of socket without
 * holding a reference to it. Each property passes its own name to GetSocketTag, which gets the
 * table from the stage's resources on first use, keeps it in a static field and searches its
 * entries in order. Nothing is kept per tag, so a read costs a search and sees the list as it is
 * at that moment. Null means that the table, the entry or its value is missing, and callers have
 * to allow for it.
 */
using Framework.Core.Sockets;

/// <summary>The table of the socket tags that code asks for by name.</summary>
public sealed class SocketTagValues : DataAsset
{
    /// <summary>
    /// Shared by all lookups. While it is null, each lookup tries to load the table again and logs
    /// again if that fails.
    /// </summary>
    private static SocketTagValues? instance;

    /// <summary>
    /// When two entries have the same key, the later one is out of reach of the lookup. The search
    /// reads Key from each entry it passes, so the list must hold no null entry.
    /// </summary>
    public List<SocketTagModule> tags = [];

    /// <summary>
    /// The property name is itself the key, through nameof. After a rename the code still compiles,
    /// but the lookup misses until the table's entry has the new key as well.
    /// </summary>
    public static SocketTag? AREA_CHARACTER_STANDING => GetSocketTag(nameof(AREA_CHARACTER_STANDING));

    public static SocketTag? AREA_CHARACTER_SITTING => GetSocketTag(nameof(AREA_CHARACTER_SITTING));

    public static SocketTag? AREA_CHARACTER_SLEEPING => GetSocketTag(nameof(AREA_CHARACTER_SLEEPING));

    public static SocketTag? AREA_CHARACTER_SITTING_BABY => GetSocketTag(nameof(AREA_CHARACTER_SITTING_BABY));

    public static SocketTag? AREA_CHARACTER_SLEEPING_BABY => GetSocketTag(nameof(AREA_CHARACTER_SLEEPING_BABY));

    public static SocketTag? AREA_PET_SITTING => GetSocketTag(nameof(AREA_PET_SITTING));

    public static SocketTag? AREA_PET_SLEEPING => GetSocketTag(nameof(AREA_PET_SLEEPING));

    public static SocketTag? CHARACTER_BODY => GetSocketTag(nameof(CHARACTER_BODY));

    public static SocketTag? CHARACTER_FACE => GetSocketTag(nameof(CHARACTER_FACE));

    public static SocketTag? CHARACTER_NECK => GetSocketTag(nameof(CHARACTER_NECK));

    public static SocketTag? CHARACTER_OUTFIT => GetSocketTag(nameof(CHARACTER_OUTFIT));

    public static SocketTag? CHARACTER_ACCESSORY => GetSocketTag(nameof(CHARACTER_ACCESSORY));

    public static SocketTag? CHARACTER_HAT => GetSocketTag(nameof(CHARACTER_HAT));

    public static SocketTag? CHARACTER_MOUTH => GetSocketTag(nameof(CHARACTER_MOUTH));

    public static SocketTag? CHARACTER_TORSO => GetSocketTag(nameof(CHARACTER_TORSO));

    public static SocketTag? CHARACTER_WIG => GetSocketTag(nameof(CHARACTER_WIG));

    public static SocketTag? CHARACTER_GLOVE_LEFT => GetSocketTag(nameof(CHARACTER_GLOVE_LEFT));

    public static SocketTag? CHARACTER_GLOVE_RIGHT => GetSocketTag(nameof(CHARACTER_GLOVE_RIGHT));

    /// <summary>
    /// Socket.IsHandOf gives this tag and the right one to HasTag, which compares tags by Name, not
    /// by reference.
    /// </summary>
    public static SocketTag? CHARACTER_HAND_LEFT => GetSocketTag(nameof(CHARACTER_HAND_LEFT));

    public static SocketTag? CHARACTER_HAND_RIGHT => GetSocketTag(nameof(CHARACTER_HAND_RIGHT));

    public static SocketTag? CHARACTER_SHOE_LEFT => GetSocketTag(nameof(CHARACTER_SHOE_LEFT));

    public static SocketTag? CHARACTER_SHOE_RIGHT => GetSocketTag(nameof(CHARACTER_SHOE_RIGHT));

    public static SocketTag? CHARACTER_HAND_HEAVY => GetSocketTag(nameof(CHARACTER_HAND_HEAVY));

    public static SocketTag? CONSUME_FOOD => GetSocketTag(nameof(CONSUME_FOOD));

    public static SocketTag? CONSUME_LIQUID => GetSocketTag(nameof(CONSUME_LIQUID));

    public static SocketTag? CONTAINER_BAG => GetSocketTag(nameof(CONTAINER_BAG));

    public static SocketTag? CONTAINER_BOTTLE => GetSocketTag(nameof(CONTAINER_BOTTLE));

    public static SocketTag? CONTAINER_GLASS => GetSocketTag(nameof(CONTAINER_GLASS));

    public static SocketTag? KITCHEN_HANGS => GetSocketTag(nameof(KITCHEN_HANGS));

    public static SocketTag? KITCHEN_PLATE => GetSocketTag(nameof(KITCHEN_PLATE));

    public static SocketTag? KITCHEN_OVEN => GetSocketTag(nameof(KITCHEN_OVEN));

    public static SocketTag? KITCHEN_STOVE => GetSocketTag(nameof(KITCHEN_STOVE));

    public static SocketTag? SHELF => GetSocketTag(nameof(SHELF));

    public static SocketTag? FIRE => GetSocketTag(nameof(FIRE));

    public static SocketTag? PAPER_BOARD => GetSocketTag(nameof(PAPER_BOARD));

    public static SocketTag? MISC_MAKEUP_COLOR => GetSocketTag(nameof(MISC_MAKEUP_COLOR));

    public static SocketTag? MISC_AQUARIUM => GetSocketTag(nameof(MISC_AQUARIUM));

    public static SocketTag? MISC_NEWSPAPER => GetSocketTag(nameof(MISC_NEWSPAPER));

    public static SocketTag? MISC_UMBRELLA => GetSocketTag(nameof(MISC_UMBRELLA));

    public static SocketTag? MISC_MAGNET => GetSocketTag(nameof(MISC_MAGNET));

    public static SocketTag? MISC_SEED => GetSocketTag(nameof(MISC_SEED));

    public static SocketTag? HAIR_DRYER => GetSocketTag(nameof(HAIR_DRYER));

    public static SocketTag? PEN_HOLDER => GetSocketTag(nameof(PEN_HOLDER));

    public static SocketTag? BEDROOM_PILLOW => GetSocketTag(nameof(BEDROOM_PILLOW));

    public static SocketTag? SANITARY_TOILET => GetSocketTag(nameof(SANITARY_TOILET));

    public static SocketTag? SANITARY_TOILETBRUSH => GetSocketTag(nameof(SANITARY_TOILETBRUSH));

    /// <summary>
    /// The key is this exact spelling, so the table needs TOILERPAPER here and TOILETPAPER for the
    /// right side.
    /// </summary>
    public static SocketTag? SANITARY_TOILERPAPER_LEFT => GetSocketTag(nameof(SANITARY_TOILERPAPER_LEFT));

    public static SocketTag? SANITARY_TOILETPAPER_RIGHT => GetSocketTag(nameof(SANITARY_TOILETPAPER_RIGHT));

    public static SocketTag? SANITARY_TOWEL => GetSocketTag(nameof(SANITARY_TOWEL));

    public static SocketTag? SANITARY_TRASHCAN => GetSocketTag(nameof(SANITARY_TRASHCAN));

    /// <summary>The first entry with that key, in exactly that spelling.</summary>
    public static SocketTag? GetSocketTag(string key)
    {
        // The asset is asked for under the name of this class, so renaming the class changes which
        // asset is looked for.
        if (instance == null) instance = Stage.Current.Resources.Get<SocketTagValues>(nameof(SocketTagValues));
        if (instance == null)
        {
            Log.Error("SocketTagValues not found! Call a Framework developer NOW!");
            return null;
        }

        // Asked in each frame in which somebody is held over a seat, so without a delegate.
        foreach (var entry in instance.tags)
        {
            // With the keys FIRE and SHELF, asking for SHELF passes the first and returns the
            // second's Value, while Shelf matches neither and gives null. A matching entry without
            // a Value ends the search with null too.
            if (entry.Key == key) return entry.Value;
        }

        // An unknown key is not logged, unlike a missing table.
        return null;
    }

    [Serializable]
    public class SocketTagModule
    {
        public string? Key;
        public SocketTag? Value;
    }
}
