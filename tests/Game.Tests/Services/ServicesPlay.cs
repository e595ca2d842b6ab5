using System.Collections.Concurrent;
using System.Text.Json.Nodes;
using Game.Tests.Content;
using HostedDatabaseREST;
using Services;

namespace Game.Tests.ServicesOfTheGame;

/// <summary>Plays of the real game from its very first frame on, with an ear at the log.</summary>
public abstract class ServicesPlay : IDisposable
{
    private PlayedGame? _game;
    private string _name = "roomfolk";

    protected ServicesPlay() => Log.OnWritten += Logged.Enqueue;

    protected string Folder { get; } = Directory.CreateTempSubdirectory("roomfolk-services-").FullName;

    protected ConcurrentQueue<LogEntry> Logged { get; } = new();

    /// <summary>Of asking for the user's record, since the latest start.</summary>
    protected List<ServicesManager.ResponseCodes> Outcomes { get; } = [];

    private protected PlayedGame Game => _game!;

    protected string OwnFolder => Path.Combine(Folder, "data", _name, "files");

    public virtual void Dispose()
    {
        Log.OnWritten -= Logged.Enqueue;
        _game?.Dispose();
        Directory.Delete(Folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    protected static JsonNode OnlyUserIn(string file) => Assert.Single(JsonNode.Parse(File.ReadAllText(file))!["main"]!["users"]!.AsObject()).Value!;

    /// <summary>Of a server, which has a file for each.</summary>
    protected static JsonNode OnlyUserOf(string folder) => OnlyUserIn(Assert.Single(Directory.GetFiles(folder)));

    protected void Set(string settings) => File.WriteAllText(Path.Combine(Folder, Settings.FileName), settings);

    /// <summary>Ends the game that runs, and starts one up to the first frame of its title picture.</summary>
    protected void Start(string game = "roomfolk", DateTime? now = null)
    {
        Quit();
        Outcomes.Clear();
        _name = game;
        _game = new PlayedGame(Folder, room: null, game: game);
        if (now is { } time) Game.Stage.Calendar.Now = time;
        Game.Stage.RunFrame(Game.Frame);
        AuthenticationManager.Instance!.AuthenticationFinished += (code, _) => Outcomes.Add(code);
    }

    protected void Quit()
    {
        _game?.Quit();
        _game = null;
    }

    protected void Await(Func<bool> condition) => Game.Await(condition);

    protected void AwaitOutcome() => Await(() => Outcomes.Count > 0);

    protected void Tap(string thing) => Game.Play($"0 tap {thing}\n0.6 move 0 0 9");

    protected bool WasLogged(string text) => Logged.Any(entry => entry.Text.Contains(text));
}
