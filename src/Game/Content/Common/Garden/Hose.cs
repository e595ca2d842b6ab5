using Framework.Core;

namespace Framework.Custom;

/// <summary>
/// A hose or a rope that sags and trails behind its ends. Others move those; it only keeps them out of the physics while a finger
/// has them, and hangs them up. Its links are made anew on every visit.
/// </summary>
public partial class Hose : Behaviour
{
    public LineEndStart Line_StartEnd = new();
    public RopeTypes Rope_Types;

    /// <summary>The end hangs on its hook whenever the room is entered.</summary>
    public bool StartSnapped;

    public bool CanRestOnFloor;
    public float Y_Floor = 0.5f;

    /// <summary>So many links.</summary>
    public int Courners;

    public float SeparationDistance;
    public float Width = 0.5f;
    public Color RopeColor;

    /// <summary>The hook.</summary>
    public Transform? draggableHoldZone;

    public Material? LineMaterial;

    /// <summary>Of each link, as are the next three.</summary>
    public float Mass = 1;

    public float LinearDrag = 1;
    public float AngDrag = 0.02f;
    public float GravityScale = 1;

    private readonly List<Clickable> _held = [];
    private Rigidbody2D? bodyLineStart;
    private Rigidbody2D? bodyLineEnd;
    private Clickable? draggableClickable1;
    private Clickable? draggableClickable2;
    private bool isInZone;

    public enum RopeTypes
    {
        /// <summary>Both ends can be taken.</summary>
        Free_To_Free = 0,

        /// <summary>It begins at its own object, and stays there.</summary>
        Free_To_Lock = 1,
    }

    /// <summary>While set, an end that is let go jumps to the hook.</summary>
    public bool IsInZone
    {
        set => isInZone = value;
    }

    protected override void WhenStarted()
    {
        draggableClickable1 = Line_StartEnd.Line_End!.Get<Clickable>();
        draggableClickable1?.onPointerDown += DraggableClickable_onPointerDown;
        draggableClickable1?.onPointerUp += DraggableClickable_onPointerUp;
        if (Rope_Types == RopeTypes.Free_To_Free) draggableClickable2 = Line_StartEnd.Line_Start!.Get<Clickable>();
        draggableClickable2?.onPointerDown += DraggableClickable2_onPointerDown;
        draggableClickable2?.onPointerUp += DraggableClickable2_onPointerUp;
        Setup_FreeFree_FreeLock();
    }

    protected override void WhenPhysicsStep()
    {
        if (CanRestOnFloor) UpdateRope();
    }

    protected override void WhenLateFrame() => UpdateLineRenderer();

    protected override void WhenDestroyed()
    {
        draggableClickable1?.onPointerDown -= DraggableClickable_onPointerDown;
        draggableClickable1?.onPointerUp -= DraggableClickable_onPointerUp;
        draggableClickable2?.onPointerDown -= DraggableClickable2_onPointerDown;
        draggableClickable2?.onPointerUp -= DraggableClickable2_onPointerUp;
    }

    private static void Stop(Rigidbody2D body) => (body.Type, body.Velocity, body.AngularVelocity) = (BodyType.Kinematic, Vector2.Zero, 0);

    private void DraggableClickable_onPointerDown(DownInputData inputData) => Take(draggableClickable1!, bodyLineEnd!);

    private void DraggableClickable_onPointerUp(UpInputData inputData) => Release(draggableClickable1!, bodyLineEnd!, Line_StartEnd.isKinematic2);

    private void DraggableClickable2_onPointerDown(DownInputData inputData) => Take(draggableClickable2!, bodyLineStart!);

    private void DraggableClickable2_onPointerUp(UpInputData inputData) => Release(draggableClickable2!, bodyLineStart!, Line_StartEnd.isKinematic1);

    private void Take(Clickable end, Rigidbody2D body)
    {
        if (!_held.Contains(end)) _held.Add(end);
        Stop(body);
    }

    private void Release(Clickable end, Rigidbody2D body, bool staysPut)
    {
        _held.Remove(end);
        body.Type = staysPut ? BodyType.Kinematic : BodyType.Dynamic;
        HoldElement(body);
    }

    private void HoldElement(Rigidbody2D rb2d)
    {
        if (!isInZone || draggableHoldZone == null) return;

        Stop(rb2d);
        rb2d.Transform.Position = draggableHoldZone.Position;
    }
}

/// <summary>The two ends. Each has a clickable and a body, the second also a hinge.</summary>
[Serializable]
public class LineEndStart
{
    public GameObject? Line_Start;

    /// <summary>It stays where it is let go.</summary>
    public bool isKinematic1;

    public GameObject? Line_End;
    public bool isKinematic2;
}
