using Framework.Core;

namespace Framework.Custom;

/// <summary>All that outlasts the room of a small game: its best score, and the way back.</summary>
internal static class MiniGameMemory
{
    /// <summary>The exit button has sprung back before the curtain closes.</summary>
    public const float ExitDelay = 0.1f;

    // Five digits fit the card, and nobody gets farther.
    private const int MostPoints = 99999;

    private const string RoomKey = "roomName";
    private const string Living = "living";

    private static Preferences Preferences => Stage.Current.Storage.Preferences;

    /// <summary>A number that nobody can have reached counts as none, or there would never be another best.</summary>
    public static int ReadBest(string key) => Preferences.GetInt(key) is >= 0 and <= MostPoints and var best ? best : 0;

    /// <summary>Whether the score is a new best. That is on the disk at once: a proud child does not wait for a save.</summary>
    public static bool Beat(string key, ref int best, int score)
    {
        if (score <= best) return false;

        best = score;
        Preferences.Set(key, score);
        Preferences.Flush();
        return true;
    }

    /// <summary>The room whose entry was touched last, as its <see cref="PreferencesSettings"/> has noted it.</summary>
    public static string ReadOrigin(string ifUnknown) => Preferences.GetString(RoomKey, ifUnknown);

    public static void AimAt(this RoomNavigator exit, string origin, Room? living, Room? kidsRoom) => exit.goToRoom = origin == Living ? living : kidsRoom;
}
