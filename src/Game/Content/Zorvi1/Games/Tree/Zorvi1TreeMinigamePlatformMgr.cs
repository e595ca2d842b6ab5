using System.Collections;
using Framework.Actions;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>Three rows of branches, and what becomes of the climber who lands on one of their halves.</summary>
[NotSaved]
public class Zorvi1TreeMinigamePlatformMgr : Behaviour
{
    private const int Threshold = 2;
    private const int FirstPlatform = 1;
    private const float SecondsToBreak = 0.05f;

    /// <summary>
    /// Each has a left and a right child, and tells their kinds in its <see cref="DataHolderInt"/>: 0 good, 1 cracked,
    /// 2 missing. Every game begins on the second.
    /// </summary>
    public GameObject[] platforms = [];

    public GameObject[] platformPositions = [];
    public Zorvi1TreeMinigameTileMgr tileMgr = null!;
    public Zorvi1TreeMinigameMgr mainMgr = null!;
    public float startPosOfTiles;

    /// <summary>The counter of the row that the climber stands on.</summary>
    public int bottomIndex = 2;

    public Rigidbody2D character = null!;
    public ActionAudioControl? crackedTileSound;

    /// <summary>A game begins with so many seconds of whole rows: a child who taps anywhere gets somewhere.</summary>
    public float secondsWithoutGaps;

    /// <summary>So many seconds a cracked half bears the climber.</summary>
    public float crackedLife = 1;

    /// <summary>So many seconds he falls.</summary>
    public float fallTime = 1;

    public FrameworkEvent Fell = new();

    private float _unitsToShiftBy;
    private float _moveTime;
    private float _firstGapTime;
    private DataHolderInt[] dataHolders = [];
    private Routine? crackCoroutine;

    // Not the rows' children: a platform that was destroyed stays among them until the frame ends.
    private GameObject?[] _shown = [];

    private enum Half
    {
        Good = 0,
        Cracked = 1,
        Missing = 2,
    }

    /// <summary>New branches, on which nothing of the last game goes on.</summary>
    public void SetUp()
    {
        StopRoutines();
        (_unitsToShiftBy, _moveTime) = (tileMgr.unitsToShiftBy, tileMgr.moveTime);
        _firstGapTime = Time.Now + secondsWithoutGaps;
        dataHolders = TreeRows.CountersOf(platformPositions.Select(static row => row.Transform));
        Array.Resize(ref _shown, dataHolders.Length);
        for (var row = 0; row < _shown.Length; row++) Show(row, IsUnderClimber(row) ? platforms[FirstPlatform] : Draw());
    }

    public void ShiftTiles()
    {
        crackCoroutine?.Stop();
        TreeRows.Shift(dataHolders, Threshold, startPosOfTiles, _unitsToShiftBy, _moveTime, row => Show(row, Draw()));
        CheckTile();
    }

    protected override void WhenStarted() => SetUp();

    private bool IsUnderClimber(int row) => dataHolders[row].GetValue(0) == bottomIndex;

    private GameObject Draw() => Time.Now < _firstGapTime ? platforms[FirstPlatform] : Dice.Shared.Pick(platforms);

    private void Show(int row, GameObject platform)
    {
        Destroy(_shown[row]);
        _shown[row] = Copy(platform, platformPositions[row].Transform);
    }

    private void CheckTile()
    {
        var side = mainMgr.leftSide ? 0 : 1;
        for (var row = 0; row < _shown.Length; row++)
        {
            if (!IsUnderClimber(row) || _shown[row] is not { } platform) continue;

            switch ((Half)platform.Get<DataHolderInt>()!.GetValue(side))
            {
                case Half.Missing:
                    StartRoutine(EmptyTile());
                    break;
                case Half.Cracked:
                    crackCoroutine = StartRoutine(CrackedTile(platform.Transform.GetChild(side).GameObject));
                    break;
                default:
                    GoodTile();
                    break;
            }
        }
    }

    private void GoodTile() => mainMgr.IncreaseScore();

    private IEnumerator CrackedTile(GameObject half)
    {
        half.Get<ActionTransformCurves>()?.Execute();
        mainMgr.IncreaseScore();
        half.Get<ParticleSystem>()?.Play();
        yield return Wait.Seconds(crackedLife);

        crackedTileSound.OrNull()?.Execute();
        mainMgr.EndGame();
        yield return Wait.Seconds(SecondsToBreak);

        half.SetActive(false);
        yield return EmptyTile();
    }

    private IEnumerator EmptyTile()
    {
        character.Type = BodyType.Dynamic;
        Fell.Invoke();
        mainMgr.EndGame();
        yield return Wait.Seconds(fallTime);

        character.Freeze();
    }
}
