using System.Text.Json;
using static Services.ServicesManager;

namespace Services.CrossPromo;

/// <summary>The catalogue in the cache: a file for each game.</summary>
public partial class CrossPromoManager
{
    /// <summary>Of a catalogue that has more, the rest is left out.</summary>
    public const int MostGames = 200;

    /// <summary>One step in filling the cache, which the database manager trusts only when none of them has failed.</summary>
    internal void Save()
    {
        foreach (var game in AllGames) SafeFile.Write(GetPath(game.BasicData.bundle!), CrossPromoItem.ConvertToJson(game));
    }

    /// <summary>Whether the cache still has all records that were put there. One that is lost or damaged only comes back with all others.</summary>
    internal bool HasAllRecords() => Load() is { } games && games.Count >= CacheSource.CountOf(ServicesManager.LocalDataPath);

    private static string GetPath(string bundle) => Storage.CachePath(RecordsPath, bundle + CrossPromoItem.RecordEnding);

    private static CrossPromoItem? ReadRecord(string path)
    {
        try
        {
            if (new FileInfo(path).Length <= TreeFile.LargestValue && CrossPromoItem.CreateFromJson(SafeFile.ReadText(path) ?? "") is { IsSound: true } game) return game;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or IOException or UnauthorizedAccessException)
        {
        }

        Log.Info($"{path} is no record of a game.");
        return null;
    }

    /// <summary>Null when there is nothing.</summary>
    private List<CrossPromoItem>? Load()
    {
        string[] files = [];
        try
        {
            if (!Directory.Exists(RecordsPath))
            {
                Log.Info($"{Tag}{RecordsPath} does not exists. Creating...(No data available)");
                Directory.CreateDirectory(RecordsPath);
            }

            if (CacheSource.Fits(ServicesManager.LocalDataPath)) files = Directory.GetFiles(RecordsPath, "*" + CrossPromoItem.RecordEnding);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Info(Tag + error.Message);
        }

        if (files.Length > 0) return [.. files.Order(StringComparer.Ordinal).Select(ReadRecord).OfType<CrossPromoItem>().Take(MostGames)];

        Log.Info("No data found for cross promo");
        return null;
    }
}
