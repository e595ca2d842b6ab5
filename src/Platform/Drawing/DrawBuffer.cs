using System.Runtime.Intrinsics;
using SkiaSharp;
using Matrix3x2 = System.Numerics.Matrix3x2;
using Matrix4x4 = System.Numerics.Matrix4x4;

namespace Platform;

/// <summary>
/// Takes everything that a camera will show, in the order of drawing. Renderers say which picture they use and then add
/// any number of surfaces; the buffers stay from frame to frame, so nothing is allocated once they are large enough.
/// </summary>
public sealed partial class DrawBuffer
{
    /// <summary>Four corners, and one more for each side that cuts.</summary>
    private const int MostCutCorners = 10;

    /// <summary>Screen pixels per texel below which the smaller versions of a picture look better.</summary>
    internal const float ReducedScale = 0.45f;

    private readonly PicturePages _pages;
    private CameraView _view;
    private Renderer? _renderer;
    private Color _tint;
    private Texture? _texture;
    private PicturePage _page = PicturePage.White;
    private Blending _blending;
    private bool _isReduced;
    private float _reducedLength;
    private Vector2 _corner;
    private Vector2 _pictureSize;
    private int _mask;
    private bool _startsItem;

    internal DrawBuffer(PicturePages pages) => _pages = pages;

    /// <summary>The part of the world that what is added next may show in; null for all.</summary>
    internal Rect? Clip { get; set; }

    /// <summary>Whose view is being put together.</summary>
    public Camera Camera => _view.Camera;

    /// <summary>The size of the picture in use, in pixels.</summary>
    internal Vector2 PictureSize => _pictureSize;

    /// <summary>How much of the world one pixel covers.</summary>
    internal float PixelSize => _view.Area.height / _view.Target.Height;

    internal VertexList Vertices { get; } = new();

    internal GrowingList<DrawItem> Items { get; } = new();

    internal GrowingList<DrawnText> Texts { get; } = new();

    /// <summary>What is added next shows this texture; without one, the material's picture, or plain white.</summary>
    public void Use(Texture? texture, Material? material = null)
    {
        _texture = texture.OrNull() ?? _renderer?.PictureOf(material);
        _pictureSize = _texture is null ? Vector2.One : new Vector2(_texture.Width, _texture.Height);
        // A large picture is looked for square by square, once it is known what shows of it.
        if (_texture is not Texture2D { Squares: not null }) UseWhole();
        _blending = material?.Shader.Blending ?? Blending.Normal;
        _tint = _renderer?.TintOf(material) ?? Color.White;
        _startsItem = true;
    }

    /// <summary>Adds a surface with four corners that shows the whole picture.</summary>
    public void AddQuad(Vector3 lowerLeft, Vector3 upperLeft, Vector3 upperRight, Vector3 lowerRight, Color color) =>
        AddQuad(lowerLeft, upperLeft, upperRight, lowerRight, new Rect(0, 0, _pictureSize.x, _pictureSize.y), color);

    /// <summary>Adds a surface with four corners, in world points, that shows a part of the picture.</summary>
    public void AddQuad(Vector3 lowerLeft, Vector3 upperLeft, Vector3 upperRight, Vector3 lowerRight, Rect pixels, Color color)
    {
        if (_texture is Texture2D { Squares: { } squares }) AddSquares(squares, new Quad(lowerLeft, upperLeft, upperRight, lowerRight), pixels, color);
        else AddPlainQuad(lowerLeft, upperLeft, upperRight, lowerRight, pixels, color);
    }

    /// <summary>Adds a piece of a band; the picture lies along it, its upper edge on the left.</summary>
    internal void AddBand(in BandEnd from, in BandEnd to)
    {
        UseWhole();
        ReadOnlySpan<CutVertex> corners = [Corner(from, isLeft: false), Corner(from, isLeft: true), Corner(to, isLeft: true), Corner(to, isLeft: false)];
        if (IsCut(from.Left) || IsCut(to.Left)) AddCut(corners);
        else AddFan(corners);
    }

    /// <summary>Adds a surface of any shape.</summary>
    /// <param name="points">In the world.</param>
    /// <param name="pixels">For each point its place on the picture, in pixels from the lower left.</param>
    /// <param name="colors">For each point.</param>
    /// <param name="triangles">Three numbers of points each.</param>
    public void AddMesh(ReadOnlySpan<Vector3> points, ReadOnlySpan<Vector2> pixels, ReadOnlySpan<Color> colors, ReadOnlySpan<int> triangles)
    {
        UseWhole();
        for (var i = 0; i + 2 < triangles.Length; i += 3)
        {
            ReadOnlySpan<CutVertex> corners =
            [
                Corner(triangles[i], points, pixels, colors),
                Corner(triangles[i + 1], points, pixels, colors),
                Corner(triangles[i + 2], points, pixels, colors),
            ];
            if (IsCut(corners[0].Point) || IsCut(corners[1].Point) || IsCut(corners[2].Point)) AddCut(corners);
            else AddFan(corners);
        }
    }

    /// <summary>Adds text that has been laid out.</summary>
    /// <param name="text">Its own space has the origin at its upper left corner and y up.</param>
    /// <param name="place">From that space to the world.</param>
    /// <param name="color">Where the text itself does not say otherwise.</param>
    public void AddText(TextLayout text, in Matrix4x4 place, Color color)
    {
        if (text.Size == Vector2.Zero || place.M43 < _view.Near || place.M43 > _view.Far) return;

        Texts.Add() = new DrawnText(text, place, ToArgb(color * _tint), Clip);
        ref var item = ref Items.Add();
        item = new DrawItem { Text = Texts.Count, Mask = _mask };
        GrowAround(ref item, text.Size, place);
        _startsItem = true;
    }

    internal void Begin(in CameraView view)
    {
        _view = view;
        _reducedLength = ReducedScale * PixelSize;
        Vertices.Clear();
        Items.Clear();
        Texts.Clear();
    }

    /// <summary>What follows belongs to this renderer.</summary>
    /// <param name="renderer">Its overrides count.</param>
    /// <param name="mask">What it is cut by; 0 for nothing.</param>
    internal void BeginRenderer(Renderer renderer, int mask)
    {
        _renderer = renderer;
        _mask = mask;
        _tint = Color.White;
    }

    /// <summary>Moves, turns or stretches all that was added since so many items were there.</summary>
    internal void Shift(int firstItem, in Matrix3x2 by)
    {
        for (var i = firstItem; i < Items.Count; i++)
        {
            ref var item = ref Items[i];
            item.Start();
            foreach (ref var point in Vertices.Points.AsSpan(item.FirstVertex, item.VertexCount))
            {
                var moved = System.Numerics.Vector2.Transform(new(point.X, point.Y), by);
                point = new SKPoint(moved.X, moved.Y);
                item.Grow(new Vector3(moved.X, moved.Y));
            }

            if (item.Text > 0) ShiftText(ref item, by);
        }
    }

    /// <summary>Colours may hold anything; here, where they are shown, they come into their bounds.</summary>
    private static uint ToArgb(Color color)
    {
        var scaled = Vector128.Create(color.b, color.g, color.r, color.a) * 255f;
        var clamped = Vector128.Min(Vector128.Max(scaled, Vector128<float>.Zero), Vector128.Create(255f));
        var bytes = Vector128.ConvertToInt32(clamped + Vector128.Create(0.5f));
        return (uint)(bytes[0] | bytes[1] << 8 | bytes[2] << 16 | bytes[3] << 24);
    }

    private static void GrowAround(ref DrawItem item, Vector2 text, in Matrix4x4 place)
    {
        item.Start();
        item.Grow(
            System.Numerics.Vector3.Transform(default, place),
            System.Numerics.Vector3.Transform(new(text.x, 0, 0), place),
            System.Numerics.Vector3.Transform(new(text.x, -text.y, 0), place),
            System.Numerics.Vector3.Transform(new(0, -text.y, 0), place));
    }

    private void ShiftText(ref DrawItem item, in Matrix3x2 by)
    {
        ref var text = ref Texts[item.Text - 1];
        text = text with { Place = text.Place * new Matrix4x4(by) };
        GrowAround(ref item, text.Layout.Size, text.Place);
    }

    private void UseWhole() => UsePage(_texture?.Place ?? new PagePlace(PicturePage.White, 0, 0), _texture as IUnpackable);

    private void UsePage(PagePlace place, IUnpackable? picture)
    {
        // The frame is put together again once the picture has been unpacked.
        if (place.Page is null && picture is not null) _pages.Request(picture);

        var page = place.Page ?? PicturePage.White;
        page.LastShown = _pages.Frame;
        _startsItem |= page != _page;
        _page = page;
        _corner = new Vector2(place.X, place.Y + _pictureSize.y);
    }

    private void AddPlainQuad(Vector3 lowerLeft, Vector3 upperLeft, Vector3 upperRight, Vector3 lowerRight, Rect pixels, Color color)
    {
        var left = _corner.x + pixels.x;
        var right = left + pixels.width;
        var bottom = _corner.y - pixels.y;
        var top = bottom - pixels.height;
        var argb = ToArgb(color * _tint);
        NoticeScale((upperLeft - lowerLeft).LengthSquared, pixels.height);

        if (IsCut(lowerLeft) || IsCut(upperLeft) || IsCut(upperRight) || IsCut(lowerRight))
        {
            ReadOnlySpan<CutVertex> corners =
            [
                new(lowerLeft, new Vector2(left, bottom), argb), new(upperLeft, new Vector2(left, top), argb),
                new(upperRight, new Vector2(right, top), argb), new(lowerRight, new Vector2(right, bottom), argb),
            ];
            AddCut(corners);
            return;
        }

        var first = Reserve(4, 6);
        Vertices.Set(first, lowerLeft, left, bottom, argb);
        Vertices.Set(first + 1, upperLeft, left, top, argb);
        Vertices.Set(first + 2, upperRight, right, top, argb);
        Vertices.Set(first + 3, lowerRight, right, bottom, argb);
        ref var item = ref Items.Last;
        var offset = (ushort)(first - item.FirstVertex);
        Vertices.AddTriangle(offset, (ushort)(offset + 1), (ushort)(offset + 2));
        Vertices.AddTriangle(offset, (ushort)(offset + 2), (ushort)(offset + 3));
        item.Grow(lowerLeft, upperLeft, upperRight, lowerRight);
    }

    private void NoticeScale(float lengthSquared, float pixels)
    {
        var limit = pixels * _reducedLength;
        var isReduced = lengthSquared < limit * limit;
        if (isReduced == _isReduced) return;

        _isReduced = isReduced;
        _startsItem = true;
    }

    private bool IsCut(Vector3 point) => point.z < _view.Near || point.z > _view.Far || Clip is { } clip && !clip.Contains(point);

    private CutVertex Corner(int index, ReadOnlySpan<Vector3> points, ReadOnlySpan<Vector2> pixels, ReadOnlySpan<Color> colors) =>
        new(points[index], new Vector2(_corner.x + pixels[index].x, _corner.y - pixels[index].y), ToArgb(colors[index] * _tint));

    private CutVertex Corner(in BandEnd end, bool isLeft) => new(
        isLeft ? end.Left : end.Right,
        new Vector2(_corner.x + end.Picture * _pictureSize.x, _corner.y - (isLeft ? end.TopOfPicture : end.BottomOfPicture) * _pictureSize.y),
        ToArgb((isLeft ? end.LeftColor : end.RightColor) * _tint));

    /// <summary>Adds what lies between the planes of the camera and within the clip.</summary>
    private void AddCut(ReadOnlySpan<CutVertex> corners)
    {
        Span<CutVertex> some = stackalloc CutVertex[MostCutCorners];
        Span<CutVertex> others = stackalloc CutVertex[MostCutCorners];
        var count = CutVertex.Cut(corners, some, new Vector3(0, 0, 1), _view.Near);
        count = CutVertex.Cut(some[..count], others, new Vector3(0, 0, -1), -_view.Far);
        if (Clip is { } clip)
        {
            count = CutVertex.Cut(others[..count], some, new Vector3(1, 0, 0), clip.x);
            count = CutVertex.Cut(some[..count], others, new Vector3(-1, 0, 0), -clip.Max.x);
            count = CutVertex.Cut(others[..count], some, new Vector3(0, 1, 0), clip.y);
            count = CutVertex.Cut(some[..count], others, new Vector3(0, -1, 0), -clip.Max.y);
        }

        AddFan(others[..count]);
    }

    private void AddFan(ReadOnlySpan<CutVertex> corners)
    {
        if (corners.Length < 3) return;

        var first = Reserve(corners.Length, (corners.Length - 2) * 3);
        ref var item = ref Items.Last;
        item.HasOnlyQuads = false;
        var offset = first - item.FirstVertex;
        for (var i = 0; i < corners.Length; i++)
        {
            ref readonly var corner = ref corners[i];
            Vertices.Set(first + i, corner.Point, corner.Pixel.x, corner.Pixel.y, corner.Argb);
            item.Grow(corner.Point);
            if (i >= 2) Vertices.AddTriangle((ushort)offset, (ushort)(offset + i - 1), (ushort)(offset + i));
        }
    }

    /// <summary>Makes room in the present item, or in a new one, and returns the number of the first vertex.</summary>
    private int Reserve(int vertices, int indices)
    {
        if (_startsItem || Items.Last.VertexCount + vertices > ushort.MaxValue)
        {
            ref var fresh = ref Items.Add();
            fresh = new DrawItem
            {
                Page = _page,
                Blending = _blending,
                IsReduced = _isReduced,
                HasOnlyQuads = true,
                Mask = _mask,
                FirstVertex = Vertices.Count,
                FirstIndex = Vertices.IndexCount,
            };
            fresh.Start();
            _startsItem = false;
        }

        ref var item = ref Items.Last;
        item.VertexCount += vertices;
        item.IndexCount += indices;
        return Vertices.Reserve(vertices, indices);
    }
}
