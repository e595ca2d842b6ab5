namespace Platform;

/// <summary>A surface of triangles that particles can come from.</summary>
public sealed class Mesh : Object
{
    private Vector3[] _vertices = [];
    private int[] _triangles = [];
    private float[]? _areas;
    private Vector3 _centre;

    public Vector3[] Vertices
    {
        get => _vertices;
        set
        {
            _vertices = value ?? [];
            _areas = null;
        }
    }

    /// <summary>One for each vertex, or none.</summary>
    public Vector2[] TextureCoordinates { get; set; } = [];

    /// <summary>Three numbers of vertices each.</summary>
    public int[] Triangles
    {
        get => _triangles;
        set
        {
            _triangles = value ?? [];
            _areas = null;
        }
    }

    internal Vector3 Centre
    {
        get
        {
            Measure();
            return _centre;
        }
    }

    /// <summary>A random point; larger triangles get more of them. False for a mesh without any surface.</summary>
    internal bool TryPick(MeshBirth birth, Dice dice, out Vector3 point)
    {
        var areas = Measure();
        point = default;
        if (_vertices.Length == 0) return false;

        if (birth == MeshBirth.Vertex || areas.Length == 0 || !(areas[^1] > 0))
        {
            point = _vertices[dice.Int(_vertices.Length)];
            return true;
        }

        var found = Array.BinarySearch(areas, dice.Float() * areas[^1]);
        var triangle = Math.Min(found < 0 ? ~found : found, areas.Length - 1) * 3;
        var (a, b, c) = (Corner(triangle), Corner(triangle + 1), Corner(triangle + 2));
        var u = dice.Float();
        if (birth == MeshBirth.Edge)
        {
            var (from, to) = dice.Int(3) switch
            {
                0 => (a, b),
                1 => (b, c),
                _ => (c, a),
            };
            point = from + (to - from) * u;
            return true;
        }

        // Folding the far half of the parallelogram back gives every spot the same chance.
        var v = dice.Float();
        if (u + v > 1) (u, v) = (1 - u, 1 - v);
        point = a + (b - a) * u + (c - a) * v;
        return true;
    }

    private Vector3 Corner(int index) => (uint)_triangles[index] < (uint)_vertices.Length ? _vertices[_triangles[index]] : _centre;

    /// <summary>The sums of the areas up to each triangle.</summary>
    private float[] Measure()
    {
        if (_areas is not null) return _areas;

        _centre = default;
        foreach (var vertex in _vertices) _centre += vertex / _vertices.Length;

        _areas = new float[_triangles.Length / 3];
        var sum = 0f;
        for (var i = 0; i < _areas.Length; i++)
        {
            var a = Corner(i * 3);
            sum += Vector3.Cross(Corner(i * 3 + 1) - a, Corner(i * 3 + 2) - a).Length / 2;
            _areas[i] = sum;
        }

        return _areas;
    }
}

/// <summary>Where on a mesh particles are born.</summary>
public enum MeshBirth
{
    Vertex = 0,
    Edge = 1,
    Triangle = 2,
}
