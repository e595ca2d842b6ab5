using System.Collections;
using Framework.Actions;
using Framework.Core;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>The fruit game: it throws fruit into the air until the time is up or a bomb is cut. Strokes add the points.</summary>
[NotSaved]
public partial class Zorvi1FruitSliceFruitsController : MiniGameBase
{
    private const string BestKey = "HIGHSCORE";
    private const float SecondsToGetReady = 0.75f;
    private const float SecondsAfterBomb = 1;
    private const float SecondsToCheer = 1;
    private const int FirstWarning = 10;
    private const int LastWarning = 5;

    public GameObject canvas = null!;
    public Transform scoreTransform = null!;
    public Transform highScoreTransform = null!;

    /// <summary>Its first child is the bar.</summary>
    public Transform timeTransform = null!;

    public Transform replayTransform = null!;

    /// <summary>A button with a <see cref="RoomNavigator"/> beside it.</summary>
    public Transform exitButtonTransform = null!;

    public Transform playButtonTransform = null!;
    public Transform replayScoreTransform = null!;
    public GameObject playPanel = null!;

    /// <summary>Shows how to cut, in each game until something has been cut.</summary>
    public GameObject? hint;

    public int score;

    /// <summary>In seconds; as designed, the length of a game.</summary>
    public float timeLeft = 60;

    public GameObject playOnStart = null!;
    public GameObject playAfterFirst = null!;
    public bool playing;

    /// <summary>The panel comes at once when the game is over; otherwise there is a second to see the bomb go off.</summary>
    public bool playAgain;

    public ActionAudioControl? sliceSound;
    public ActionAudioControl bombSound = null!;
    public ActionAudioControl runningOutSound = null!;
    public ActionAudioControl lastSecondsSound = null!;
    public ActionAudioControl buttonSound = null!;
    public ActionAudioControl loopSound = null!;
    public ActionAudioControl endGameSound = null!;
    public ActionAudioControl highScoreSound = null!;
    public Room? living;
    public Room? kidsRoom;

    private Button exitButton = null!;
    private Image progressBar = null!;
    private TextLabel scoreText = null!, highScoreText = null!, replayScoreText = null!;
    private int highScore;
    private float defaultTimeLeft;
    private bool started;
    private bool runningOut = true;
    private bool _isOver;

    /// <summary>The last moment for points to be added to this game.</summary>
    public event Action? Stopping;

    public override void StartGame()
    {
        if (playing) return;

        base.StartGame();
        StartMiniGame();
    }

    public void ShowHint(bool shown) => hint.OrNull()?.SetActive(shown);

    public void AddToScore(int points) => scoreText.Text = replayScoreText.Text = $"{score += points}";

    /// <summary>The time may run out in the second after a bomb: the first end counts.</summary>
    public void GameOver(bool playAgainScreen)
    {
        if (!playing || _isOver) return;

        _isOver = true;
        playAgain = playAgainScreen;
        StartRoutine(EndGame());
    }

    protected override void WhenStarted()
    {
        exitButton = exitButtonTransform.Get<Button>()!;
        exitButton.OnClicked += ExitGame;
        StartRoutine(GetReady());
    }

    protected override void WhenFrame()
    {
        if (!started) return;
        if (!playing)
        {
            timeLeft = 0;
            return;
        }

        timeLeft -= Time.Delta;
        progressBar.FillAmount = timeLeft / defaultTimeLeft;

        // Cut off towards zero, so the bar is empty for a second before the game ends.
        var seconds = (int)timeLeft;
        if (seconds < 0) GameOver(playAgainScreen: true);
        else if (seconds <= FirstWarning) Warn(seconds);
    }

    private IEnumerator GetReady()
    {
        yield return Wait.Seconds(SecondsToGetReady);

        started = true;
        loopSound.Execute();
        canvas.SetActive(true);
        defaultTimeLeft = timeLeft;
        scoreText = scoreTransform.Get<TextLabel>()!;
        highScoreText = highScoreTransform.Get<TextLabel>()!;
        replayScoreText = replayScoreTransform.Get<TextLabel>()!;
        progressBar = timeTransform.GetChild(0).Get<Image>()!;
        replayTransform.GetBelow<Button>(includeInactive: true)!.OnClicked += StartGame;
        playButtonTransform.Get<Button>()!.OnClicked += StartGame;
        GamePanel.Open(playPanel, playOnStart);
        ClearList();
        highScore = MiniGameMemory.ReadBest(BestKey);
        highScoreText.Text = $"{highScore}";
    }

    private void StartMiniGame()
    {
        StopRoutines();
        GamePanel.Close(playPanel, playOnStart, playAfterFirst);
        buttonSound.Execute();
        playing = runningOut = true;
        _isOver = false;
        timeLeft = defaultTimeLeft;
        progressBar.FillAmount = 1;
        AddToScore(-score);
        ShowHint(true);
        StartThrowing();
    }

    /// <summary>Each warning begins again whenever it has ended.</summary>
    private void Warn(int seconds)
    {
        if (runningOut && !runningOutSound.isOn)
        {
            runningOutSound.Execute();
        }
        else if (seconds <= LastWarning && !lastSecondsSound.isOn)
        {
            runningOut = false;
            runningOutSound.Revert();
            lastSecondsSound.Execute();
        }
    }

    private IEnumerator EndGame()
    {
        StopThrowing();
        if (!playAgain) yield return Wait.Seconds(SecondsAfterBomb);

        StopPlaying();
        GamePanel.Open(playPanel, playAfterFirst);
        StartRoutine(SetHighScore());
        endGameSound.Execute();
    }

    private void ExitGame()
    {
        StopRoutines();
        StopPlaying();
        StopThrowing();
        loopSound.Revert();
        GamePanel.Close(playPanel, playOnStart, playAfterFirst);
        var way = exitButton.Get<RoomNavigator>()!;
        way.AimAt(MiniGameMemory.ReadOrigin(ifUnknown: "abc"), living, kidsRoom);
        way.LoadRoom(MiniGameMemory.ExitDelay);
    }

    private void StopPlaying()
    {
        if (!playing) return;

        Stopping?.Invoke();
        ShowHint(false);
        StopGame(score, highScore);
        playing = false;
        runningOutSound.Revert();
        lastSecondsSound.Revert();
    }

    private IEnumerator SetHighScore()
    {
        if (!MiniGameMemory.Beat(BestKey, ref highScore, score)) yield break;

        highScoreText.Text = $"{highScore}";
        yield return Wait.Seconds(SecondsToCheer);
        highScoreSound.Execute();
    }
}
