using System.Collections;
using Framework.Core.Managers;
using Framework.Core.Sockets;

namespace Framework.Core;

/// <summary>
/// A door, an arrow, a way to another room. It is taken by a tap, or by carrying something into it, and what the player
/// holds at that moment comes along. A finger that slides over it only slides the view.
/// </summary>
public class RoomNavigator : NavigatorBase, IPutToRest
{
    private const float clickDelayDuration = 0.25f;

    /// <summary>So long something must be held in the door.</summary>
    private const float DragDelay = 1;

    public Room? goToRoom;

    /// <summary>The view starts at <see cref="startLocation"/>, and not where the room has it.</summary>
    public bool overrideRoomStartLocation = true;

    /// <summary>From 0 (left) to 1.</summary>
    public float startLocation;

    protected SaveManager? saveManager;
    protected InputManager? inputManager;
    protected Zone? zone;
    protected Clickable? clickable;

    /// <summary>The room it stands in.</summary>
    protected Room? currentRoom;

    /// <summary>What the player held when he set out.</summary>
    protected IInput[] savedInputs = [];

    private readonly List<Draggable> _heldInside = [];
    private float _heldSince;
    private bool _isTapped;
    private bool _hasSetOut;

    public RoomManager? RoomManager { get; set; }

    /// <summary>It was tapped, or something is held in it, and it will set out unless that is taken back.</summary>
    public bool IsAboutToSetOut => IsCallPending(nameof(Navigate));

    /// <summary>How long something has been held in it: from 0 to 1, when it sets out.</summary>
    public float HeldShare => _heldInside.Count == 0 ? 0 : MathF.Min((Time.Now - _heldSince) / DragDelay, 1);

    /// <summary>Sets out in a moment.</summary>
    public void LoadRoom() => LoadRoom(clickDelayDuration);

    public void LoadRoom(float customDelay)
    {
        CancelLoadRoom();
        CallLater(nameof(Navigate), customDelay);
    }

    public void CancelLoadRoom() => CancelCall(nameof(Navigate));

    public override void Navigate()
    {
        // A finger that rests may slide yet. What has been held in the door for long enough does not wait for it.
        if (_isTapped && HeldShare < 1 && inputManager is { CanSlide: true } && clickable!.IsPressed)
        {
            CallLater(nameof(Navigate), 0);
            return;
        }

        if (managerRunner != null)
        {
            managerRunner.StartRoutine(IE_PrepareRoomChange());
            return;
        }

        Log.Error("Could not start coroutine IE_PrepareRoomChange because there is no ManagerRunner!", this);
        WaitForTap();
    }

    /// <summary>Changes rooms at once.</summary>
    public void GoToRoom()
    {
        if (!CheckForErrors() || RoomManager is not { } rooms)
        {
            WaitForTap();
            return;
        }

        // By name: a door that comes out of a save may have a copy of the room's description.
        rooms.GoToRoom(goToRoom!.Name, overrideRoomStartLocation ? startLocation : -1);
        _hasSetOut = rooms.NextRoom is not null;
        if (!_hasSetOut) WaitForTap();
    }

    public virtual void AddToTransferList(IInput input) => savedInputs = [.. savedInputs, input];

    public virtual void RemoveFromTransferList(IInput input) => savedInputs = [.. savedInputs.Where(saved => !ReferenceEquals(saved, input))];

    public virtual void ClearItemsTransferList() => savedInputs = [];

    /// <summary>Saved while it is off, it could never be tapped again.</summary>
    void IPutToRest.PutToRest()
    {
        if (clickable != null) clickable.Enabled = true;
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        if (managerRunner is null) return;

        RoomManager = managerRunner.GetManager<RoomManager>();
        if (RoomManager is null)
        {
            Log.Error($"{GetType()} could not find room manager on {Name}. Find a framework dev!", this);
            return;
        }

        currentRoom = RoomManager.CurrentRoom;
        RoomManager.OnRoomLeaving += RoomManager_OnRoomLeaving;
        RoomManager.OnStayed += RoomManager_OnStayed;
        managerRunner.FillManager(ref saveManager);
        managerRunner.FillManager(ref inputManager);
        clickable = Get<Clickable>();
        if (clickable is not null)
        {
            clickable.shouldIgnoreBackground = false;
            clickable.onPointerDown += Clickable_onPointerDown;
            clickable.onPointerSlid += TakeTapBack;
        }
        else if (Get<Button>() is null) Log.Warning($"{GetType()} no clickable on {Name}!", this);

        // Without a zone nothing can be carried into it.
        zone = Get<Zone>();
        if (zone is not null)
        {
            zone.onDraggableEnter += Zone_onDraggableEnter;
            zone.onDraggableStay += Zone_onDraggableStay;
            zone.onDraggableExit += Zone_onDraggableExit;
        }
    }

    protected override void WhenDestroyed()
    {
        if (RoomManager is not null)
        {
            RoomManager.OnRoomLeaving -= RoomManager_OnRoomLeaving;
            RoomManager.OnStayed -= RoomManager_OnStayed;
        }

        base.WhenDestroyed();
    }

    protected virtual void Clickable_onPointerDown(DownInputData inputData)
    {
        _isTapped = true;
        clickable!.Enabled = false;
        KillTweens();
        PunchScale();
        LoadRoom();
    }

    protected virtual void Zone_onDraggableEnter(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!draggableEventData.draggable.WasDragged || draggableEventData.draggable.IsHeldToSomebody || _heldInside.Contains(draggableEventData.draggable)) return;

        if (_heldInside.Count == 0) _heldSince = Time.Now;
        _heldInside.Add(draggableEventData.draggable);
        CallLater(nameof(Navigate), DragDelay);
        if (draggableEventData.draggable.draggableRigidbody2D.OrNull() is { } body) body.Type = BodyType.Dynamic;
    }

    /// <summary>What stood in the door before it was picked up never enters it. And whoever is fed or dressed before the door keeps it shut.</summary>
    private void Zone_onDraggableStay(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!draggableEventData.draggable.IsHeldToSomebody) Zone_onDraggableEnter(zoneEventData, draggableEventData);
        else if (_heldInside.Contains(draggableEventData.draggable)) Zone_onDraggableExit(zoneEventData, draggableEventData);
    }

    protected virtual void Zone_onDraggableExit(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        // Another finger may still hold something in the door, or have tapped it.
        _heldInside.RemoveAll(item => item == null || item == draggableEventData.draggable);
        if (_heldInside.Count == 0 && !_isTapped) CancelLoadRoom();
    }

    /// <summary>The finger slides the view, so it leads nowhere. What is held in the door meanwhile goes through all the same.</summary>
    private void TakeTapBack()
    {
        if (!_isTapped || _hasSetOut) return;

        CancelLoadRoom();
        WaitForTap();
        if (_heldInside.Count > 0) CallLater(nameof(Navigate), MathF.Max(0, DragDelay - (Time.Now - _heldSince)));
    }

    protected virtual IEnumerator IE_PrepareRoomChange()
    {
        LetGoOfAll();
        yield return Wait.FrameEnd;

        if (this != null) GoToRoom();
    }

    /// <summary>Has the player let go of everything, and remembers what it was.</summary>
    private protected void LetGoOfAll()
    {
        if (inputManager is null) return;

        foreach (var input in inputManager.GetInputs()) AddToTransferList(input);
        inputManager.DropAllInputs();
    }

    protected virtual void RoomManager_OnRoomLeaving(Room room)
    {
        if (!_hasSetOut || RoomManager is not { NextRoom: { } next }) return;

        _hasSetOut = false;
        SendAhead(next);
    }

    private void RoomManager_OnStayed()
    {
        if (!_hasSetOut) return;

        _hasSetOut = false;
        WaitForTap();
    }

    /// <summary>Sends what the player held to the room he is really entering, which a later wish may have changed.</summary>
    private void SendAhead(Room next)
    {
        if (currentRoom is not { } from || next.menuPreset != MenuPreset.GamePlay || !from.RoomSaver.CanMoveTo(next.Name)) return;

        // Where no door leads from here, there is a mat only for what comes out of the main menu.
        var origin = next.Name == goToRoom.OrNull()?.Name ? from : RoomManager!.FindRoom(Room.RoomTypes.MainMenu) ?? from;
        foreach (var input in savedInputs)
        {
            // It may have gone with another one that held it.
            if (input.OrNull() is not Draggable item) continue;

            // Eaten up behind the curtain, or covered by others in its tin, it stays, and comes back here or at home.
            if (!item.GameObject.IsActive || item.Transform.LocalScale == Vector3.Zero) continue;

            // A finger may only have rested on it, and what a socket holds on to stays.
            if (item.Get<SocketHandlerBase>()?.DiscardFromCurrentSocket(drop: false) == false) continue;

            item.GameObject.Add<GoToSpawnPoint>().spawnFromRoom = origin;
            item.Transform.KillTweens();
            from.RoomSaver.MoveGameObjectToRoom(item.GameObject, next);
        }
    }

    /// <summary>It has led nowhere and can be tried again.</summary>
    private protected void WaitForTap()
    {
        savedInputs = [];
        _isTapped = false;
        if (clickable != null) clickable.Enabled = true;
    }

    private protected virtual bool CheckForErrors()
    {
        if (goToRoom != null) return true;

        Log.Warning($"{GetType()} {Name} room to load is null.", this);
        return false;
    }
}
