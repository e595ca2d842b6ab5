namespace Framework.Core.General.Street;

/// <summary>A game of the family as the street lists it. Its fields are the keys of the server's record.</summary>
public class StreetGameData
{
    public AppStoreData? app_store_data;

    /// <summary>The package id.</summary>
    public string? identifier;

    public int id;

    /// <summary>It can be had in the store.</summary>
    public bool is_published;

    public string? name;

    public static string ConvertToJson(StreetGameData sgd) => Json.Write(sgd);

    public static StreetGameData CreateFromJson(string json) => Json.Read<StreetGameData>(json);

    [Serializable]
    public class AppStoreData
    {
        public string? amazon;
        public string? android;
        public int ios_app_id;
    }
}

/// <summary>The header of the street's cache.</summary>
public class StreetCommonData(double version, long date)
{
    public double version = version;

    /// <summary>Of the server's last change, as <see cref="DateTime.ToBinary"/> packs it.</summary>
    public long date = date;

    public StreetCommonData() : this(0, 0)
    {
    }
}
