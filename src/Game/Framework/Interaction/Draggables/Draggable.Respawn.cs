using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Core;

/// <summary>
/// Being used up and coming back. An eaten apple is only hidden; after a while it returns to the bowl it belongs to, to
/// another one if that is full, or waits until there is room.
/// </summary>
public sealed partial class Draggable
{
    /// <summary>Seconds until it looks again whether the thing is back in which it belongs.</summary>
    private const float RespawnAfterHome = 0.5f;

    private bool _isUsedUp;
    private bool _hadHome;
    private Tween _growth;

    /// <summary>Uses the item up.</summary>
    /// <param name="forever">It never comes back.</param>
    /// <param name="scaleDown">Its picture is made to grow again when it comes back.</param>
    /// <param name="deactivate">It is hidden until then.</param>
    public void DestroyMe(bool forever, bool scaleDown, bool deactivate)
    {
        CancelCall(nameof(TryToRespawn));
        if (ManagerRunner.FindManagerRunner() is { } runner)
        {
            if (runner.GetManager<InputManager>() is not { } input)
            {
                Log.Error($"{GetType().FullName} could not find input manager. Find a framework dev! Obj: {Name}", this);
                return;
            }

            input.DropInput(this);
            EndFall();
        }

        forever |= destroyForever;
        _isUsedUp = forever || originalParent is not null;

        // A bin goes on showing it.
        if (_isUsedUp && (forever || deactivate)) this.LeaveTrace();

        if (forever) Destroy(GameObject);
        else if (originalParent is null) Log.Warning($"{GetType().FullName} can not respawn: no original parent for {GameObject}", this);
        else Hide(originalParent, scaleDown, deactivate);

        OnDestroyed(this);
    }

    /// <summary>Goes on waiting for an item that was used up when the room was last left.</summary>
    public void CheckIfShouldRespawn()
    {
        if (isRespawning && !IsCallPending(nameof(TryToRespawn))) CallLater(nameof(TryToRespawn), respawnInterval);
    }

    public void TryToRespawn()
    {
        isRespawning = true;
        if (Get<DraggableSocketHandler>() is { InSocket: true } handler)
        {
            this.LeaveTrace();
            handler.DiscardFromCurrentSocket(drop: false);
        }

        CancelCall(nameof(TryToRespawn));
        LookForHome();
        var home = originalParent?.StoredComponent as IHoldGameObject;
        if (IsUsedUp(home as Component))
        {
            // The pot lies small in a bin.
            CallLater(nameof(TryToRespawn), RespawnAfterHome);
            return;
        }

        Log.Info($"{GetType().FullName}## Try to respawn: {Name}", this);
        if (home is Socket place && !place.IsHoldingMe(GameObject) && DraggableSocketHandler.FindWearer(place) is { } wearer && !CanBePutOn(place))
        {
            // What somebody has put on instead stays on, and this lies beside them.
            Transform.Position = place.Transform.Position;
            Reappear(wearer);
            return;
        }

        if (home is not null)
        {
            Log.Info("first check if we aren't already in the correct parent (e.g. food item will remain in socket when destroyed).", this);
            if (home.IsHoldingMe(GameObject))
            {
                Enable();
                FinishRespawn();
                return;
            }

            Log.Info("check if can respawn in original parent ", this);
            if (home.CanHold(GameObject))
            {
                ReturnTo(home);
                return;
            }
        }

        Log.Info("if not cycle through respawn ids to find a valid socket", this);
        if (FindFreeHolder() is { } free)
        {
            ReturnTo(free);
        }
        else if (home is null && !FurtherHolders.Any())
        {
            Reappear();
        }
        else
        {
            Log.Info("can't respawn in original nor in respawn parents so we need to wait until a socket is free", this);
            ToggleRespawnListeners(true);
            if (home is null) CallLater(nameof(TryToRespawn), respawnInterval);
        }
    }

    /// <summary>Shows the item again and lets it grow to its size.</summary>
    public void Enable()
    {
        if (_isUsedUp && !isRespawning && FindRoomManager() is { CurrentRoom: { } room } rooms)
        {
            room.RemoveFromDestroyList(Identifier(rooms));
        }

        isRespawning = _isUsedUp = false;
        ToggleRespawnListeners(false);
        CancelCall(nameof(TryToRespawn));
        Enabled = true;
        GameObject.SetActive(true);
        if (Body is { } body) body.Simulated = true;

        // As one of the item's own tweens it gives way when a socket wants another size.
        TransformScale(1, respawnScaleDuration, 0, null, null);
        if (Transform.ChildCount > 0) GrowLook(Transform.GetChild(0));
    }

    /// <summary>Has the item hear when a place becomes free, or no longer.</summary>
    public void ToggleRespawnListeners(bool add)
    {
        foreach (var holder in respawnParentsIdentifiers) Listen(holder?.StoredComponent as Socket, add);
        if (originalParent?.StoredComponent is not Socket home) return;

        Listen(home, add);
        home.OnEnabled -= Socket_OnEnabled;
        if (add) home.OnEnabled += Socket_OnEnabled;
    }

    /// <summary>A place has become free: soon it tries again.</summary>
    public void RespawnInOriginalSocket()
    {
        var home = originalParent?.StoredComponent as Socket;
        if (home?.CanHold(GameObject) != true && FindFreeHolder() is null) return;

        ToggleRespawnListeners(false);
        CancelCall(nameof(TryToRespawn));
        CallLater(nameof(TryToRespawn), respawnAfterSocketAvailable);
    }

    public override void PutToRest()
    {
        _growth.Kill();
        _roll.Kill(complete: true);
        _glide.Kill(complete: true);

        // What is used up waits where it was put, also out of sight.
        if (!_isUsedUp) base.PutToRest();
    }

    /// <summary>It was used up, and nothing has it come back: earlier versions could carry it into another room like that.</summary>
    internal bool IsForgotten => !GameObject.IsActive && !isRespawning && !IsInSocket && Transform.ChildCount > 0 && Transform.GetChild(0).LocalScale == Vector3.Zero;

    /// <summary>Whether the place that it comes back to is a part of the thing.</summary>
    internal bool BelongsIn(Component thing)
    {
        LookForHome();
        return originalParent?.StoredComponent?.Transform.IsChildOf(thing.Transform) == true;
    }

    private static bool IsUsedUp(Component? home)
    {
        for (var part = home.OrNull()?.Transform; part is not null; part = part.Parent)
        {
            if (part.Get<Draggable>() is { } holder && (holder._isUsedUp || holder.isRespawning)) return true;
        }

        return false;
    }

    private bool CanBePutOn(Socket place) =>
        place.CanHold(GameObject) && !place.elements.Exists(worn => Get<IWornWithOthers>()?.TakesOff(worn) ?? true);

    /// <summary>It belongs to this room, even if its bowl has been carried off; or to somebody from the main menu, where he is no more.</summary>
    private bool IsAtHome => FindRoomManager() is { CurrentRoom: { } room } rooms
        && (room.RoomSaver.IsFromHere(Identifier(rooms)) || rooms.FindRoom(Room.RoomTypes.MainMenu)?.RoomSaver.HasLostPlaceOf(Identifier(rooms), originalParent!.RuntimeIdentifier) == true);

    private IEnumerable<IHoldGameObject> FurtherHolders =>
        respawnParentsIdentifiers.Select(static holder => holder?.StoredComponent).OfType<IHoldGameObject>();

    private IHoldGameObject? FindFreeHolder() => FurtherHolders.FirstOrDefault(holder => holder.CanHold(GameObject));

    /// <summary>Whoever it belongs to may have come later: back through a door, or out of the drawer.</summary>
    private void LookForHome()
    {
        if (FindRoomManager() is not { AssetDatabase: var database }) return;

        originalParent?.LookAgain(GameObject.Scene, database);
        foreach (var holder in respawnParentsIdentifiers) holder?.LookAgain(GameObject.Scene, database);
    }

    private int Identifier(RoomManager rooms) => rooms.AssetDatabase.GetIdentifier(GameObject.InstanceId);

    private void Hide(RComponent home, bool scaleDown, bool deactivate)
    {
        if (scaleDown && Transform.ChildCount > 0)
        {
            var look = Transform.GetChild(0);
            look.KillTweens(complete: true);
            look.LocalScale = Vector3.Zero;
        }

        if (deactivate) GameObject.SetActive(false);
        if (Body is { } body) body.Simulated = false;
        LookForHome();
        if (deactivate && Transform.Parent is { } holder && !BelongsIn(holder)) LeaveHolder();
        if (home.StoredComponent is not null || (!home.HasIdentifier && (_hadHome || FurtherHolders.Any())) || IsAtHome)
        {
            isRespawning = true;
            CallLater(nameof(TryToRespawn), respawnInterval);
        }
        else if (FindRoomManager() is { CurrentRoom: { } room } rooms && (home.HasIdentifier || room.RoomSaver.IsFromSomewhere(Identifier(rooms))))
        {
            // It belongs to another room, which gets it back when the player leaves this one or the game.
            room.AddToDestroyList(Identifier(rooms), GameObject);
        }
        else
        {
            Log.Warning($"{GetType().FullName} can't respawn because it has no original parent: {GameObject}", GameObject);
        }
    }

    /// <summary>What is used up goes neither with the cup or shut bag that it was in, nor with whoever has that.</summary>
    private void LeaveHolder()
    {
        var handler = Get<SocketHandlerBase>();
        handler?.CurrentSocket?.Evict(handler, drop: false);
        this.SetNullParent();
    }

    /// <summary>Whatever ends it, the look is full-grown then: no room is to be saved with a half-grown apple.</summary>
    private void GrowLook(Transform look) => _growth = look.TweenScale(1f, respawnScaleDuration).OnEnded(() =>
    {
        if (look != null) look.LocalScale = Vector3.One;
    });

    private void ReturnTo(IHoldGameObject holder)
    {
        this.LeaveTrace();

        // What was eaten grows by itself.
        if (Transform.ChildCount == 0 || Transform.GetChild(0).LocalScale != Vector3.Zero) PopUp();
        Enable();

        // The holder has the last word: a pot stands on the burner, wherever its pivot was designed.
        Transform.SetParent((holder as Component)?.Transform);
        (Transform.LocalPosition, Transform.LocalRotation) = (initialLocalPosition, initialRotation);
        holder.HoldMe(GameObject, ReceivingSetting.DisableTweens);

        // In a bowl that still grows the apples would find no room beside each other.
        CompleteReceivingTransforms();
        FinishRespawn();
    }

    /// <summary>Nothing is left that it could come back to, so it falls from where it vanished, or beside its owner.</summary>
    private void Reappear(Component? owner = null)
    {
        this.SetNullParent();
        Enable();
        if (owner is not null) FallBeside(owner);
        else if (!ignoreGravity) BeginFall();
        OnRespawned(this);
    }

    private void FinishRespawn()
    {
        SetInitialPlacement();
        OnRespawned(this);
        isRespawning = false;
    }

    private void Listen(Socket? socket, bool add)
    {
        if (socket is null) return;

        socket.onRemovedHandlerBase -= RespawnSocket_RemovedHandlerBase;
        if (add) socket.onRemovedHandlerBase += RespawnSocket_RemovedHandlerBase;
    }

    private void RespawnSocket_RemovedHandlerBase(Socket socket, SocketHandlerBase? socketHandlerBase) => RespawnInOriginalSocket();

    private void Socket_OnEnabled(Socket socket) => CallLater(nameof(RespawnInOriginalSocket), respawnAfterSocketAvailable);
}
