/*
 * Moves a strip of wall at each jump: SetUp collects the counters of its rows, and ShiftTiles
 * hands them to TreeRows.Shift.
 */
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>Six rows of bark or leaves that pass the climber.</summary>
[NotSaved]
public class Zorvi1TreeMinigameWallMgr : Behaviour
{
    private const int Threshold = 5;

    public SpriteRenderer[] walls = [];
    public float startPosOfWalls;
    public float unitsToShiftBy;
    public float moveTime = 0.2f;

    private DataHolderInt[] dataHolders = [];

    /// <summary>
    /// Has to run before ShiftTiles, for until then dataHolders is empty and no row is passed on.
    /// </summary>
    public void SetUp() => dataHolders = TreeRows.CountersOf(walls);

    public void ShiftTiles() => TreeRows.Shift(dataHolders, Threshold, startPosOfWalls, unitsToShiftBy, moveTime);

    protected override void WhenStarted() => SetUp();
}
