using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Matrix3x2 = System.Numerics.Matrix3x2;

namespace Content.Common;

/// <summary>Trembles over what is put into its socket, and then flings it out high. Food cooks meanwhile: bread comes out as toast.</summary>
[SavedLast]
public class Toaster : Behaviour, IMovesLook, IPutToRest
{
    private const float Shiver = 2.5f;
    private const float ShiverSpeed = 60;
    private const float SecondsPerSpin = 0.9f;

    /// <summary>So deep things stick in it. They leave it upwards, and never show before it.</summary>
    private const float Depth = 0.4f;

    public Socket? Slot;

    /// <summary>Just enough for one stage of cooking.</summary>
    public float Seconds = 4.1f;

    /// <summary>How fast things leave it: to one side or the other at most, and up.</summary>
    public Vector2 Speed = new(1.2f, 8.5f);

    /// <summary>Shown while it is on.</summary>
    public GameObject[] Hot = [];

    public AudioClip? StartSound;

    public AudioClip? EndSound;

    private float _left;

    LookParts IMovesLook.MovedParts => _left > 0 ? LookParts.Turn : LookParts.None;

    private Transform Look => Transform.GetChild(0);

    /// <summary>It starts by itself when something is put in, and again when it is tapped.</summary>
    public void SwitchOn()
    {
        if (_left > 0 || Slot is not { Count: > 0 }) return;

        _left = Seconds;
        this.Say(StartSound);
        Hot.SetActive(true);
        Slot.FirstHeld()?.Get<FoodItem>()?.StartCooking();
    }

    public void PutToRest() => Look.LocalRotation = Quaternion.Identity;

    protected override void WhenStarted()
    {
        Hot.SetActive(false);
        if (Slot.OrNull() is not { } slot) return;

        slot.Listen(TakeIn, LetOut);
        foreach (var thing in slot.elements) ListenTo(thing, true);
    }

    protected override void WhenFrame()
    {
        if (_left <= 0) return;

        _left = Slot is { Count: > 0 } ? _left - Time.Delta : 0;
        Look.LocalRotation = Quaternion.AboutZ(Shiver * MathF.Sin(_left * ShiverSpeed));
        if (_left > 0) return;

        Look.LocalRotation = Quaternion.Identity;
        Hot.SetActive(false);
        this.Say(EndSound);
        Look.PunchScale(new Vector3(-0.12f, 0.2f, 0), 0.4f, vibrato: 5);
        foreach (var thing in Slot!.elements.ToArray()) Lift(Slot, thing);
    }

    /// <summary>What designers have put in waits for a tap.</summary>
    private void TakeIn(Socket slot, SocketHandlerBase? thing)
    {
        ListenTo(thing, true);
        if (slot.IsBeingFilled) return;

        _left = 0;
        SwitchOn();
    }

    private void LetOut(Socket slot, SocketHandlerBase? thing)
    {
        ListenTo(thing, false);
        thing.OrNull()?.Get<FoodItem>()?.StopCooking();
    }

    /// <summary>A finger on what looks out of it means the toaster, too.</summary>
    private void ListenTo(SocketHandlerBase? thing, bool on)
    {
        if (thing.OrNull()?.Get<Draggable>() is not { } item) return;

        item.onPointerTap -= Answer;
        if (on) item.onPointerTap += Answer;
    }

    private void Answer(UpInputData touch) => SwitchOn();

    /// <summary>As fast as it will fly, but still behind the front.</summary>
    private void Lift(Socket slot, SocketHandlerBase thing) =>
        thing.TweenNumber(0, Depth, Depth / Speed.y, height => thing.Transform.DrawnShift = Matrix3x2.CreateTranslation(0, height)).Ease(Ease.Linear)
            .OnCompleted(() => FlingOut(slot, thing)).OnEnded(() => thing.OrNull()?.Transform.DrawnShift = null);

    private void FlingOut(Socket slot, SocketHandlerBase thing)
    {
        if (!slot.TryToRemove(thing, drop: false, supressErrors: true) || thing.Get<Draggable>() is not { } item) return;

        item.Transform.SetParent(null);
        item.Transform.LocalScale = Vector3.One;
        item.Transform.Position += new Vector3(0, Depth);
        if (item.Transform.ChildCount > 0) item.Transform.GetChild(0).TweenLocalTurn(Dice.Shared.Bool() ? 360 : -360, SecondsPerSpin, TurnMode.Full);
        item.BeginFall();
        if (item.draggableRigidbody2D is { } body) body.Velocity = Speed with { x = Dice.Shared.Float(-Speed.x, Speed.x) };
    }
}
