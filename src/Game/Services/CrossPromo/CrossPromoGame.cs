namespace Services.CrossPromo;

/// <summary>What the catalogue knows a game by. Its fields are the keys of the server's record.</summary>
[Serializable]
public class CrossPromoGame
{
    public string? amazon_app_id;

    /// <summary>The package id.</summary>
    public string? bundle;

    /// <summary>Its thousand tells the series.</summary>
    public int id;

    public int ios_app_id;
    public string? url_scheme;

    public static string ConvertToJson(CrossPromoGame game) => Json.Write(game);

    public static CrossPromoGame CreateFromJson(string json) => Json.Read<CrossPromoGame>(json);
}
