/*
 * Checks how the layer's components and assets are stored. One test compares the tag and length of
 * each field in a record with a fixed table; another changes the members of a component, saves its
 * thing, loads it and compares the two. A third does the same for parents and children that mix
 * plain transforms with RectTransforms. SavedThings does the saving and loading, and its Load
 * replaces both stage and database, so the round trip of members notes the old values first. The
 * constructor puts settings and shaders in place before a test begins.
 */
using FastSerializer;
using Framework;

namespace Game.Tests.Serializer;

/// <summary>The layer's own kinds in files: what they look like there, and that nothing a designer set is lost.</summary>
public sealed class PlatformKindTests : IDisposable
{
    /// <summary>What follows from other settings, or is kept in a coarser way on purpose.</summary>
    private static readonly HashSet<string> Exceptions =
    [
        "Rigidbody2D.Type", // Fixed bodies come back movable.
        "DistanceJoint2D.BreakTorque", // A rope has nothing to twist.
        "LineRenderer.EndColor", // One colour for the whole line.
        "Camera.Unseen", "Camera.LastLayer", // Only a mirror's eye has them, which is made anew on every visit.
        "Rigidbody2D.Velocity", "Rigidbody2D.AngularVelocity", // A room lies still when it is entered.
        "SpriteMask.Material", "SpriteMask.Materials", "SpriteMask.SortingLayer", "SpriteMask.SortingLayerName", "SpriteMask.SortingOrder", "SpriteMask.MaskInteraction", // A mask shows nothing itself.
    ];

    /// <summary>Kept for those renderers that had them in files from the start; nothing in a flat world looks at them.</summary>
    private static readonly HashSet<string> Unused =
    [
        "ShadowCasting", "ReceivesShadows", "MayBeOccluded", "MotionVectors", "LightProbes", "ReflectionProbes", "ProbeAnchor", "ProbeVolume",
    ];

    /// <summary>
    /// xUnit makes a new instance of this class for each case, so each starts with its own stage
    /// and database. The initializer runs before the constructor's body, which needs the current
    /// stage.
    /// </summary>
    private readonly SavedThings _things = new();

    /// <summary>Tag and length of each setting, as they stand in files for good.</summary>
    public static TheoryData<Type, string> Records => new()
    {
        { typeof(RectTransform), "-1:0 -2:0 1:12 2:12 3:16 4:8 5:8 6:12 7:8 8:8 9:8 10:8 11:8" },
        { typeof(Rigidbody2D), "1:4 2:4 3:1 4:1 5:4 6:4 7:4 8:4 9:4 10:4 11:4 12:4" },
        { typeof(BoxCollider2D), "1:4 2:1 3:1 4:1 5:1 6:8 7:8 8:4 9:1" },
        { typeof(CapsuleCollider2D), "1:4 2:1 3:1 4:8 5:8 6:4 7:1" },
        { typeof(CircleCollider2D), "1:4 2:1 3:1 4:8 5:4 6:1" },
        { typeof(EdgeCollider2D), "1:4 2:1 3:1 4:8 5:4 6:1 7:16" },
        { typeof(PolygonCollider2D), "1:4 2:1 3:1 4:1 5:1 6:8 7:32 8:1" },
        { typeof(DistanceJoint2D), "1:1 2:4 3:1 4:8 5:8 6:1 7:4 8:1 9:4 10:1" },
        { typeof(HingeJoint2D), "1:4 2:4 3:1 4:4 5:4 6:1 7:8 8:8 9:1 10:4 11:4 12:4 13:1 14:1" },
        { typeof(TargetJoint2D), "1:8 2:8 3:1 4:4 5:4 6:4 7:4 8:1" },
        { typeof(AreaEffector2D), "1:1 2:1 3:4 4:4 5:4 6:4 7:4 8:4 9:1" },
        { typeof(SurfaceEffector2D), "1:1 2:4 3:4 4:4 5:4 6:1 7:1 8:1 9:1" },
        { typeof(SpriteRenderer), "1:16 2:1 3:1 4:4 5:4 6:4 7:4 8:4 9:1 10:4" },
        { typeof(MeshRenderer), "1:4 2:4 3:4 4:4 5:1 6:4 7:0 8:4 9:1" },
        { typeof(LineRenderer), "1:4 2:1 3:1 4:4 5:0 6:0 7:1 8:1 9:4 10:4 11:4 12:4 13:4 14:4 15:1 16:7 17:4 18:4 19:4 20:1 21:140" },
        { typeof(TextMesh), "1:0 2:4 3:4 4:4 5:4 6:4 7:4 8:4 9:4 10:1 11:4 12:16" },
        { typeof(SpriteMask), "1:4 2:1 3:1 4:4 5:4 6:4 7:4 8:4" },
        { typeof(SortingGroup), "1:4 2:7 3:4 4:1" },
        { typeof(AudioSource), "18:1 1:1 2:1 3:1 4:1 5:1 6:1 7:4 8:4 9:4 10:4 11:4 12:4 13:4 14:4 15:4 16:4 17:4 19:4 20:4" },
        { typeof(Animator), "1:4 2:12 3:16 4:1 5:1 6:1 7:1 8:1 9:1 10:4 11:4 12:4 13:4 14:4 15:4" },
        { typeof(PhysicsMaterial2D), "1:4 2:4 3:7" },
        { typeof(Material), "2:0 3:0 4:4 5:1" },
    };

    /// <summary>All kinds of components that the layer has.</summary>
    public static IEnumerable<Type> ComponentTypes =>
        typeof(Component).Assembly.GetExportedTypes().Where(type => type.IsSubclassOf(typeof(Component)) && !type.IsAbstract);

    /// <summary>
    /// A public, concrete component added to the assembly of Component becomes a case by itself.
    /// Its members then have to survive the round trip or be named in one of the two sets above.
    /// </summary>
    public static TheoryData<Type> Components => [.. ComponentTypes];

    // The table of a game that was played before would add the values of its shaders.
    public PlatformKindTests()
    {
        GameSetup.Apply();
        // Shaders are added to the stage before Setup runs, so that Setup finds this table and not
        // one left by an earlier game.
        Stage.Current.AddShaders();
        RuntimeShaderUtilities.Setup();
    }

    public void Dispose() => _things.Dispose();

    /// <summary>
    /// Writes a new instance, with its default values, through the serializer of its type alone, so
    /// that the buffer holds just the fields. A default of variable length, such as a text, is
    /// therefore part of what is expected: another default gives another length.
    /// </summary>
    [Theory]
    [MemberData(nameof(Records))]
    public void RecordsLookTheSameForGood(Type type, string expected)
    {
        // A component needs a thing to sit on, while the two assets stand alone. The name has
        // seven letters, which agrees with the 3:7 in the row of PhysicsMaterial2D.
        Object instance = type.IsSubclassOf(typeof(Component)) ? new GameObject("thing").Add(type)
            : type == typeof(Material) ? new Material(Shader.Default)
            : new PhysicsMaterial2D { Name = "rubber!"[..7] };
        var writer = new SerializationWriter(256);

        SerializationMappings.GetObjectSerializer(type)!.SerializeDelegate!(instance, new SerializationTree(writer, _things.Database));

        SerializationReader reader = writer.GetReader();
        var fields = new List<string>();
        while (reader.InObject(reader.Length))
        {
            // A field is a tag, a length and that many bytes. For 1:12 at position 0 the two
            // reads, made from left to right, end at 8; going back to 4 lets IgnoreField take the
            // length 12 again and stop at 20, where the next tag begins.
            fields.Add($"{reader.ReadInt()}:{reader.ReadInt()}");
            reader.SetPosition(reader.GetPosition() - sizeof(int));
            reader.IgnoreField();
        }

        // The fields are compared as one string, so their order counts as well: AudioSource has to
        // begin with 18:1.
        Assert.Equal(expected, string.Join(' ', fields));
    }

    /// <summary>
    /// Gives the members the values that Another makes from their present ones, then compares the
    /// component and its loaded twin as two lists of text.
    /// </summary>
    [Theory]
    [MemberData(nameof(Components))]
    public void EverythingThatCanBeSetComesBack(Type type)
    {
        var thing = new GameObject("thing");
        // A thing has a transform from the start, so that one is taken when its type is tested.
        // Add is the last resort, for a part that is not there yet.
        Component component = thing.Transform.GetType() == type ? thing.Transform : thing.Get(type) ?? thing.Add(type);
        // Exceptions are looked up under the name of the tested type, even for an inherited
        // member, whereas Unused holds bare member names and applies to whichever type has them.
        List<Member> members = [.. TypeMembers.Of(type).All.Where(member => !Exceptions.Contains($"{type.Name}.{member.Name}") && !Unused.Contains(member.Name))];
        foreach (Member member in members)
        {
            // Null from Another leaves the member as it is, but it is still compared below.
            if (Another(member.Type, member.Get(component), thing) is { } value) member.Set(component, value);
        }

        // Read back only after the last Set, since a setter may limit its value or change another
        // member. What the component then reports is what has to return, and as text it outlasts
        // the stage that Load disposes.
        List<string> before = [.. members.Select(member => $"{member.Name} = {Show(member.Get(component))}")];

        GameObject loaded = _things.Load(_things.Save(thing))[0]!;

        Component? twin = loaded.Get(type);
        Assert.NotNull(twin);
        Assert.Equal(before, members.Select(member => $"{member.Name} = {Show(member.Get(twin))}"));
        // Equal members alone would not show that the reader had passed over part of the file.
        Assert.False(_things.HasSkipped);
    }

    /// <summary>
    /// Builds the chain sign, writing, word, dot: a RectTransform on a plain Transform, a second
    /// one on the first, and a plain Transform at the end.
    /// </summary>
    [Fact]
    public void ControlsHangOnThingsAndThingsOnControls()
    {
        var sign = new GameObject("sign");
        var writing = new GameObject("writing", sign.Transform).Add<RectTransform>();
        writing.SizeDelta = new Vector2(190, 50);
        var word = new GameObject("word", writing).Add<RectTransform>();
        word.AnchorMin = word.AnchorMax = new Vector2(1, 0);
        word.AnchoredPosition = new Vector2(-5, 7);
        var dot = new GameObject("dot", word).Transform;
        dot.LocalPosition = new Vector3(1, 2, 3);

        GameObject loaded = _things.Load(_things.Save(sign))[0]!;

        var newWriting = Assert.IsType<RectTransform>(loaded.Transform.GetChild(0));
        var newWord = Assert.IsType<RectTransform>(newWriting.GetChild(0));
        // The old word is read after Load has disposed its stage, so its getters have to work
        // without it. LocalPosition is compared too, to show where the control ends up and not
        // just which offset was read.
        Assert.Equal((word.AnchoredPosition, word.LocalPosition), (newWord.AnchoredPosition, newWord.LocalPosition));
        Assert.Equal(dot.LocalPosition, newWord.GetChild(0).LocalPosition);
    }

    /// <summary>
    /// Picks a test value by the exact type of the member. For value types the casts need a present
    /// value that is not null; a type with no line of its own ends in null, unless it is an enum.
    /// </summary>
    private static object? Another(Type type, object? present, GameObject thing)
    {
        if (type == typeof(bool)) return !(bool)present!;
        if (type == typeof(int)) return (int)present! + 3;
        // Keeps a setting with a range of 0 to 1 inside it: 0 becomes 0.25 and 1 becomes 0.75.
        // Infinity would stay infinite when halved, so it becomes 12, as float.MaxValue does.
        if (type == typeof(float)) return MathF.Abs((float)present!) < float.MaxValue ? (float)present / 2 + 0.25f : 12f;
        // The name of an existing layer, because text members include SortingLayerName.
        if (type == typeof(string)) return SortingLayer.Names[^1];
        if (type == typeof(Vector2)) return (Vector2)present! + new Vector2(0.5f, 0.25f);
        if (type == typeof(Vector3)) return (Vector3)present! + new Vector3(0.5f, 0.25f, 1);
        if (type == typeof(Quaternion)) return Quaternion.AboutZ(90);
        if (type == typeof(Rect)) return new Rect(0.25f, 0.25f, 0.5f, 0.5f);
        if (type == typeof(Color)) return new Color(0.2f, 0.4f, 1, 0.8f);
        if (type == typeof(LayerMask)) return LayerMask.Of(3, 31);
        if (type == typeof(Margins)) return new Margins(1, 2, 3, 4);
        if (type == typeof(ParticleRange)) return new ParticleRange(1, 2.5f);
        if (type == typeof(ParticleColor)) return new ParticleColor(Color.White, new Color(1, 0, 0.5f));
        if (type == typeof(AnimationCurve)) return AnimationCurve.Linear(0, 2, 3, 4);
        if (type == typeof(Gradient)) return Gradient.Between(Color.White, new Color(1, 0, 0, 0.5f));
        if (type == typeof(Vector2[])) return new Vector2[] { new(1, 2), new(3, 4), new(5, 7) };
        if (type == typeof(Vector3[])) return new Vector3[] { new(1, 2, 3), new(3, 4, 5) };
        if (type == typeof(PhysicsMaterial2D)) return new PhysicsMaterial2D { Name = "rubber", Bounciness = 0.5f };
        if (type == typeof(Mesh)) return new Mesh { Name = "patch", Vertices = [new(0, 0, 0), new(1, 0, 0), new(0, 1, 0)], Triangles = [0, 1, 2] };
        if (type == typeof(Material)) return new Material(Shader.Find("Sprites/Multiply")) { Name = "shade" };
        // References point at the thing itself or its own parts, so that their targets are saved
        // in the same file. GetOrAdd may add a part to the thing while members are still being
        // set.
        if (type == typeof(GameObject)) return thing;
        if (type == typeof(Transform)) return thing.Transform;
        if (type == typeof(Rigidbody2D)) return thing.GetOrAdd<Rigidbody2D>();
        if (type == typeof(Camera)) return thing.GetOrAdd<Camera>();
        // An enum takes the first value that differs from the present one; First throws if there
        // is none.
        return type.IsEnum ? Enum.GetValues(type).Cast<object>().First(value => !value.Equals(present)) : null;
    }

    /// <summary>
    /// Makes text of a value so that objects from two stages can be compared. Things and assets
    /// count by name and type alone, curves and gradients by their keys, which pass through the
    /// sequence arm. Text has an arm ahead of the sequences because a string is itself a sequence
    /// of characters.
    /// </summary>
    private static string Show(object? value) => value switch
    {
        null => "none",
        Object thing => $"{thing.Name} ({thing.GetType().Name})",
        AnimationCurve curve => Show(curve.Keys.Select(key => (key.time, key.value, key.inTangent, key.outTangent))),
        Gradient gradient => Show(gradient.Colors.Select(key => (key.color, key.time))) + Show(gradient.Alphas.Select(key => (key.alpha, key.time))),
        string text => text,
        System.Collections.IEnumerable all => $"[{string.Join(", ", all.Cast<object?>().Select(Show))}]",
        _ => value.ToString()!,
    };
}
