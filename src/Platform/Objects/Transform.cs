using Matrix3x2 = System.Numerics.Matrix3x2;
using Matrix4x4 = System.Numerics.Matrix4x4;
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// Place, turn and size of an object, and its place in the tree. A change shows in everything asked afterwards, within
/// the same call: world values are worked out when somebody asks.
/// </summary>
public class Transform : Component
{
    private readonly List<Transform> _children = [];
    private Transform? _parent;
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Matrix4x4 _world = Matrix4x4.Identity;
    private int _worldVersion;
    private bool _isStale = true;

    /// <summary>The object this one hangs under; setting it keeps the place in the world.</summary>
    [Derived]
    public Transform? Parent
    {
        get => _parent;
        set => SetParent(value);
    }

    public Transform Root
    {
        get
        {
            var at = this;
            while (at._parent is { } parent) at = parent;
            return at;
        }
    }

    public Vector3 LocalPosition
    {
        get => _localPosition;
        set
        {
            ThrowIfDestroyed();
            if (_localPosition == value) return;

            _localPosition = value;
            WhenLocalPositionSet();
            MarkStale();
        }
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            ThrowIfDestroyed();
            if (_localRotation == value) return;

            _localRotation = value;
            MarkStale();
        }
    }

    /// <summary>Per axis; negative mirrors, zero flattens.</summary>
    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            ThrowIfDestroyed();
            if (_localScale == value) return;

            _localScale = value;
            MarkStale();
        }
    }

    [Derived]
    public Vector3 LocalEulerAngles
    {
        get => _localRotation.EulerAngles;
        set => LocalRotation = Quaternion.Euler(value);
    }

    [Derived]
    public Vector3 Position
    {
        get => World.Translation;
        set => LocalPosition = _parent is null ? value : _parent.WorldToLocal(value);
    }

    /// <summary>As the player sees it: under a mirrored parent a turn goes the other way round.</summary>
    [Derived]
    public Quaternion Rotation
    {
        get
        {
            var rotation = _localRotation;
            for (var at = _parent; at is not null; at = at._parent)
            {
                rotation = at._localRotation * Mirror(rotation, at._localScale);
            }

            return rotation;
        }
        set => LocalRotation = _parent is null ? value : _parent.RotationToLocal(value);
    }

    [Derived]
    public Vector3 EulerAngles
    {
        get => Rotation.EulerAngles;
        set => Rotation = Quaternion.Euler(value);
    }

    /// <summary>The size in the world along its own axes; exact as long as no parent is stretched at an angle.</summary>
    public Vector3 WorldScale => ScaleIn(World, Rotation);

    /// <summary>
    /// It and all below it are drawn beside their place just now: moved, turned or stretched in the world. Nothing else knows of it, and
    /// neither copies nor saves take it along.
    /// </summary>
    [Derived]
    public Matrix3x2? DrawnShift { get; set; }

    public Vector3 Right => Rotation * Vector3.Right;

    public Vector3 Left => Rotation * Vector3.Left;

    public Vector3 Up => Rotation * Vector3.Up;

    public Vector3 Down => Rotation * Vector3.Down;

    public int ChildCount => _children.Count;

    /// <summary>The present list: whoever moves or destroys children while going through it copies it first.</summary>
    public IReadOnlyList<Transform> Children => _children;

    /// <summary>The place among its siblings, or among the roots of its scene.</summary>
    [Derived]
    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            var siblings = Siblings;
            value = Math.Clamp(value, 0, siblings.Count - 1);
            if (siblings.IndexOf(this) == value) return;

            siblings.Remove(this);
            siblings.Insert(value, this);
            _parent?.GameObject.NoticeChildrenChanged();
        }
    }

    /// <summary>Local points to world points; rows hold the axes, the last row the place.</summary>
    public ref readonly Matrix4x4 World
    {
        get
        {
            if (_isStale) Refresh();
            return ref _world;
        }
    }

    /// <summary>Changes whenever the world matrix does: whoever keeps something worked out from it compares this.</summary>
    public int WorldVersion
    {
        get
        {
            if (_isStale) Refresh();
            return _worldVersion;
        }
    }

    internal ReadOnlySpan<Transform> ChildList => CollectionsMarshal.AsSpan(_children);

    private int Depth
    {
        get
        {
            var depth = 0;
            for (var at = _parent; at is not null; at = at._parent) depth++;
            return depth;
        }
    }

    private List<Transform> Siblings => _parent?._children ?? GameObject.Scene.RootList;

    public Transform GetChild(int index) => _children[index];

    /// <summary>Hangs the object under another one, as its last child; null makes it a root of its present scene.</summary>
    /// <param name="parent">The new parent.</param>
    /// <param name="keepWorld">Whether it stays where the player sees it, or keeps its local values.</param>
    public void SetParent(Transform? parent, bool keepWorld = true)
    {
        ThrowIfDestroyed();
        if (parent is not null && parent.IsDestroyed) parent = null;
        if (ReferenceEquals(parent, _parent)) return;
        if (GameObject.IsDismantling) throw new InvalidOperationException($"{Name} is being destroyed and stays where it is.");
        if (parent is not null && parent.IsChildOf(this)) throw new InvalidOperationException($"{Name} cannot hang under itself.");

        var position = Position;
        var rotation = Rotation;
        var world = World;

        var oldParent = _parent;
        if (oldParent is null) GameObject.Scene.RemoveRoot(this);
        else oldParent._children.Remove(this);

        _parent = parent;
        if (parent is null)
        {
            GameObject.Scene.AddRoot(this);
        }
        else
        {
            parent._children.Add(this);
            GameObject.JoinScene(parent.GameObject.Scene);
        }

        if (keepWorld)
        {
            Rotation = rotation;
            _localScale = ScaleUnderParent(world);
            Position = position;
        }

        WhenParentChanged();
        MarkStale(force: true);
        // Each of them may destroy the others.
        if (oldParent is { IsDestroyed: false }) oldParent.GameObject.NoticeChildrenChanged();
        if (parent is { IsDestroyed: false }) parent.GameObject.NoticeChildrenChanged();
        if (!IsDestroyed) GameObject.RefreshActive();
    }

    /// <summary>Hangs the object under another one, right at its place, unturned and at its size.</summary>
    public void SetParentAtZero(Transform? parent)
    {
        SetParent(parent, keepWorld: false);
        LocalPosition = Vector3.Zero;
        LocalRotation = Quaternion.Identity;
        LocalScale = Vector3.One;
    }

    /// <summary>Makes all children roots of the scene, where they are.</summary>
    public void DetachChildren()
    {
        while (_children.Count > 0) _children[0].SetParent(null);
    }

    /// <summary>Whether it hangs somewhere below the other one; true for itself.</summary>
    public bool IsChildOf(Transform other)
    {
        for (var at = this; at is not null; at = at._parent)
        {
            if (ReferenceEquals(at, other)) return true;
        }

        return false;
    }

    /// <summary>Whether it follows the other one in the tree of their scene; what comes later is drawn in front on a tie.</summary>
    public bool ComesAfter(Transform other)
    {
        var (a, b) = (this, other);
        for (var extra = a.Depth - b.Depth; extra > 0; extra--) a = a._parent!;
        for (var extra = b.Depth - a.Depth; extra > 0; extra--) b = b._parent!;
        if (ReferenceEquals(a, b)) return Depth > other.Depth;

        while (a._parent != b._parent) (a, b) = (a._parent!, b._parent!);
        return a._parent is null && a.GameObject.Scene != b.GameObject.Scene
            ? Stage.Current.Scenes.IndexOf(a.GameObject.Scene) > Stage.Current.Scenes.IndexOf(b.GameObject.Scene)
            : a.SiblingIndex > b.SiblingIndex;
    }

    /// <summary>The parent for 1, its parent for 2, and so on; null above the root.</summary>
    public Transform? Ancestor(int steps)
    {
        var at = this;
        while (steps-- > 0 && at is not null) at = at._parent;
        return at;
    }

    /// <summary>A child by name, or by a path of names with slashes; hidden ones too.</summary>
    public Transform? Find(string path)
    {
        var at = this;
        foreach (var part in path.AsSpan().Split('/'))
        {
            if (at.ChildNamed(path.AsSpan(part)) is not { } child) return null;
            at = child;
        }

        return at;
    }

    public Vector3 LocalToWorld(Vector3 point) => System.Numerics.Vector3.Transform(point, World);

    /// <summary>The local point that lies at a world point; an axis flattened to zero gives 0.</summary>
    public Vector3 WorldToLocal(Vector3 point)
    {
        if (_parent is not null) point = _parent.WorldToLocal(point);
        var turned = _localRotation.Inverse * (point - _localPosition);
        return new Vector3(Divide(turned.x, _localScale.x), Divide(turned.y, _localScale.y), Divide(turned.z, _localScale.z));
    }

    /// <summary>Onto its parent's own place, unturned and at full size.</summary>
    public void ResetLocal() => (LocalPosition, LocalRotation, LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);

    /// <summary>Moves along a direction of the world.</summary>
    public void Move(Vector3 way) => Position += way;

    /// <summary>Moves along its own axes.</summary>
    public void MoveOwn(Vector3 way) => Position += Rotation * way;

    /// <summary>Turns about z by so many degrees more.</summary>
    public void Turn(float degrees) => LocalRotation = _localRotation * Quaternion.AboutZ(degrees);

    internal void TakePlaceOf(Transform old)
    {
        _localPosition = old._localPosition;
        _localRotation = old._localRotation;
        _localScale = old._localScale;
        _parent = old._parent;
        var siblings = old.Siblings;
        siblings[siblings.IndexOf(old)] = this;
        foreach (var child in old._children)
        {
            child._parent = this;
            _children.Add(child);
        }

        old._children.Clear();
        old._parent = null;
        WhenParentChanged();
        MarkStale(force: true);
    }

    /// <summary>Before it is destroyed; nothing is kept or raised for the object itself.</summary>
    internal void LeaveParent()
    {
        if (_parent is not { } parent)
        {
            GameObject.Scene.RemoveRoot(this);
            return;
        }

        parent._children.Remove(this);
        _parent = null;
        parent.GameObject.NoticeChildrenChanged();
    }

    private protected override bool IsKeptForLife()
    {
        Log.Error($"{Name} keeps its transform for life. To be rid of both, destroy the object.", this);
        return true;
    }

    /// <summary>For rectangle transforms, whose place also follows from their parent's rectangle.</summary>
    private protected virtual void WhenLocalPositionSet()
    {
    }

    private protected virtual void WhenParentChanged()
    {
    }

    private protected void SetLocalPositionSilently(Vector3 position)
    {
        if (_localPosition == position) return;

        _localPosition = position;
        MarkStale();
    }

    private protected void MarkStale(bool force = false)
    {
        // Below a stale transform everything is stale already.
        if (_isStale && !force) return;

        _isStale = true;
        Stage.NoticeMove();
        foreach (var child in ChildList) child.MarkStale();
    }

    private static float Divide(float value, float by) => by == 0 ? 0 : value / by;

    /// <summary>How far the axes of a matrix reach along those of a rotation.</summary>
    private static Vector3 ScaleIn(in Matrix4x4 world, Quaternion rotation) => new(
        Vector3.Dot(new Vector3(world.M11, world.M12, world.M13), rotation * Vector3.Right),
        Vector3.Dot(new Vector3(world.M21, world.M22, world.M23), rotation * Vector3.Up),
        Vector3.Dot(new Vector3(world.M31, world.M32, world.M33), rotation * Vector3.Forward));

    /// <summary>A turn as it looks through a mirror across the axes with a negative scale.</summary>
    private static Quaternion Mirror(Quaternion q, Vector3 scale)
    {
        var x = scale.x < 0;
        var y = scale.y < 0;
        var z = scale.z < 0;
        if (!x && !y && !z) return q;

        return new Quaternion(y != z ? -q.x : q.x, x != z ? -q.y : q.y, x != y ? -q.z : q.z, q.w);
    }

    private Quaternion RotationToLocal(Quaternion rotation)
    {
        if (_parent is not null) rotation = _parent.RotationToLocal(rotation);
        return Mirror(_localRotation.Inverse * rotation, _localScale);
    }

    private Vector3 ScaleUnderParent(in Matrix4x4 world)
    {
        if (_parent is null) return ScaleIn(world, _localRotation);

        return new Vector3(
            Along(Vector3.Right, new Vector3(world.M11, world.M12, world.M13), _localScale.x),
            Along(Vector3.Up, new Vector3(world.M21, world.M22, world.M23), _localScale.y),
            Along(Vector3.Forward, new Vector3(world.M31, world.M32, world.M33), _localScale.z));
    }

    /// <summary>How far the own axis must be stretched to reach as far as before; a flattened parent leaves it as it is.</summary>
    private float Along(Vector3 axis, Vector3 wanted, float present)
    {
        Vector3 unit = System.Numerics.Vector3.TransformNormal(_localRotation * axis, _parent!.World);
        var length = unit.LengthSquared;
        return length < 1e-12f ? present : Vector3.Dot(wanted, unit) / length;
    }

    private Transform? ChildNamed(ReadOnlySpan<char> name)
    {
        foreach (var child in ChildList)
        {
            if (name.SequenceEqual(child.GameObject.Name)) return child;
        }

        return null;
    }

    private void Refresh()
    {
        _isStale = false;
        _worldVersion++;

        var q = _localRotation;
        Matrix4x4 local;
        if (q.x == 0 && q.y == 0)
        {
            // Nearly everything turns about z only.
            var cos = q.w * q.w - q.z * q.z;
            var sin = 2 * q.w * q.z;
            local = new Matrix4x4(
                cos * _localScale.x, sin * _localScale.x, 0, 0,
                -sin * _localScale.y, cos * _localScale.y, 0, 0,
                0, 0, _localScale.z, 0,
                _localPosition.x, _localPosition.y, _localPosition.z, 1);
        }
        else
        {
            local = Matrix4x4.CreateScale(_localScale) *
                Matrix4x4.CreateFromQuaternion(new System.Numerics.Quaternion(q.x, q.y, q.z, q.w));
            local.Translation = _localPosition;
        }

        _world = _parent is null ? local : local * _parent.World;
    }
}
