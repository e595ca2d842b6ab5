using Framework.Core.Managers;

namespace Framework.Extensions;

/// <summary>What all mini-games share: telling of their start and stop, and being counted while they run.</summary>
public abstract class MiniGameBase : Behaviour
{
    public string? GameName;

    [NotSaved]
    public bool IsPlaying;

    private ManagerRunner? _managerRunner;
    private bool _isCounted;

    public delegate void OnStartDelegate(string gameName);

    public delegate void OnStopDelegate(int score, int highScore);

    public event OnStartDelegate? OnGameStart;

    public event OnStopDelegate? OnGameStop;

    private ManagerRunner? Runner => _managerRunner != null ? _managerRunner : _managerRunner = ManagerRunner.FindManagerRunner();

    /// <summary>A game that starts over while it runs is still one game.</summary>
    public virtual void StartGame()
    {
        if (IsPlaying) return;

        OnGameStart?.Invoke(GameName ?? "");
        IsPlaying = true;
        if (Runner is not { } runner) return;

        runner.RunningMiniGames++;
        _isCounted = true;
    }

    public virtual void StopGame(int score, int highScore)
    {
        OnGameStop?.Invoke(score, highScore);
        IsPlaying = false;
        if (Runner is not { } runner) return;

        if (runner.RunningMiniGames < 1)
        {
            Log.Error("Trying to stop a MiniGame but RunningMiniGames <= 0 already. Something must have gone wrong.", this);
            runner.RunningMiniGames = 0;
            return;
        }

        runner.RunningMiniGames--;
        _isCounted = false;
    }

    /// <summary>A game that vanishes while it runs no longer counts as running.</summary>
    protected override void WhenDestroyed()
    {
        if (_isCounted && _managerRunner != null) _managerRunner.RunningMiniGames = Math.Max(_managerRunner.RunningMiniGames - 1, 0);
        _isCounted = false;
    }
}
