/*
 * Places rectangles on a page by cutting up its free space. Insert lets FindFree choose a free
 * rectangle by score, puts the new one in its corner at the lowest x and y, and has Split turn the
 * rest into at most two new free rectangles. Pieces are not joined again, so the order of the
 * inserts affects what still fits.
 */
namespace FastSerializer;

/// <summary>
/// Finds places for rectangles on a page. Free space is a list of rectangles that never overlap; what is left of one that
/// was used is cut in two by a straight line.
/// </summary>
public sealed class GuillotinePacker
{
    public readonly List<RectInt> UsedRectangles = new(64);
    public readonly List<RectInt> FreeRectangles = new(64);

    public GuillotinePacker(int width, int height) => FreeRectangles.Add(new RectInt(0, 0, width, height));

    /// <summary>Which of the free rectangles that are large enough is used.</summary>
    public enum FreeRectChoiceHeuristic : byte
    {
        RectBestAreaFit = 0,
        RectBestShortSideFit = 1,
        RectBestLongSideFit = 2,
        RectWorstAreaFit = 3,
        RectWorstShortSideFit = 4,
        RectWorstLongSideFit = 5,
    }

    /// <summary>Which way the rest of it is cut.</summary>
    public enum GuillotineSplitHeuristic
    {
        SplitShorterLeftoverAxis = 0,
        SplitLongerLeftoverAxis = 1,
        SplitMinimizeArea = 2,
        SplitMaximizeArea = 3,
        SplitShorterAxis = 4,
        SplitLongerAxis = 5,
    }

    /// <summary>The place for a rectangle of that size; one without size when there is none.</summary>
    public RectInt Insert(int width, int height, FreeRectChoiceHeuristic rectChoice, GuillotineSplitHeuristic splitMethod)
    {
        int chosen = FindFree(width, height, rectChoice);
        // Nothing has been changed yet at this point, so a failed insert leaves the page as it
        // was.
        if (chosen < 0) return default;

        RectInt free = FreeRectangles[chosen];
        var placed = new RectInt(free.x, free.y, width, height);
        Split(free, placed, IsSplitHorizontal(free, placed, splitMethod));
        // Split only appends to the list, so the index still points at the rectangle that was
        // used.
        FreeRectangles.RemoveAt(chosen);
        UsedRectangles.Add(placed);
        return placed;
    }

    /// <summary>
    /// Gives an index, or -1 when nothing is large enough. An exact fit wins at once, whatever the
    /// heuristic, as it leaves no rest. Among equal scores the earliest in the list wins, because
    /// only a lower one replaces it.
    /// </summary>
    private int FindFree(int width, int height, FreeRectChoiceHeuristic choice)
    {
        int found = -1;
        int best = int.MaxValue;
        for (int i = 0; i < FreeRectangles.Count; i++)
        {
            RectInt free = FreeRectangles[i];
            if (free.width == width && free.height == height) return i;
            if (free.width < width || free.height < height) continue;

            int score = Score(free, width, height, choice);
            if (score >= best) continue;

            best = score;
            found = i;
        }

        return found;
    }

    /// <summary>The lower, the better.</summary>
    private static int Score(RectInt free, int width, int height, FreeRectChoiceHeuristic choice)
    {
        // A 4 x 3 rectangle in a free one of 10 x 8 leaves an area of 80 - 12 = 68, a short side
        // of 5 and a long side of 6. The "worst" choices negate these, so that the largest rest
        // scores lowest.
        int area = free.width * free.height - width * height;
        int shortSide = Math.Min(free.width - width, free.height - height);
        int longSide = Math.Max(free.width - width, free.height - height);
        return choice switch
        {
            FreeRectChoiceHeuristic.RectBestAreaFit => area,
            FreeRectChoiceHeuristic.RectBestShortSideFit => shortSide,
            FreeRectChoiceHeuristic.RectBestLongSideFit => longSide,
            FreeRectChoiceHeuristic.RectWorstAreaFit => -area,
            FreeRectChoiceHeuristic.RectWorstShortSideFit => -shortSide,
            FreeRectChoiceHeuristic.RectWorstLongSideFit => -longSide,
            _ => int.MaxValue,
        };
    }

    /// <summary>
    /// True gives the strip beyond the placed height the full width; false gives the strip beside
    /// it the full height. For 4 x 3 in 10 x 8, SplitMinimizeArea compares 4 * 5 = 20 with 6 * 3 =
    /// 18 and answers true, which leaves the smaller piece at 18 instead of 20.
    /// </summary>
    private static bool IsSplitHorizontal(RectInt free, RectInt placed, GuillotineSplitHeuristic method)
    {
        int leftWidth = free.width - placed.width;
        int leftHeight = free.height - placed.height;
        return method switch
        {
            GuillotineSplitHeuristic.SplitShorterLeftoverAxis => leftWidth <= leftHeight,
            GuillotineSplitHeuristic.SplitLongerLeftoverAxis => leftWidth > leftHeight,
            GuillotineSplitHeuristic.SplitMinimizeArea => placed.width * leftHeight > leftWidth * placed.height,
            GuillotineSplitHeuristic.SplitMaximizeArea => placed.width * leftHeight <= leftWidth * placed.height,
            GuillotineSplitHeuristic.SplitShorterAxis => free.width <= free.height,
            GuillotineSplitHeuristic.SplitLongerAxis => free.width > free.height,
            _ => true,
        };
    }

    /// <summary>
    /// The two pieces cover the whole rest without overlap. For 4 x 3 in 10 x 8 they are 10 x 5 and
    /// 6 x 3 when horizontal, otherwise 4 x 5 and 6 x 8; both pairs add up to 68.
    /// </summary>
    private void Split(RectInt free, RectInt placed, bool isHorizontal)
    {
        int leftWidth = free.width - placed.width;
        int leftHeight = free.height - placed.height;
        AddFree(new RectInt(free.x, free.y + placed.height, isHorizontal ? free.width : placed.width, leftHeight));
        AddFree(new RectInt(free.x + placed.width, free.y, leftWidth, isHorizontal ? placed.height : free.height));
    }

    private void AddFree(RectInt free)
    {
        // A side that fits exactly leaves a strip of no width or height, which would only lengthen
        // the list.
        if (free.width > 0 && free.height > 0) FreeRectangles.Add(free);
    }
}
