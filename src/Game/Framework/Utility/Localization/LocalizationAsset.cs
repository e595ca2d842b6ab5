namespace LanguageLocalization.Core;

/// <summary>One text file in the list of languages.</summary>
[Serializable]
public class LocalizationAsset
{
    [Saved] private TextAsset? _textAsset;
    [Saved] private LocalizationAssetFormat _format;

    public LocalizationAsset()
    {
    }

    public LocalizationAsset(TextAsset textAsset, LocalizationAssetFormat format = LocalizationAssetFormat.JSON) =>
        (_textAsset, _format) = (textAsset, format);

    public TextAsset? TextAsset => _textAsset.OrNull();

    /// <summary>Kept as it was set; every file is read as JSON.</summary>
    public LocalizationAssetFormat Format => _format;
}

public enum LocalizationAssetFormat
{
    JSON = 0,
    CSV = 1,
}
