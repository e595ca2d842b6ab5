using HostedDatabaseREST;
using static HostedDatabaseREST.StorageManager;

namespace Services.CrossPromo;

/// <summary>One game of the catalogue: its two records, where its pictures lie in the cache, and its page in the store.</summary>
[Serializable]
public class CrossPromoItem
{
    internal const string FileScheme = "file://";
    internal const string RecordEnding = ".cpid";

    public CrossPromoGame BasicData = new();
    public CrossPromoGameData CrossPromoData = new();

    private bool _isDoneIcon;
    private bool _isDoneBanner;
    private bool _isDoneTopImage;

    /// <summary>It has a package id, and each of its names can be a file in the cache and a step of an address.</summary>
    public bool IsSound =>
        Storage.IsFileName(BasicData.bundle ?? "") && Storage.IsFileName(BasicData.bundle + RecordEnding)
        && Array.TrueForAll([Names.icon, Names.banner, Names.top_image], name => string.IsNullOrEmpty(name) || (Storage.IsFileName(name) && Storage.IsFileName(LocalName(name))));

    private CrossPromoGameData.TextureName Names => CrossPromoData.texture_names;

    public static string ConvertToJson(CrossPromoItem item) => Json.Write(item);

    public static CrossPromoItem CreateFromJson(string json) => Json.Read<CrossPromoItem>(json);

    /// <summary>When the file in the cache was written; null without one.</summary>
    public static DateTime? ExistsLocalSave(string localName) => new FileInfo(PathOf(localName)) is { Exists: true } file ? file.LastWriteTime : null;

    /// <summary>Empty while the picture is not in the cache.</summary>
    public static string GetLocalUrl(string localName) => ExistsLocalSave(localName) is null ? "" : FileScheme + PathOf(localName);

    public string GetIconUrl() => GetLocalUrl(LocalName(Names.icon));

    public string GetBannerUrl() => GetLocalUrl(LocalName(Names.banner));

    public string GetTopImageUrl() => GetLocalUrl(LocalName(Names.top_image));

    /// <summary>Empty without a server, for then there is no store.</summary>
    public string GetStoreUrl() =>
        Stage.Current.Outside.Settings.Server is { } server ? $"{server.AbsoluteUri.TrimEnd('/')}/click/{Uri.EscapeDataString(BasicData.bundle ?? "")}" : "";

    public void DownloadIcon() => Download(Names.icon, ContentType.Icon);

    public void DownloadBanner() => Download(Names.banner, ContentType.Banner);

    public void DownloadTopImage() => Download(Names.top_image, ContentType.TopImage);

    public void DownloadAll()
    {
        DownloadIcon();
        DownloadBanner();
        DownloadTopImage();
    }

    public void Download(string? name, ContentType type)
    {
        if (!string.IsNullOrEmpty(name)) StorageManager.Instance!.Download(this, name, type, ExistsLocalSave(LocalName(name)));
    }

    public bool GetIsDoneIcon() => _isDoneIcon;

    public void SetIsDoneIcon(bool isDone) => _isDoneIcon = isDone;

    public bool GetIsDoneBanner() => _isDoneBanner;

    public void SetIsDoneBanner(bool isDone) => _isDoneBanner = isDone;

    public bool GetIsDoneTopImage() => _isDoneTopImage;

    public void SetIsDoneTopImage(bool isDone) => _isDoneTopImage = isDone;

    internal static string PathOf(string localName) => Storage.CachePath(ServicesManager.LocalDataPath, localName);

    internal string LocalName(string? name) => FormattableString.Invariant($"{BasicData.id}_{name}");
}
