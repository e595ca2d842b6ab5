using System.Text.Json;
using System.Text.Json.Serialization;

namespace Platform;

/// <summary>What a grown-up has written into <c>settings.json</c>. It holds for all games, and no game changes it.</summary>
public sealed class Settings
{
    public const string FileName = "settings.json";

    /// <summary>The variable of the environment that may hold the token. It counts more than the file.</summary>
    public const string TokenVariable = "ROOMFOLK_TOKEN";

    /// <summary>Without one nothing leaves this computer.</summary>
    public Uri? Server { get; init; }

    /// <summary>Shown to the server with each request, and to nobody else.</summary>
    public string? Token { get; init; }

    public NetworkSetting Network { get; init; }

    public PermissionSetting Permission { get; init; }

    /// <summary>Who has put the game on this computer.</summary>
    public string? Installer { get; init; }

    /// <summary>Whether push messages can be received.</summary>
    public bool Push { get; init; } = true;

    /// <summary>Games that are to count as missing from this computer.</summary>
    public string[]? NotInstalled { get; init; }

    /// <summary>Touch scripts really go over to sister games, make way for newer starts and open links.</summary>
    public bool ScriptsOpen { get; init; }

    /// <summary>A line of a request can carry no other signs. Blanks around it do not count.</summary>
    public static bool CanBeToken(string text) => text.Trim().All(static sign => sign is >= ' ' and <= '~');

    /// <summary>A missing file says nothing, and neither does one with a mistake.</summary>
    public static Settings Read(string path)
    {
        string mistake;
        try
        {
            if (SafeFile.ReadText(path) is not { } text) return new Settings();

            var settings = Parse(text);
            if (settings.Server is not { } server || ServerConnection.IsSafe(server)) return settings;

            mistake = "the server's address must begin with https (on this computer http will do), and hold no password and no question";
        }
        catch (JsonException error)
        {
            // Its own message may quote the token.
            mistake = $"line {error.LineNumber + 1} makes no sense";
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            mistake = error.Message;
        }

        Log.Warning($"{path} is passed over: {mistake}");
        return new Settings();
    }

    private static Settings Parse(string text) => JsonSerializer.Deserialize<Settings>(text, new JsonSerializerOptions(JsonSerializerDefaults.Web)
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        Converters = { new JsonStringEnumConverter(allowIntegerValues: false) },
    }) ?? new Settings();
}

public enum NetworkSetting
{
    /// <summary>There is a network while the server answers.</summary>
    Auto,
    On,
    Off,
}

public enum PermissionSetting
{
    Granted,

    /// <summary>A dialog asks the player.</summary>
    Ask,

    Denied,

    /// <summary>Denied, and not to be asked for again.</summary>
    Blocked,
}
