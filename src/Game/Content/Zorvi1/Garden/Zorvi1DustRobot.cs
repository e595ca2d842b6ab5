using Framework.Core;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>Drives straight on and turns at the edge of its area; a tap switches it on and off. Its picture looks to the left.</summary>
[SavedLast]
public class Zorvi1DustRobot : Behaviour
{
    private const int Headings = 359;

    public PolygonCollider2D? poly;
    public GameObject? spriteOn;
    public bool isOn;

    /// <summary>Its whole picture must be in the area; else it is enough that one of its colliders touches that.</summary>
    public bool checkBounds = true;

    public Collider2D?[] myColliders = [];
    public Vector2 speedInterval;

    /// <summary>It drives where the up axis of this points.</summary>
    [RequiredField]
    public Transform? axis;

    private Clickable? click;
    private SpriteRenderer? spriteRenderer;
    private int lastNumber;
    private float _speed;

    private bool HasReferences => poly != null && myColliders.Length > 0;

    private bool IsTouchingZone => poly.Holds(Transform, myColliders, checkBounds ? spriteRenderer : null);

    protected override void WhenStarted()
    {
        (click, spriteRenderer) = (Get<Clickable>(), Get<SpriteRenderer>());
        click?.onPointerTap += OnTapped;
        Switch(isOn);
    }

    protected override void WhenFrame()
    {
        if (!isOn || axis.OrNull() is not { } heading) return;
        var before = Transform.Position;

        // Whoever has put it outside, it finds its way back.
        var isLost = HasReferences && !IsTouchingZone;
        if (isLost) heading.SetRotation(((Vector2)(poly!.WorldBounds.center - before)).Heading);

        Transform.Move(heading.Up * (_speed * Time.Delta));
        if (isLost || IsTouchingZone)
        {
            spriteRenderer?.FlipX = heading.Up.x > 0;
            return;
        }

        Transform.Position = before;
        lastNumber = (lastNumber + Dice.Shared.Int(1, Headings)) % Headings; // any but the last
        heading.SetLocalRotation(lastNumber);
    }

    protected override void WhenDestroyed() => click?.onPointerTap -= OnTapped;

    private void OnTapped(UpInputData tap) => Switch(!isOn);

    private void Switch(bool on)
    {
        (isOn, _speed) = (on, Dice.Shared.Float(speedInterval));
        spriteOn.OrNull()?.SetActive(on);
    }
}
