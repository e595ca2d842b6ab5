using Framework.Extensions;

namespace Framework.Custom;

/// <summary>
/// The tree has no end because its rows go round: each jump moves them down, and the lowest starts again at the top. A row
/// counts its shifts since then.
/// </summary>
internal static class TreeRows
{
    public static DataHolderInt[] CountersOf(IEnumerable<Component> rows) => [.. rows.Select(static row => row.Get<DataHolderInt>()!)];

    /// <param name="rows">Their counters.</param>
    /// <param name="threshold">A row that has been shifted more often starts again.</param>
    /// <param name="start">Its local y then.</param>
    /// <param name="distance">Of one shift.</param>
    /// <param name="seconds">Of one shift.</param>
    /// <param name="recycle">Gives the row of that number a new look.</param>
    public static void Shift(DataHolderInt[] rows, int threshold, float start, float distance, float seconds, Action<int>? recycle = null)
    {
        for (var i = 0; i < rows.Length; i++)
        {
            var (row, shifts) = (rows[i].Transform, rows[i].GetValue(0));

            // Going on from half way, it would never again stand where its counter says.
            row.KillTweens(complete: true);
            if (shifts > threshold)
            {
                recycle?.Invoke(i);
                shifts = 0;
                row.LocalPosition = row.LocalPosition with { y = start };
            }

            rows[i].SetValue(shifts + 1, 0, add: true);
            row.TweenMoveY(row.Position.y - distance, seconds);
        }
    }
}
