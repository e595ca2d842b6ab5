namespace HostedDatabaseREST;

/// <summary>Which games of the family have run on this device, and when. Its fields are the keys of the stored record.</summary>
[Serializable]
public class HostedDatabaseUser
{
    public string? id;
    public string? last_played;
    public string? os;
    public InstalledGames[] games = [];

    public HostedDatabaseUser()
    {
    }

    public HostedDatabaseUser(string id) => (this.id, last_played) = (id, Now);

    /// <summary>As the player would write it.</summary>
    internal static string Now => Culture.Write(Stage.Current.Calendar.Now, "G");

    /// <summary>What is missing gets its default, and entries that are none are left out.</summary>
    /// <exception cref="System.Text.Json.JsonException">The text is no JSON object.</exception>
    public static HostedDatabaseUser CreateFromJson(string json)
    {
        var user = Json.Read<HostedDatabaseUser>(json);
        user.games = [.. user.games.OfType<InstalledGames>()];
        return user;
    }

    /// <summary>Of a game that is listed already, only the date of its last start changes.</summary>
    public void AddNewGame(InstalledGames game)
    {
        if (Array.Find(games, known => known.id == game.id) is { } listed) listed.details.UpdateLastPlayed();
        else games = [.. games, game];
    }

    [Serializable]
    public class InstalledGames
    {
        public int id;
        public Details details = new("") { installation_date = "", last_played = "" };

        public class Details(string cracked)
        {
            public string media_source = "";

            /// <summary>Who installed the game.</summary>
            public string cracked = cracked;

            public string installation_date = Now;
            public string last_played = Now;

            public void UpdateLastPlayed() => last_played = Now;
        }
    }
}
