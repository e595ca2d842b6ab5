using System.Collections.Concurrent;
using System.Text.Json;

namespace Platform;

/// <summary>Brings messages that nobody has asked for. Its events come on the game's thread.</summary>
public interface IPushMessages
{
    const int Available = 0;

    event Action<string>? OnToken;

    /// <summary>With the sender and the id of the message.</summary>
    event Action<string, string>? OnMessage;

    bool RegistersTokenByItself { get; set; }

    bool WasPermissionRequested { get; }

    /// <returns><see cref="Available"/>, or a number that tells what is missing.</returns>
    int CheckDependencies();

    void RequestPermission();
}

/// <summary>
/// Takes its messages from the files that are moved into the game's folder "push": <c>{"from": "…", "id": "…"}</c> or
/// <c>{"token": "…"}</c>.
/// </summary>
internal sealed class PushFolder : PendingWork, IPushMessages
{
    private const int SwitchedOff = 1;

    private static readonly TimeSpan s_betweenLooks = TimeSpan.FromSeconds(1);

    private readonly ConcurrentQueue<Letter> _letters = new();
    private readonly string _folder;
    private readonly bool _isAvailable;

    public PushFolder(string gameFolder, bool isAvailable, DiskWork disk, CancellationToken end)
    {
        _folder = Path.Combine(gameFolder, "push");
        _isAvailable = isAvailable;
        if (!isAvailable) return;

        Stage.Current.Works.Add(this);
        _ = Watch(disk, end);
    }

    public event Action<string>? OnToken;

    public event Action<string, string>? OnMessage;

    public bool RegistersTokenByItself { get; set; } = true;

    public bool WasPermissionRequested { get; private set; }

    public int CheckDependencies() => _isAvailable ? IPushMessages.Available : SwitchedOff;

    public void RequestPermission() => WasPermissionRequested = true;

    internal override bool Advance()
    {
        while (_letters.TryDequeue(out var letter))
        {
            if (letter.token is { } token) OnToken?.Invoke(token);
            else OnMessage?.Invoke(letter.from, letter.id);
        }

        return false;
    }

    private async Task Watch(DiskWork disk, CancellationToken end)
    {
        while (await disk.Add(() => !end.IsCancellationRequested && Collect()).ConfigureAwait(false)) await Task.Delay(s_betweenLooks, end).ConfigureAwait(false);
    }

    /// <returns>Whether it is worth another look.</returns>
    private bool Collect()
    {
        try
        {
            foreach (var path in Directory.Exists(_folder) ? Directory.GetFiles(_folder, "*.json").Order().ToArray() : []) Take(path);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"No more messages are taken from {_folder}. {error.Message}");
            return false;
        }
    }

    private void Take(string path)
    {
        try
        {
            var letter = Json.Read<Letter>(SafeFile.ReadText(path) ?? "");
            File.Delete(path);
            _letters.Enqueue(letter);
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            SafeFile.SetAside(path);
        }
    }

    private sealed class Letter
    {
        public string? token = null;
        public string from = "";
        public string id = "";
    }
}
