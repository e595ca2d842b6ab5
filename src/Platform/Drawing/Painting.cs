using Matrix4x4 = System.Numerics.Matrix4x4;

namespace Platform;

/// <summary>
/// Drawing by hand into a texture, quad by quad. The texture spans 0 to 1 on both axes, from the lower left; further
/// matrices can be put on top of that and taken off again.
/// </summary>
public sealed class Painting : IDisposable
{
    private readonly RenderTexture _target;
    private readonly Material? _material;
    private readonly Blending _blending;
    private readonly VertexList _vertices = new(capacity: 16); // A stroke of chalk is two quads.
    private readonly Stack<Matrix4x4> _matrices = new();
    private Matrix4x4 _matrix = Matrix4x4.Identity;
    private PagePlace _place;
    private Vector2 _size;

    internal Painting(RenderTexture target, Material? material)
    {
        _target = target;
        _material = material;
        _blending = material?.Shader.Blending ?? Blending.Normal;
        Use(material?.MainTexture);
    }

    /// <summary>What is added next shows this texture, or plain colour.</summary>
    public void Use(Texture? texture)
    {
        Flush();
        if (texture.OrNull() is Texture2D packed) Stage.Current.Drawing.Pages.Unpack(packed);
        _place = texture.OrNull()?.Place ?? new PagePlace(PicturePage.White, 0, 0);
        _size = texture.IsAlive() ? new Vector2(texture.Width, texture.Height) : Vector2.One;
    }

    /// <summary>What is added next goes through this matrix first, until <see cref="PopMatrix"/>.</summary>
    public void PushMatrix(Matrix4x4 matrix)
    {
        _matrices.Push(_matrix);
        _matrix = matrix * _matrix;
    }

    public void PopMatrix() => _matrix = _matrices.Pop();

    public void AddQuad(Vector2 a, Vector2 b, Vector2 c, Vector2 d, Color color) => AddQuad(a, b, c, d, color, color, color, color);

    /// <summary>Adds a surface by its corners in turn, each with its colour; a texture begins with its lower left at the first.</summary>
    public void AddQuad(Vector2 a, Vector2 b, Vector2 c, Vector2 d, Color colorA, Color colorB, Color colorC, Color colorD)
    {
        if (_vertices.Count + 4 > ushort.MaxValue) Flush();

        var first = _vertices.Reserve(4, 6);
        Set(first, a, 0, 0, colorA);
        Set(first + 1, b, 0, 1, colorB);
        Set(first + 2, c, 1, 1, colorC);
        Set(first + 3, d, 1, 0, colorD);
        _vertices.AddTriangle((ushort)first, (ushort)(first + 1), (ushort)(first + 2));
        _vertices.AddTriangle((ushort)first, (ushort)(first + 2), (ushort)(first + 3));
    }

    public void Dispose()
    {
        Flush();
        _target.NoticeChange();
    }

    private void Set(int index, Vector2 point, float u, float v, Color color)
    {
        var placed = System.Numerics.Vector2.Transform(point, _matrix);
        if (_material is not null) color *= _material.Color;
        _vertices.Set(
            index,
            new Vector3(placed.X * _target.Width, (1 - placed.Y) * _target.Height),
            _place.X + u * _size.x,
            _place.Y + (1 - v) * _size.y,
            (uint)StageDrawing.ToSkia(color));
    }

    private void Flush()
    {
        if (_vertices.Count == 0) return;

        var all = new DrawItem { VertexCount = _vertices.Count, IndexCount = _vertices.IndexCount };
        VertexDrawing.Draw(_target.Canvas, _vertices, all, _place.Page!.Paint(_blending, isReduced: false));
        _vertices.Clear();
    }
}
