/*
 * Holds the poses of one kind of body as tables from a part's name to its place, one pair for
 * standing and one for sitting, and brings a live hierarchy into them. LoadStateTargets first
 * gathers the wanted parts under a root into a dictionary with prefixed keys; Load then takes that
 * dictionary with a state, cuts off the prefix and applies the entry of the same name. The tables
 * are stored as parallel arrays of keys and values, which the two serialization hooks fill and
 * read back, so Load itself only ever looks at the dictionaries. Arm and leg pictures change
 * separately, through LoadSprites.
 */
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// What people of one kind share: age and gender, their voices, and where the parts of their bodies are when they stand
/// and when they sit. For an arm, "standing" is an empty hand and "sitting" a full one.
/// </summary>
public class CharacterData : DataAsset, IStoreHooks
{
    /// <summary>
    /// Both prefixes must have the same length, because Load cuts PositionPrefix.Length characters
    /// off a key whichever of the two it carries.
    /// </summary>
    private const string PositionPrefix = "P ";
    private const string ColliderPrefix = "C ";
    private const int BabyCategory = 6;

    public CharacterGender gender;
    public CharacterAge age;
    public float bodyScale = 1;
    public float headScale = 1;
    public float nonUniformBodyY;

    public Dictionary<string, ValuePosition> standingPositions = [];
    public Dictionary<string, ValueCollider> standingColliders = [];
    public Dictionary<string, ValuePosition> sittingPositions = [];
    public Dictionary<string, ValueCollider> sittingColliders = [];

    /// <summary>In the order of <see cref="CharacterEmotionType"/>.</summary>
    public AudioClip?[] emotionsAudio = new AudioClip?[6];

    /// <summary>Arm and leg.</summary>
    public StateSprites standingSprites = new();

    public StateSprites sittingSprites = new();

    /// <summary>On a standing leg and on a sitting one.</summary>
    public StateSprites underwearSprites = new();

    // The four tables as they are stored.
    public string?[]? standingPositionsKeys;
    /// <summary>
    /// A key and its value share an index. OnBeforeSerialize overwrites these arrays from the
    /// dictionaries, so a change made only here is lost at the next store.
    /// </summary>
    public ValuePosition?[]? standingPositionsValues;
    public string?[]? sittingPositionsKeys;
    public ValuePosition?[]? sittingPositionsValues;
    public string?[]? standingCollidersKeys;
    public ValueCollider?[]? standingCollidersValues;
    public string?[]? sittingCollidersKeys;
    public ValueCollider?[]? sittingCollidersValues;

    /// <summary>Finds the parts of a body by name, and strikes those it finds off the two lists.</summary>
    public static Dictionary<string, Transform> LoadStateTargets(
        Transform root, List<string> positions, List<string> colliders, Socket?[]? excludeIfChildOfSockets)
    {
        var targets = new Dictionary<string, Transform>();
        // A childless root returns before the reports below, so both lists stay untouched and
        // nothing is logged.
        if (root.ChildCount == 0) return targets;

        foreach (var part in root.GetAllBelow<Transform>(includeInactive: true))
        {
            // A name on both lists counts as a position first. Once struck off there, a second
            // part of that name falls to the colliders: two parts called Head give "P Head" and
            // then "C Head". A name on neither list also gets the collider prefix, but the next
            // test drops it.
            var (prefix, wanted) = positions.Contains(part.Name) ? (PositionPrefix, positions) : (ColliderPrefix, colliders);
            if (!wanted.Contains(part.Name) || LoadStateTarget_ExcludeSocketChild(part, excludeIfChildOfSockets)) continue;

            targets[prefix + part.Name] = part;
            // A name listed once is thus taken by the first part that bears it, and later ones are
            // passed over. The caller's own lists shrink, so hand in copies if they are needed
            // again; what remains is reported below as missing.
            wanted.Remove(part.Name);
        }

        TellMissing(positions, "Position", root);
        TellMissing(colliders, "Collider", root);
        return targets;
    }

    /// <summary>The head of a doll in somebody's hand is not that person's head.</summary>
    public static bool LoadStateTarget_ExcludeSocketChild(Transform? t, Socket?[]? excludeIfChildOfSockets) =>
        t == null || (t.Parent?.GetAbove<Socket>(includeInactive: true) is { } socket && excludeIfChildOfSockets?.Contains(socket) == true);

    /// <summary>Brings the parts into a pose. Sleepers have none.</summary>
    public void Load(Dictionary<string, Transform> targets, CharacterState state, string[]? blacklist = null, string[]? whitelist = null)
    {
        if (state is not (CharacterState.Standing or CharacterState.Sitting)) return;

        var (positions, colliders) = state == CharacterState.Standing ? (standingPositions, standingColliders) : (sittingPositions, sittingColliders);
        foreach (var (key, part) in targets)
        {
            var name = key[PositionPrefix.Length..];
            if (part == null || !CheckLoadValidity(name, blacklist, whitelist)) continue;

            // The prefix plays no role in this choice. The position table is asked first, so a
            // name that stands in both tables gets only its place, without turn or collider area.
            if (positions.TryGetValue(name, out var position)) position.Apply(part);
            else if (colliders.TryGetValue(name, out var collider)) collider.Apply(part);
            else Log.Info($"{state} key not found: {name}");
        }
    }

    public void LoadWithBlacklist(Dictionary<string, Transform> targets, CharacterState state, string[] blacklist) => Load(targets, state, blacklist);

    public void LoadWithWhitelist(Dictionary<string, Transform> targets, CharacterState state, string[] whitelist) => Load(targets, state, null, whitelist);

    /// <summary>
    /// A null list sets no limit, since a null result is neither false nor true. An empty
    /// whitelist, however, lets nothing through, while an empty blacklist blocks nothing. A name on
    /// both lists is refused.
    /// </summary>
    public bool CheckLoadValidity(string str, string[]? black, string[]? white) => white?.Contains(str) != false && black?.Contains(str) != true;

    public void LoadSprites(SpriteRenderer? armRenderer, SpriteRenderer? legRenderer, CharacterState state)
    {
        // In other states both renderers keep the pictures they have.
        if (state == CharacterState.Standing) standingSprites.Apply(armRenderer, legRenderer);
        else if (state == CharacterState.Sitting) sittingSprites.Apply(armRenderer, legRenderer);
    }

    /// <summary>Where the drawer lists such people: men, women, then teenagers and children likewise, and all babies last.</summary>
    public int GetMenuCategory()
    {
        // Each age takes two neighbouring numbers, one for each gender: an age of value 1 with a
        // gender of value 1 gives 1 * 2 + 1 = 3. Ages above Child skip the sum, so babies of both
        // genders share one category. Changing the values of either enum moves the categories.
        if (gender is CharacterGender.Male or CharacterGender.Female) return age > CharacterAge.Child ? BabyCategory : (int)age * 2 + (int)gender;

        Log.Warning($"{GetType()} can not set category for character!", this);
        return -1;
    }

    public void OnBeforeSerialize()
    {
        (standingPositionsKeys, standingPositionsValues) = Store(standingPositions);
        (sittingPositionsKeys, sittingPositionsValues) = Store(sittingPositions);
        (standingCollidersKeys, standingCollidersValues) = Store(standingColliders);
        (sittingCollidersKeys, sittingCollidersValues) = Store(sittingColliders);
    }

    /// <summary>
    /// The dictionaries are replaced, not refilled, so a reference taken earlier keeps pointing at
    /// the old table. Missing arrays give empty tables, never null.
    /// </summary>
    public void OnAfterDeserialize()
    {
        standingPositions = Restore(standingPositionsKeys, standingPositionsValues);
        sittingPositions = Restore(sittingPositionsKeys, sittingPositionsValues);
        standingColliders = Restore(standingCollidersKeys, standingCollidersValues);
        sittingColliders = Restore(sittingCollidersKeys, sittingCollidersValues);
    }

    private static void TellMissing(List<string> names, string kind, Transform root)
    {
        if (names.Count > 0) Log.Info($"{names.Count} unused CharacterData {kind} Targets found on {root.Name}\n{string.Join(',', names)}");
    }

    private static (string?[] Keys, T?[] Values) Store<T>(Dictionary<string, T> table) where T : class
    {
        // The count moves on only when an entry is written, so skipped empty keys leave null pairs
        // at the end: three entries, one of them with an empty key, give arrays of length 3 whose
        // last slot is null. Restore passes over such slots.
        var (keys, values, count) = (new string?[table.Count], new T?[table.Count], 0);
        foreach (var (key, value) in table)
        {
            if (key.Length == 0) continue;

            keys[count] = key;
            values[count++] = value;
        }

        return (keys, values);
    }

    private static Dictionary<string, T> Restore<T>(string?[]? keys, T?[]? values) where T : class
    {
        var table = new Dictionary<string, T>();
        // Zip stops at the shorter array, so a key without a value at its index is dropped.
        foreach (var (key, value) in (keys ?? []).Zip(values ?? []))
        {
            // Assigning through the indexer lets the later of two equal keys win, where Add would
            // throw.
            if (!string.IsNullOrEmpty(key) && value is not null) table[key] = value;
        }

        return table;
    }

    /// <summary>The place of a part within its parent.</summary>
    [Serializable]
    public class ValuePosition
    {
        public Vector2 position;

        public ValuePosition()
        {
        }

        /// <summary>
        /// The cast keeps x and y only, so the depth of the part is not recorded.
        /// </summary>
        public ValuePosition(Transform posed) => position = ((Vector2)posed.LocalPosition).Simplify();

        public void Apply(Transform part) => part.LocalPosition = position;
    }

    /// <summary>The place and turn of a part, and the area by which it is touched.</summary>
    [Serializable]
    public class ValueCollider
    {
        public Vector2 position;
        public float rotation;
        public Vector2 center;

        /// <summary>Of a box; a circle's radius is x.</summary>
        public Vector2 size;

        public ValueCollider()
        {
        }

        public ValueCollider(Transform posed)
        {
            position = ((Vector2)posed.LocalPosition).Simplify();
            rotation = posed.GetLocalRotation().Simplify();
            // A box is preferred to a circle, and a part with neither keeps zero for both fields.
            // A simplified radius of 0.5 is stored as the size (0.5, 0).
            if (posed.Get<BoxCollider2D>() is { } box) (center, size) = (box.Offset.Simplify(), box.Size.Simplify());
            else if (posed.Get<CircleCollider2D>() is { } circle) (center, size) = (circle.Offset.Simplify(), new Vector2(circle.Radius.Simplify(), 0));
        }

        public void Apply(Transform part)
        {
            part.LocalPosition = position;
            part.LocalRotation = Quaternion.AboutZ(rotation);
            // The kind of collider is not stored but looked up on the part, so it must match the
            // one the values were taken from: a circle's (0.5, 0) put on a box would give it no
            // height.
            if (part.Get<BoxCollider2D>() is { } box) (box.Offset, box.Size) = (center, size);
            else if (part.Get<CircleCollider2D>() is { } circle) (circle.Offset, circle.Radius) = (center, size.x);
        }
    }

    [Serializable]
    public class StateSprites
    {
        public Sprite? state1;
        public Sprite? state2;

        public StateSprites()
        {
        }

        public StateSprites(Sprite? _arm, Sprite? _leg) => (state1, state2) = (_arm, _leg);

        public void Apply(SpriteRenderer? armRenderer, SpriteRenderer? legRenderer)
        {
            armRenderer.Show(state1);
            legRenderer.Show(state2);
        }
    }
}
