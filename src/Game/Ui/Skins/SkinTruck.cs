using Framework.Core.Managers;

namespace Framework.Core.Skins;

/// <summary>Drives in from the left end of the room, throws out a parcel for each sister game that is due, and drives off.</summary>
public class SkinTruck : Behaviour
{
    private const int maxBoxes = 3;

    /// <summary>Units a second.</summary>
    private const float Speed = 5;

    /// <summary>The view looks so far behind the place where it stops.</summary>
    private const float ViewBehind = 4;

    /// <summary>So far beyond the room's end it is neither seen nor heard.</summary>
    private const float FarAway = 20;

    private const float WindowTravel = 0.66f;

    /// <summary>Where it stops.</summary>
    public float targetXPosition;

    [Saved] private Transform? tWindow = null;
    [Saved] private Transform? tWheelFront = null;
    [Saved] private Transform? tWheelBack = null;
    [Saved] private Transform? tBody = null;
    [Saved] private Transform? tBoxParent = null;
    [Saved] private AudioClip? truckHorn1 = null;
    [Saved] private AudioClip? truckHorn2 = null;
    [Saved] private AudioClip? truckBreak = null;
    [Saved] private AudioClip? truckEngine = null;

    /// <summary>All parcels that it can carry. Those that are not due ride along.</summary>
    [NotSaved]
    public SkinTruckLoad[] load = [];

    /// <summary>Seconds before the view turns to it.</summary>
    public float delay;

    /// <summary>One look of each game that is due.</summary>
    public SkinData[]? ids;

    private RoomManager? roomManager;
    private AudioController? engine;
    private Tween _viewSlide;

    /// <summary>Its parcels lie in the room.</summary>
    public bool HasUnloaded { get; private set; }

    /// <summary>Nobody would see it come behind an open book. And what is in a hand would be taken along with the view, maybe into a door.</summary>
    public void ShowRoad()
    {
        if (Overlays.IsRoomCovered || Stage.Current.Input.Touches.Count > 0) CallLater(nameof(ShowRoad), delay);
        else _viewSlide = roomManager!.TweenCamera(targetXPosition - ViewBehind, sendEvents: false, duration: 1).OnStep(StayWithHand).OnEnded(StartTruck);
    }

    public void StartTruck()
    {
        if (IsLeaving || roomManager!.CurrentRoom is not { } room) return;

        Transform.Position = Transform.Position with { x = room.LeftLimit };
        tWindow!.LocalPosition = new Vector3(0, -Dice.Shared.Float(0, WindowTravel));
        var seconds = DriveTo(targetXPosition, StopTruck);
        SoundManager.GetSoundManager()?.Play(truckHorn1);
        CallLater(nameof(PlaySoundBreak), MathF.Max(seconds - 1, 0));
    }

    public void AnimateTruck()
    {
        KeepStill();
        tBody!.ShakePosition(new Vector3(0, 0.05f), 0.5f).Ease(Ease.Linear).Loop();
        foreach (var wheel in new[] { tWheelFront!, tWheelBack! }) wheel.TweenLocalTurn(-360, 0.5f, TurnMode.AddLocally).Ease(Ease.Linear).Loop();
        engine = this.KeepSound(truckEngine, loops: true);
        engine?.Play();
    }

    public void PlaySoundBreak() => this.PlayHere(truckBreak);

    public void StopTruck()
    {
        KeepStill();
        engine.OrNull()?.FadeOut(1);
        CallLater(nameof(Unload), 1);
    }

    public void Unload()
    {
        HasUnloaded = true;
        foreach (var skin in ids!.Take(maxBoxes))
        {
            // All that was bought comes in one parcel.
            var wasBought = false;
            foreach (var entry in load.Where(entry => entry.gameId == skin.gameBundleID && entry.box != null))
            {
                wasBought |= Launch(entry, skin) && entry.type == SkinTruckLoad.LoadType.Bought;
            }

            if (wasBought) break;
        }

        CallLater(nameof(ExitTruck), 1);
    }

    public void ExitTruck()
    {
        DriveTo((roomManager!.CurrentRoom?.RightLimit ?? targetXPosition) + FarAway, FinishAnimation);
        this.PlayHere(truckHorn2);
    }

    public void FinishAnimation() => Destroy(GameObject);

    protected override void WhenStarted()
    {
        if (ids is not { Length: > 0 } || (roomManager = ManagerRunner.FindManager<RoomManager>()) is null)
        {
            Destroy(GameObject);
            return;
        }

        CallLater(nameof(ShowRoad), delay);
        load = [.. load.Where(static entry => !string.IsNullOrEmpty(entry.gameId) && entry.box != null).Select(Loaded)];
    }

    protected override void WhenDestroyed() => _viewSlide.RemoveEnded(StartTruck).Kill();

    /// <summary>Picked up while the view turns, a thing would still be taken into a door.</summary>
    private void StayWithHand()
    {
        if (ManagerRunner.FindManager<InputManager>()?.GetInputs().Any(static held => held is DraggableBase { IsCarried: true }) == true) _viewSlide.Kill();
    }

    /// <summary>An entry of this truck's own, with a real parcel in place of the template.</summary>
    private SkinTruckLoad Loaded(SkinTruckLoad entry)
    {
        var box = Copy(entry.box!, tBoxParent);
        box.Transform.LocalPosition = Vector3.Zero;
        return new SkinTruckLoad { type = entry.type, gameId = entry.gameId, icons = entry.icons, room = entry.room, box = box };
    }

    /// <returns>How many seconds that takes.</returns>
    private float DriveTo(float x, TweenCallback whenThere)
    {
        var seconds = MathF.Abs(x - Transform.Position.x) / Speed;
        Transform.KillTweens();
        Transform.TweenMoveX(x, seconds).OnCompleted(whenThere);
        AnimateTruck();
        return seconds;
    }

    private void KeepStill()
    {
        foreach (var part in new[] { tBody!, tWheelFront!, tWheelBack! }) part.KillTweens();
    }

    private bool Launch(SkinTruckLoad entry, SkinData skin)
    {
        var (room, icons) = (entry.room, entry.icons);
        if (entry.type == SkinTruckLoad.LoadType.Bought)
        {
            (room, icons) = (Array.FindLast(roomManager!.Rooms, room => room?.Name == skin.originalRoomName), [.. ids!.Select(static due => due.previewIcon)]);
            if (room is null) Log.Warning($"{GetType().FullName} Can not take skins to null room with name: {skin.originalRoomName}", this);
        }
        else if (entry.type != SkinTruckLoad.LoadType.Gifts)
        {
            Log.Error($"{GetType().FullName} truck load type not defined! Truck will do nothing.", this);
            return false;
        }

        if (room is not null) entry.box!.LaunchAs(entry.gameId, room, icons);
        return room is not null;
    }

    [Serializable, NotSaved]
    public class SkinTruckLoad
    {
        public LoadType type;
        public string gameId = "";

        /// <summary>What the parcel shows when it is unpacked.</summary>
        public Sprite?[] icons = [];

        /// <summary>Where it is unpacked. A gift without one stays in the truck.</summary>
        public Room? room;

        public SkinTruckBox? box;

        public enum LoadType
        {
            Gifts = 0,

            /// <summary>Its room and its pictures are those of the looks that are due.</summary>
            Bought = 1,
        }
    }
}
