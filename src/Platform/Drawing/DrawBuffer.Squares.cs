namespace Platform;

public sealed partial class DrawBuffer
{
    /// <summary>Adds a surface that shows a large picture as one surface for each of its squares in view.</summary>
    private void AddSquares(PictureSquares squares, in Quad whole, Rect pixels, Color color)
    {
        const int side = PictureSquares.Side;
        if (!(pixels.width > 0 && pixels.height > 0)) return;

        // Rows count from the top, pixels from the bottom.
        var height = _pictureSize.y;
        for (var row = Math.Max((int)(height - pixels.Max.y) / side, 0); row < squares.Rows && row * side < height - pixels.y; row++)
        {
            for (var column = Math.Max((int)pixels.x / side, 0); column < squares.Columns && column * side < pixels.Max.x; column++)
            {
                if (squares[column, row] is not { } square) continue;

                var min = Vector2.Max(pixels.Min, new Vector2(column * side, height - (row + 1) * side));
                var max = Vector2.Min(pixels.Max, new Vector2((column + 1) * side, height - row * side));
                var (left, right) = ((min.x - pixels.x) / pixels.width, (max.x - pixels.x) / pixels.width);
                var (bottom, top) = ((min.y - pixels.y) / pixels.height, (max.y - pixels.y) / pixels.height);
                var part = new Quad(whole.At(left, bottom), whole.At(left, top), whole.At(right, top), whole.At(right, bottom));
                if (!_view.Sees(part.Bounds)) continue;

                UsePage(square.Place, square);
                AddPlainQuad(part.LowerLeft, part.UpperLeft, part.UpperRight, part.LowerRight, Rect.FromMinMax(min, max), color);
            }
        }
    }

    private readonly record struct Quad(Vector3 LowerLeft, Vector3 UpperLeft, Vector3 UpperRight, Vector3 LowerRight)
    {
        public Bounds Bounds => Bounds.Around(LowerLeft, UpperLeft, UpperRight, LowerRight);

        /// <summary>A point by fractions of the way from the lower left corner to the right and up.</summary>
        public Vector3 At(float x, float y) => Between(Between(LowerLeft, LowerRight, x), Between(UpperLeft, UpperRight, x), y);

        // Exact at both ends, where a neighbour may begin.
        private static Vector3 Between(Vector3 from, Vector3 to, float part) => part == 1 ? to : from + (to - from) * part;
    }
}
