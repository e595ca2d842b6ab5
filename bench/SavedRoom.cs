/*
 * Holds the data for the saving benchmark in two shapes: three components that sit together on a
 * scene object, and records with the same fields for MemoryPack. SavingBenchmark fills the
 * component records by reflection, matching fields by name. The types must agree too, except that
 * a reference in a component is an int in its record, for the identifier. A field added to a
 * component alone is left out of the records and makes the comparison uneven.
 */
using MemoryPack;

namespace Bench;

public enum Doneness
{
    /// <summary>
    /// Has the value 0, so it is what doneness and cooked start with.
    /// </summary>
    Raw,
    Cooked,
    Burnt,
}

/// <summary>Twenty fields, as a thing to pick up has them.</summary>
public class Carried : Behaviour
{
    public bool canDrag = true;
    public bool canThrow = true;
    public bool muteDrop;
    public int order = 5;
    public int pointer;
    public Doneness doneness;
    public float speed = 2.5f;
    public float bounce = 0.25f;
    public float snapTime = 0.3f;
    public Vector2 pivot = new(0.5f, 0.5f);
    public Vector2 offset;
    public Vector3 home;
    public Vector3 restScale = Vector3.One;
    public Quaternion restTurn = Quaternion.Identity;
    public Color tint = new(1, 0.9f, 0.8f, 1);
    public string category = "fruit";
    public int[] tags = [3, 5, 8];
    public GameObject? holder;
    public Eaten? food;
    /// <summary>
    /// Beyond the range of an int, so the record needs a long here too.
    /// </summary>
    public long touched = 1234567890123;

    /// <summary>
    /// MakeRoom sets the position before it adds this component, so thing 123 has its place (23, 2,
    /// 0) ready to be copied.
    /// </summary>
    protected override void WhenCreated() => home = Transform.LocalPosition;

    /// <summary>
    /// Replaces the initial true. MakeRoom assigns food only after adding the component, so a hook
    /// that runs during the adding finds null and sets false.
    /// </summary>
    protected override void WhenEnabled() => canDrag = food is not null;
}

/// <summary>Twenty fields, as something to eat has them.</summary>
public class Eaten : Behaviour
{
    public bool isEdible = true;
    public bool isLiquid;
    public bool isHot;
    public int bites = 3;
    public int bitesLeft = 3;
    public int mouthful = 1;
    public Doneness cooked;
    public float warmth = 20;
    public float cookTime = 8;
    public float burnTime = 15;
    public float coolTime = 30;
    public Color raw = Color.White;
    public Color done = new(0.8f, 0.6f, 0.4f, 1);
    public Color burnt = new(0.2f, 0.1f, 0.1f, 1);
    public Vector2 biteAt;
    public Vector2 crumbs;
    public string taste = "sweet";
    public float[] steps = [0, 0.5f, 1];
    /// <summary>
    /// In MakeRoom this points back to the component whose food is this one, so the references form
    /// a loop, and code that only followed them would not end.
    /// </summary>
    public Carried? carried;
    public Lit? light;
}

/// <summary>Twenty fields, as a thing that takes light has them.</summary>
public class Lit : Behaviour
{
    public bool isLit = true;
    public bool isStatic;
    public int layer = 2;
    public int priority;
    public float intensity = 1;
    public float radius = 4;
    public float falloff = 0.5f;
    public float flicker;
    public float minimum = 0.1f;
    public float maximum = 1.5f;
    public Color day = Color.White;
    public Color night = new(0.3f, 0.3f, 0.6f, 1);
    public Color lamp = new(1, 0.9f, 0.6f, 1);
    public Vector2 center;
    public Vector2 size = new(1, 2);
    public Vector3 position;
    public string label = "fridge";
    public int[] receivers = [1, 2];
    public GameObject? source;
    public Carried? carried;
}

/// <summary>The same things as plain data, with numbers for references.</summary>
[MemoryPackable]
public partial class ThingRecord
{
    /// <summary>
    /// Comes from the same database as the numbers in holder and source, so those can be matched
    /// with a thing's id.
    /// </summary>
    public int id;
    public string name = "";
    public Vector3 position;
    public Vector3 scale;
    public Quaternion rotation;
    public CarriedRecord carried = new();
    public EatenRecord eaten = new();
    public LitRecord lit = new();
}

[MemoryPackable]
public partial class CarriedRecord
{
    public bool canDrag;
    public bool canThrow;
    public bool muteDrop;
    public int order;
    public int pointer;
    public Doneness doneness;
    public float speed;
    public float bounce;
    public float snapTime;
    public Vector2 pivot;
    public Vector2 offset;
    public Vector3 home;
    public Vector3 restScale;
    public Quaternion restTurn;
    public Color tint;
    public string? category;
    /// <summary>
    /// Copy hands over the array itself, so the record shares it with its component instead of
    /// holding its own.
    /// </summary>
    public int[]? tags;
    public int holder;
    public int food;
    public long touched;
}

[MemoryPackable]
public partial class EatenRecord
{
    public bool isEdible;
    public bool isLiquid;
    public bool isHot;
    public int bites;
    public int bitesLeft;
    public int mouthful;
    public Doneness cooked;
    public float warmth;
    public float cookTime;
    public float burnTime;
    public float coolTime;
    public Color raw;
    public Color done;
    public Color burnt;
    public Vector2 biteAt;
    public Vector2 crumbs;
    public string? taste;
    public float[]? steps;
    public int carried;
    public int light;
}

[MemoryPackable]
public partial class LitRecord
{
    public bool isLit;
    public bool isStatic;
    public int layer;
    public int priority;
    public float intensity;
    public float radius;
    public float falloff;
    public float flicker;
    public float minimum;
    public float maximum;
    public Color day;
    public Color night;
    public Color lamp;
    public Vector2 center;
    public Vector2 size;
    public Vector3 position;
    public string? label;
    public int[]? receivers;
    public int source;
    public int carried;
}
