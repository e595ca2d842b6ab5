/*
 * Keeps the looks of things in memory and mirrors them to the preferences as text. savedSkins is
 * loaded from JSON at the start, and SaveSkin replaces one thing's entry and writes the whole set
 * back. News and rooms are lists of names with commas between, and the mere presence of the news
 * key makes hasNewSkin true. Around a reset, BeforeReset sets aside news and rooms from the
 * preferences, and AfterReset writes looks, news and rooms back from memory.
 */
using System.Text.Json;

namespace Framework.Core.Managers;

/// <summary>What is kept in the preferences: the looks of each thing, those that are news, and the rooms that have any.</summary>
public partial class SkinsManager
{
    public const string KEY_SKINTRUCK_DELIVERED = "skintruckdelivered";
    public const string KEY_SKINTRUCK_COLLECTED = "skintruckcollected";

    protected const string KEY_SKIN_NOTIFICATION = "skinnotification";
    protected const string KEY_SKIN_RECEIVED = "skinreceived";
    protected const string KEY_SKIN_MENUBUTTON = "skinmenubutton";
    protected const string KEY_SKIN_ROOMS = "skinrooms";

    private const char Separator = ',';

    /// <summary>For each name of a thing, places in the list of all looks.</summary>
    private readonly OrderedDictionary<string, int[]> savedSkins = [];

    /// <summary>Received since the icons were last shown or hidden.</summary>
    private List<string> _lastReceivedSkinTags = [];

    private string _lastReceivedRoomNames = "";

    public bool hasNewSkin => Preferences.Has(KEY_SKIN_NOTIFICATION);

    private static Preferences Preferences => Stage.Current.Storage.Preferences;

    public int[] LoadSkin(string skinName) => savedSkins.GetValueOrDefault(skinName, []);

    public void SaveSkin(string? skinName, SkinTag[]? skinTags)
    {
        if (string.IsNullOrEmpty(skinName) || skinTags is null) return;

        // Stores places, not names: looks at places 4 and 7 become [4, 7], so moving an entry of
        // the list would change what players own. A look that is not in the list is stored as -1.
        savedSkins[skinName] = Array.ConvertAll(skinTags, GetSkinIndex);
        SaveSkinInternal();
    }

    public void AddLastReceivedSkin(SkinTag skinTag) => _lastReceivedSkinTags.Add(skinTag.Name);

    /// <summary>The room has the skins button from now on. Without one, the rooms from before a reset have it again.</summary>
    public void SaveLastReceivedRoom(string? room)
    {
        if (room is null) Preferences.Set(KEY_SKIN_ROOMS, _lastReceivedRoomNames);
        else Append(KEY_SKIN_ROOMS, room);
    }

    /// <summary>
    /// Adding Attic to Hall gives Hall,Attic, and to an empty preference just Attic. Duplicates are
    /// kept. A name must hold no comma, or ReadNames would split it in two.
    /// </summary>
    internal static void Append(string key, string? name) =>
        Preferences.Set(key, Preferences.GetString(key) is { Length: > 0 } names ? names + Separator + name : name ?? "");

    private static string[] ReadNames(string key) => Preferences.GetString(key).Split(Separator, StringSplitOptions.RemoveEmptyEntries);

    private static SkinSaveData[] ReadReceived()
    {
        if (Preferences.GetString(KEY_SKIN_RECEIVED) is not { Length: > 0 } text) return [];

        try
        {
            return [.. Json.Read<SkinSaveDataSet>(text).data.Where(static entry => entry is not null)];
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            ForgetUnreadable(KEY_SKIN_RECEIVED);
            return [];
        }
    }

    private static bool ReadShowsIcons()
    {
        // A missing preference reads as false without a warning. Text that is no boolean also
        // gives false, as TryParse sets it so, but is deleted.
        if (!bool.TryParse(Preferences.GetString(KEY_SKIN_MENUBUTTON, "false"), out var showsIcons)) ForgetUnreadable(KEY_SKIN_MENUBUTTON);
        return showsIcons;
    }

    private static void ForgetUnreadable(string key)
    {
        Log.Warning($"The preference \"{key}\" cannot be read, and counts as missing.");
        Preferences.Delete(key);
    }

    private void LoadSavedSkins()
    {
        savedSkins.Clear();
        // Entries with the same key are merged without duplicates: [1, 2] and [2, 5] give [1, 2,
        // 5].
        foreach (var entry in ReadReceived()) savedSkins[entry.key] = [.. LoadSkin(entry.key).Union(entry.indexes)];
    }

    private void SaveSkinInternal()
    {
        Preferences.Set(KEY_SKIN_RECEIVED, Json.Write(new SkinSaveDataSet([.. savedSkins.Select(static thing => new SkinSaveData(thing.Key, thing.Value))])));
        Preferences.Flush();
    }

    private void LoadRecentSkins() => _lastReceivedSkinTags.AddRange(ReadNames(KEY_SKIN_NOTIFICATION));

    private void SaveLastReceivedSkins()
    {
        // An empty list has to delete the key rather than store an empty text, because hasNewSkin
        // asks only whether the key exists.
        if (_lastReceivedSkinTags.Count > 0) Preferences.Set(KEY_SKIN_NOTIFICATION, string.Join(Separator, _lastReceivedSkinTags));
        else Preferences.Delete(KEY_SKIN_NOTIFICATION);
    }

    /// <summary>Only the preferences forget; this run goes on with what it knows.</summary>
    private void ResetSkins()
    {
        string[] keys = [KEY_SKIN_NOTIFICATION, KEY_SKIN_RECEIVED, KEY_SKIN_MENUBUTTON, KEY_SKIN_ROOMS, KEY_SKINTRUCK_DELIVERED, KEY_SKINTRUCK_COLLECTED];
        foreach (var key in keys) Preferences.Delete(key);
    }

    private void BeforeReset()
    {
        // The list in memory is replaced only if the preferences still hold news; otherwise it
        // stays, and AfterReset writes it.
        if (ReadNames(KEY_SKIN_NOTIFICATION) is { Length: > 0 } news) _lastReceivedSkinTags = [.. news];
        _lastReceivedRoomNames = Preferences.GetString(KEY_SKIN_ROOMS);
    }

    /// <summary>The reset has wiped the preferences, but nobody loses a look by it.</summary>
    private void AfterReset()
    {
        SaveLastReceivedSkins();
        // Null asks for the room names that BeforeReset set aside.
        SaveLastReceivedRoom(null);
        SaveSkinInternal();
    }

    [NotSaved]
    public class SkinSaveData(string key, int[] indexes)
    {
        public string key = key;
        public int[] indexes = indexes;

        public SkinSaveData() : this("", [])
        {
        }
    }

    [NotSaved]
    public class SkinSaveDataSet(SkinSaveData[] data)
    {
        public int version = 1;
        public SkinSaveData[] data = data;

        public SkinSaveDataSet() : this([])
        {
        }
    }
}
