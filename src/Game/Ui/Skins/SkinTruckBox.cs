using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Core.Skins;

/// <summary>A parcel of the truck. Thrown out, it soon opens by itself; one that is found lying about opens at a tap.</summary>
[RunOrder(1)] // Its draggable must have begun before it is switched off, or it would begin in mid-flight and stop there.
public class SkinTruckBox : Behaviour, IPutToRest
{
    private const float SecondsAtRest = 1.5f;
    private const float SecondsShaking = 1;

    public FrameworkEvent Opened = new();

    /// <summary>Twice the force with which it is thrown, at least and at most.</summary>
    public Vector2 throwVelocityMin;

    public Vector2 throwVelocityMax;

    /// <summary>The game that has sent it.</summary>
    [Saved] private string? id;

    /// <summary>Where it is unpacked; none while it is in the truck.</summary>
    [Saved] private string? room;

    [Saved] private Sprite?[]? icons;

    private Rigidbody2D? rb;
    private Draggable? draggable;

    public event Action? OnOpen;

    private bool IsInTruck => string.IsNullOrEmpty(room);

    public void LaunchAs(string gameId, Room unboxRoom, Sprite?[] skinsIcons)
    {
        if (!Enabled || !IsInTruck) return;

        Log.Info($"LaunchAs from {gameId} go to room {unboxRoom} skins: {skinsIcons.Length}");
        (id, room, icons) = (gameId, unboxRoom.Name, skinsIcons);
        SkinsManager.Append(SkinsManager.KEY_SKINTRUCK_DELIVERED, id);

        // The truck is no part of the room, but its parcel is saved wherever it flies or lies.
        this.SetNullParent();
        if (ManagerRunner.FindManager<RoomManager>()?.CurrentRoom?.SaveScene is { } scene) GameObject.MoveToScene(scene);
        draggable!.Enabled = true;
        draggable.BeginFall();
        rb!.Type = BodyType.Dynamic;
        rb.AddForce(Dice.Shared.Point(throwVelocityMin, throwVelocityMax) / 2);
        Transform.ShakeRotation(new Vector3(0, 0, 20), SecondsShaking).Delay(SecondsAtRest);

        // By the clock, since a finger that picks it up straightens it, and so cuts the shake short.
        CallLater(nameof(ShakeComplete), SecondsAtRest + SecondsShaking);
    }

    /// <summary>Between two rooms it stays shut, and waits for a tap. Behind an open book it waits until it is seen.</summary>
    public void ShakeComplete()
    {
        if (Overlays.IsRoomCovered) CallLater(nameof(ShakeComplete), SecondsAtRest);
        else if (ManagerRunner.FindManager<RoomManager>() is not { IsChangingRoom: true }) Open();
    }

    public void OnTapped(UpInputData inputData) => Open();

    public void PutToRest() => Transform.LocalRotation = Quaternion.Identity;

    protected override void WhenCreated()
    {
        if (IsInTruck && Get<Rigidbody2D>() is { } body) body.Type = BodyType.Kinematic;
    }

    protected override void WhenStarted()
    {
        (draggable, rb) = (Get<Draggable>(), Get<Rigidbody2D>());
        if (draggable is null || rb is null)
        {
            Log.Error($"No {(draggable is null ? nameof(Draggable) : nameof(Rigidbody2D))} found on <b>{Name}</b>!", this);
            Enabled = false;
            return;
        }

        draggable.onPointerTap += OnTapped;
        if (IsInTruck) draggable.Enabled = false;
    }

    protected override void WhenDestroyed()
    {
        if (draggable is not null) draggable.onPointerTap -= OnTapped;
    }

    private void Open()
    {
        if (IsLeaving || ManagerRunner.FindManager<SkinsManager>() is not { IsAtWork: true } skins) return;

        var icon = GetBelow<SpriteRenderer>()?.Sprite;
        if (string.IsNullOrEmpty(id) || string.IsNullOrEmpty(room) || icon == null || icons is null)
        {
            Log.Error($"Something went wrong with the SkinTruckBox <b>{Name}</b>. id: {id}, room: {room}, icon: {icon}, icons: {icons?.Length.ToString() ?? "null"}.", this);
        }

        GameObject.HideFlags = DoNotSave;
        Destroy(GameObject);
        skins.GiveTruckSkin(id, room, icon, icons);
        SkinsManager.Append(SkinsManager.KEY_SKINTRUCK_COLLECTED, id);
        if (!string.IsNullOrEmpty(room)) skins.SaveLastReceivedRoom(room);
        EventPair.Raise(OnOpen, Opened);
    }
}
