namespace Services.CrossPromo;

/// <summary>How and where a game is shown. Its fields are the keys of the server's record.</summary>
[Serializable]
public class CrossPromoGameData
{
    public TextureName texture_names = new();
    public int id;
    public Show show = new();

    /// <summary>The smallest comes first.</summary>
    public int priority;

    public static string ConvertToJson(CrossPromoGameData data) => Json.Write(data);

    public static CrossPromoGameData CreateFromJson(string json) => Json.Read<CrossPromoGameData>(json);

    /// <summary>Names of files in the store of pictures.</summary>
    [Serializable]
    public class TextureName
    {
        public string? icon;
        public string? banner;
        public string? top_image;
    }

    [Serializable]
    public class Show
    {
        public bool iOS;
        public bool android;
        public bool amazon;
    }
}

/// <summary>The store whose word counts.</summary>
public static class CrossPromoGeneralData
{
    [ThreadStatic]
    public static CrossPromoManager.ApplicationStore Store;

    public static bool CanShowGame(CrossPromoGameData data) => Store switch
    {
        CrossPromoManager.ApplicationStore.AppStore => data.show.iOS,
        CrossPromoManager.ApplicationStore.PlayStore => data.show.android,
        CrossPromoManager.ApplicationStore.Amazon => data.show.amazon,
        _ => false,
    };
}
