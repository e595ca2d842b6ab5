using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>
/// Whoever wants the program to end says so here: a signal, the window system, a newer start. The game in the window hears of it, and
/// one that is still on its way there does so as soon as it comes.
/// </summary>
internal sealed class Ending : IDisposable
{
    private readonly Lock _change = new();
    private readonly PosixSignalRegistration[] _signals;
    private readonly TaskCompletionSource _lastSave = new();
    private Stage? _stage;

    /// <summary>Asked to end from outside, or left by its terminal, the game still saves.</summary>
    public Ending() => _signals = Array.ConvertAll([PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP], signal => PosixSignalRegistration.Create(signal, Answer));

    public bool IsWanted { get; private set; }

    /// <param name="stage">Of the game that has the window; null between two games.</param>
    public void Follow(Stage? stage)
    {
        lock (_change)
        {
            _stage = stage;
            if (IsWanted) stage?.Device.Quit();
        }
    }

    public void Want()
    {
        lock (_change)
        {
            IsWanted = true;
            _stage?.Device.Quit();
        }
    }

    /// <summary>For a system that ends the program as soon as it has its answer. It has to ask on the game's own thread.</summary>
    public void SaveAtOnce()
    {
        Want();
        _stage?.Device.Pause();
    }

    /// <summary>All is saved.</summary>
    public void Dispose()
    {
        _lastSave.SetResult();
        foreach (var signal in _signals) signal.Dispose();
    }

    private void Answer(PosixSignalContext context)
    {
        context.Cancel = true;
        Want();
        // When its console is closed, Windows ends the program as soon as this returns, and after 5 seconds in any case.
        if (OperatingSystem.IsWindows() && context.Signal != PosixSignal.SIGINT) _lastSave.Task.Wait(TimeSpan.FromSeconds(4));
    }
}
