using System.Globalization;

namespace Services;

/// <summary>The cache of the catalogue: its version, and how it is cleaned.</summary>
public partial class ServicesManager
{
    /// <summary>Where the records of the catalogue's games lie.</summary>
    public static string RecordsPath => LocalDataPath + HashedName("Data");

    private static string VersionPath => LocalDataPath + "last_update.json";

    /// <summary>0 when there is none, or none that can be read.</summary>
    public double GetCrossPromoVersionValue()
    {
        try
        {
            if (SafeFile.ReadText(VersionPath) is not { } text) return 0;

            Log.Info($"{Tag}Cross Promo version is {text}");
            return double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var version) && double.IsFinite(version) ? version : 0;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return 0;
        }
    }

    public void SaveCrossPromoVersionValue(double version)
    {
        Log.Info($"{Tag}Saving cross promo version to disk...");
        SafeFile.Write(VersionPath, version.ToString("G15", CultureInfo.InvariantCulture));
    }

    /// <summary>Pictures and records go; the version stays.</summary>
    public void DeleteSaveCrossPromoData()
    {
        if (!Directory.Exists(LocalDataPath))
        {
            Log.Info($"{Tag}No local cross promo data to delete");
            return;
        }

        Log.Info($"{Tag}Deleting cross promo data...");
        foreach (var file in Directory.GetFiles(LocalDataPath).Where(static file => !file.EndsWith(".json", StringComparison.Ordinal))) File.Delete(file);
        if (Directory.Exists(RecordsPath)) Directory.Delete(RecordsPath, recursive: true);
        Log.Info($"{Tag}Deleting cross promo data done.");
    }
}
