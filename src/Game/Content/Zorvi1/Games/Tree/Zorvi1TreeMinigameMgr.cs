/*
 * Runs a round of the climbing game from the play button to the end panel. A tap goes through
 * Jump, which picks a curve, stores the side and calls ShiftTiles, and that moves windows,
 * branches and both walls on by a row. The platform manager then reads leftSide to judge the
 * landing and calls back IncreaseScore or EndGame. Meanwhile Timer drains timeLeft and ends the
 * game when it is used up. The flag playing guards both ends: StartGame does nothing while it is
 * set, EndGame nothing once it is cleared.
 */
using System.Collections;
using Framework.Actions;
using Framework.Core;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>The climbing game: each tap is a jump to the left or the right branch of the next row, and wins a little time.</summary>
[NotSaved]
public class Zorvi1TreeMinigameMgr : MiniGameBase
{
    private const string BestKey = "treeMingameHighScore";
    private const float Tick = 0.1f;
    /// <summary>
    /// The cap on timeLeft and the divisor for the bar: 200 ticks of 0.1 seconds are 20 seconds, so
    /// the default start of 100 shows it about half full.
    /// </summary>
    private const float TicksOfFullBar = 200;
    private const float SecondsOfSpeed = 0.2f;
    private const float SecondsToCheer = 0.8f;

    /// <summary>Executed from right to left, reverted from left to right.</summary>
    public ActionTransformCurves sideJumpCurve = null!;

    public ActionTransformCurves rightJumpCurve = null!;
    public ActionTransformCurves leftJumpCurve = null!;
    public ActionSpriteAnimator jumpAnim = null!;
    public Zorvi1TreeMinigameTileMgr tileMgr = null!;
    public Zorvi1TreeMinigamePlatformMgr platformMgr = null!;
    public Zorvi1TreeMinigameWallMgr wallMgr1 = null!;
    public Zorvi1TreeMinigameWallMgr wallMgr2 = null!;
    public GameObject character = null!;

    /// <summary>Where the climber begins, on the right side, within his parent.</summary>
    public Vector3 startPosition = new(-1.869995f, 1.24f, 0);

    public GameObject rightClick = null!;
    public GameObject leftClick = null!;

    /// <summary>Stars that rush past at each jump.</summary>
    public ParticleSystem startsParticle = null!;

    public float speedySpeed = 10;
    public TextLabel scoreText = null!;
    public Image timerImage = null!;
    public Button playButton = null!;

    /// <summary>With a <see cref="RoomNavigator"/> beside it.</summary>
    public Button exitButton = null!;

    public GameObject panelPlay = null!;
    public GameObject firstTimePlay = null!;
    public GameObject playAgain = null!;
    public TextLabel endScore = null!;
    public TextLabel endHighScore = null!;
    public AudioClip? shiftTileSound;
    public AudioController? shiftTileAC;
    public AudioClip? backgroundMusic;
    public AudioController? backgroundMusicAC;
    public ActionAudioControl endGameSound = null!;
    public ActionAudioControl highScoreSound = null!;
    public Room? living;
    public Room? kidsRoom;

    /// <summary>In tenths of a second, as are the next two.</summary>
    public float timeAtStart = 100;

    /// <summary>
    /// Timer takes 10 ticks a second, so at 5 a jump it needs two jumps a second to hold the time
    /// level.
    /// </summary>
    public float timePerJump = 5;
    public float timeLeft = TicksOfFullBar;
    public int score;
    public bool playing;
    /// <summary>
    /// Must be right before the rows shift, as the platform manager picks the half he lands on by
    /// it.
    /// </summary>
    public bool leftSide;

    private float defaultSpeed;
    private int highScore;
    /// <summary>
    /// Set by ExitGame before it calls EndGame, so that no end panel opens and no new round begins
    /// while the room changes.
    /// </summary>
    private bool exit;
    private Routine? _cheer;

    public override void StartGame()
    {
        if (playing || exit) return;

        base.StartGame();
        // A cheer of the last round may still be waiting to play its sound, which would then fall
        // into the new one.
        _cheer?.Stop();
        GamePanel.Close(panelPlay, firstTimePlay, playAgain);
        playing = true;
        backgroundMusicAC.PlayUnlessPlaying();
        highScore = MiniGameMemory.ReadBest(BestKey);
        ResetGame();
        // This also stops the routines of the last round, such as a fall that has yet to freeze
        // the climber; ResetGame has frozen him already.
        platformMgr.SetUp();
        tileMgr.SetUp();
        timeLeft = timeAtStart;
        CallRepeatedly(nameof(Timer), Tick, Tick);
    }

    public void ResetGame()
    {
        leftSide = false;
        ShowScore(0);
        TakeTaps(true);
        // A jump tween or a fall would carry him on after he is put back, so both end before the
        // position is set.
        character.Transform.KillTweens();
        character.Get<Rigidbody2D>()!.Freeze();
        character.Transform.LocalPosition = startPosition;
    }

    public void ClickedLeft() => Jump(toLeft: true);

    public void ClickedRight() => Jump(toLeft: false);

    public void ShiftTiles()
    {
        jumpAnim.Execute();
        shiftTileAC.PlayUnlessPlaying();
        // With 198 ticks left and 5 for the jump this gives 200, not 203.
        timeLeft = MathF.Min(timeLeft + timePerJump, TicksOfFullBar);
        startsParticle.SimulationSpeed = speedySpeed;
        StartRoutine(ChangeParticlesToSlow());
        tileMgr.ShiftTiles();
        // The landing is judged in here: a good half scores before the call returns, while a
        // cracked one ends the game only if he stays on it too long.
        platformMgr.ShiftTiles();
        wallMgr1.ShiftTiles();
        wallMgr2.ShiftTiles();
    }

    public void IncreaseScore() => ShowScore(score + 1);

    /// <summary>The time, a breaking branch and the fall from it may all ask for it: the first one counts.</summary>
    public void EndGame()
    {
        if (!playing) return;

        playing = false;
        TakeTaps(false);
        CancelCall(nameof(Timer));
        // Gets the best from before this round, since SetHighScore comes later.
        StopGame(score, highScore);
        if (exit) return;

        endGameSound.Execute();
        endScore.Text = $"{score}";
        endHighScore.Text = $"{highScore}";
        GamePanel.Open(panelPlay, playAgain);
        _cheer = StartRoutine(SetHighScore());
    }

    protected override void WhenStarted()
    {
        shiftTileAC = this.KeepSound(shiftTileSound, loops: false) ?? shiftTileAC;
        backgroundMusicAC = this.KeepSound(backgroundMusic, loops: true) ?? backgroundMusicAC;
        // Read before a jump can raise it, as ChangeParticlesToSlow goes back to this value.
        defaultSpeed = startsParticle.SimulationSpeed;
        GamePanel.Open(panelPlay, firstTimePlay);
        playButton.OnClicked += StartGame;
        exitButton.OnClicked += ExitGame;
        foreach (var side in (GameObject[])[leftClick, rightClick]) side.Get<Clickable>()?.TakesManyFingers = true;
    }

    private void Jump(bool toLeft)
    {
        // Another finger of the same frame may have ended the game.
        if (!playing) return;

        character.Transform.LocalScale = new Vector3(toLeft ? -1 : 1, 1, 1);
        // The comparison needs the old side, so leftSide changes only afterwards. From the right,
        // a tap to the right plays rightJumpCurve and one to the left executes sideJumpCurve; a
        // tap to the right after that reverts it.
        if (toLeft == leftSide) (toLeft ? leftJumpCurve : rightJumpCurve).Execute();
        else if (toLeft) sideJumpCurve.Execute();
        else sideJumpCurve.Revert();

        leftSide = toLeft;
        ShiftTiles();
    }

    private void Timer()
    {
        // From 1 the tick goes to 0 and ends the game; the bar is set after that, so it ends up
        // empty.
        if (--timeLeft <= 0) EndGame();
        timerImage.FillAmount = timeLeft / TicksOfFullBar;
    }

    private void ExitGame()
    {
        exit = true;
        EndGame();
        var way = exitButton.Get<RoomNavigator>()!;
        way.AimAt(MiniGameMemory.ReadOrigin(ifUnknown: "living"), living, kidsRoom);
        way.LoadRoom(MiniGameMemory.ExitDelay);
    }

    /// <summary>
    /// Stores the score and shows it with at least three digits: 7 becomes 007, 1234 stays as it
    /// is.
    /// </summary>
    private void ShowScore(int points) => scoreText.Text = $"{score = points:D3}";

    private void TakeTaps(bool takes)
    {
        leftClick.SetActive(takes);
        rightClick.SetActive(takes);
    }

    private IEnumerator ChangeParticlesToSlow()
    {
        yield return Wait.Seconds(SecondsOfSpeed);
        startsParticle.SimulationSpeed = defaultSpeed;
    }

    private IEnumerator SetHighScore()
    {
        if (!MiniGameMemory.Beat(BestKey, ref highScore, score)) yield break;

        yield return Wait.Seconds(SecondsToCheer);
        endHighScore.Text = $"{highScore}";
        highScoreSound.Execute();
    }
}
