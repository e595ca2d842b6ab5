/*
 * Changes the windows as the trunk passes: SetUp gives each row a random sprite and collects the
 * counters, and ShiftTiles hands these to TreeRows.Shift, with Renew to draw another sprite for a
 * row.
 */
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>Four rows of windows in the trunk, with somebody else in them each time they come round.</summary>
[NotSaved]
public class Zorvi1TreeMinigameTileMgr : Behaviour
{
    private const int Threshold = 3;

    public Sprite[] windowSprites = [];
    public SpriteRenderer[] windowRenderers = [];
    public float startPosOfTile;
    /// <summary>
    /// The platform manager copies this and moveTime in its own SetUp, so a change made during a
    /// round reaches the windows but not the branches.
    /// </summary>
    public float unitsToShiftBy;
    public float moveTime = 0.2f;

    private DataHolderInt[] dataHolders = [];

    public void SetUp()
    {
        for (var row = 0; row < windowRenderers.Length; row++) Renew(row);
        dataHolders = TreeRows.CountersOf(windowRenderers);
    }

    public void ShiftTiles() => TreeRows.Shift(dataHolders, Threshold, startPosOfTile, unitsToShiftBy, moveTime, Renew);

    protected override void WhenStarted() => SetUp();

    private void Renew(int row) => windowRenderers[row].Sprite = Dice.Shared.Pick(windowSprites);
}
