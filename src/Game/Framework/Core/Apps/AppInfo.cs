namespace Framework.Core.App;

/// <summary>The games of the family.</summary>
public class AppInfo : DataAsset
{
    public List<AppInfoData> appInfo = [];
}

[Serializable]
public class AppInfoData
{
    public string? nameLocalizationKey;

    /// <summary>The id by which games know each other: the name of the game's folder.</summary>
    public string? androidBundleId;

    public string? iOSBundleId;
}
