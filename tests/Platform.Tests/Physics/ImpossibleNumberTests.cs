/*
 * Gives extreme numbers to the public settings of physics parts and checks that an uninvolved body
 * goes on falling. Reflection finds the settings of each kind, Spread turns a number into values
 * of the setting's type, and PartOf finds or adds the part on the odd body. Each value gets a
 * stage of its own, so a world spoilt by one cannot affect the next.
 */
namespace Platform.Tests.Physics;

/// <summary>Whatever number a setting is given, the steps go on for everybody else.</summary>
public sealed class ImpossibleNumberTests
{
    /// <summary>
    /// Near 3e38 doubling or squaring overflows a float, and 1e-38 lies below the smallest normal
    /// one.
    /// </summary>
    private static readonly float[] s_numbers = [3e38f, -3e38f, 1e20f, 9e6f, 1e5f, 9999, 3000, 1e-38f, float.PositiveInfinity, float.NaN];

    public static TheoryData<Type> Kinds =>
    [
        typeof(Transform), typeof(Rigidbody2D), typeof(BoxCollider2D), typeof(CircleCollider2D), typeof(CapsuleCollider2D),
        typeof(PolygonCollider2D), typeof(EdgeCollider2D), typeof(HingeJoint2D), typeof(DistanceJoint2D), typeof(TargetJoint2D),
        typeof(AreaEffector2D), typeof(SurfaceEffector2D), typeof(PhysicsMaterial2D),
    ];

    [Theory]
    [MemberData(nameof(Kinds))]
    public void NoNumberStopsTheStep(Type kind)
    {
        // Collects complaints over the whole run; lesser ones may come, but a line at error level
        // fails the test at the end.
        var told = Complaints.Expect("");
        foreach (var setting in kind.GetProperties().Where(static property => property.SetMethod is { IsPublic: true }))
        {
            foreach (var value in s_numbers.SelectMany(number => Spread(number, setting.PropertyType)))
            {
                using var stage = new Stage();
                Box("floor", new Vector2(0, -0.5f), new Vector2(40, 1));
                var odd = Body("odd", new Vector2(0, 0.5f));
                // Overlaps the top of the odd body by 0.1, so the two touch from the start.
                Body("neighbour", new Vector2(0.2f, 1.4f));
                var bystander = Body("bystander", new Vector2(15, 0.8f));
                var part = PartOf(odd, kind);
                // One frame with ordinary values comes first, so the number changes a part already
                // in use.
                stage.RunFrame(0.04f);

                setting.SetValue(part, value);
                for (var frame = 0; frame < 10; frame++) stage.RunFrame(0.04f);

                var place = bystander.Transform.Position;
                // The bystander starts 0.3 above the floor and has to fall, so a y still at 0.8
                // means the steps stood still.
                Assert.True(float.IsFinite(place.x + place.y) && place.y != 0.8f, $"{setting.Name} = {value}: the bystander is at {place}.");
            }
        }

        Assert.DoesNotContain(told, static line => line.StartsWith($"{LogLevel.Error}", StringComparison.Ordinal));
    }

    /// <summary>
    /// Types not named here give no values, so such settings are passed over.
    /// </summary>
    private static object[] Spread(float number, Type type) =>
        type == typeof(float) ? [number]
        : type == typeof(Vector2) ? [new Vector2(number, 1), new Vector2(number, number)]
        : type == typeof(Vector3) ? [new Vector3(number, 1, 1), new Vector3(number, number, 1)]
        : type == typeof(Quaternion) ? [new Quaternion(0, 0, number, 1)]
        : type == typeof(Vector2[]) ? [new Vector2[] { new(0, 0), new(number, 0), new(1, number), new(0.5f, 0.5f), new(0, 1) }]
        : [];

    private static object PartOf(GameObject thing, Type kind)
    {
        var box = thing.Get<BoxCollider2D>()!;
        if (kind == typeof(PhysicsMaterial2D)) return box.Material = new PhysicsMaterial2D();

        var part = thing.Get(kind) ?? thing.Add(kind);
        // Motor and limits are switched on, or their numbers would have no effect.
        if (part is HingeJoint2D hinge) hinge.UsesMotor = hinge.UsesLimits = true;
        (box.UsedByEffector, box.IsTrigger) = (part is Effector2D, part is AreaEffector2D);
        return part;
    }

    private static GameObject Body(string name, Vector2 place)
    {
        var thing = Box(name, place, Vector2.One);
        thing.Add<Rigidbody2D>();
        return thing;
    }

    private static GameObject Box(string name, Vector2 place, Vector2 size)
    {
        var thing = new GameObject(name);
        thing.Transform.Position = place;
        thing.Add<BoxCollider2D>().Size = size;
        return thing;
    }
}
