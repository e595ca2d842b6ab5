using Framework.ActionModules;
using Framework.Actions;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Utility;
using Matrix3x2 = System.Numerics.Matrix3x2;

namespace Framework.Extensions;

/// <summary>
/// A bin. What is thrown in is used up and will turn up where it belongs; until then it lies here, the newest small on top, and a
/// press fishes that one out.
/// </summary>
public sealed class Trashcan : Behaviour, IPutToRest
{
    private static readonly Vector3 s_outOfSight = new(-999, -999, 0);

    /// <summary>Seconds for which the lid stays open.</summary>
    public float closeLidInterval = 2;

    public float maxWidth = 0.5f;

    /// <summary>Whatever the bin takes opens the lid here.</summary>
    [RequiredField]
    public Zone? zone;

    [RequiredField]
    public SocketQueueDisplay? socket;

    [RequiredField]
    public Clickable? clickable;

    public ActionModuleAudioControl actionModuleAudioControl = new();

    /// <summary>From the shut lid to the open one.</summary>
    public ActionModuleGameObjectSwap actionModuleGameObjectSwap = new();

    private readonly ActionModuleTransformScale _scaleModule = new() { scaleType = ActionModule.ScaleType.UniformWidthSize, sizeType = ActionModule.SizingType.ShrinkOnly };

    /// <summary>Being used up, a thing would leave its socket at once.</summary>
    private bool _isSwallowing;

    public bool HasLid => actionModuleGameObjectSwap.targetGameObject != null && actionModuleGameObjectSwap.swapTargetGameObject != null;

    public bool LidOpen => actionModuleGameObjectSwap.targetGameObject.OrNull() is { IsActive: false };

    public void OpenLid()
    {
        if (!Enabled || !HasLid) return;

        CancelCall(nameof(CloseLid));
        if (!LidOpen) actionModuleGameObjectSwap.Execute();

        CallLater(nameof(CloseLid), closeLidInterval);
    }

    public void CloseLid()
    {
        CancelCall(nameof(CloseLid));
        if (Enabled && HasLid && LidOpen) actionModuleGameObjectSwap.Revert();
    }

    /// <summary>Puts the topmost thing into the finger.</summary>
    public void GetNextInQueue(DownInputData inputData)
    {
        if (socket!.TryToRemove(Socket.RemoveItemOptions.Last, drop: true, supressErrors: false, skipChecks: false) is not { } top) return;
        if (top.Get<Draggable>() is not { } item)
        {
            Log.Error("Could not find Draggable on removeItem!", this);
            return;
        }

        var seen = item.GetSeenPlace();
        item.Enable();
        item.Transform.Position = inputData.worldPosition;
        if (ManagerRunner.FindManagerRunner() is not { } runner) Log.Error("Could not find manager runner!", this);
        else if (runner.GetManager<InputManager>() is null) Log.Error("Could not find inputManager!", this);
        else if (!item.TakeFinger(inputData.target, inputData.worldPosition)) item.BeginFall();

        item.GlideFrom(seen);
        socket.ShowNextInQueue(enableColliders: false);
    }

    /// <summary>Uses things up. Those that only came along with another wait hidden.</summary>
    public void DestroyItems(List<Draggable> draggables)
    {
        // From the inside out: a thing that goes for ever takes along whatever is still in it.
        foreach (var item in Enumerable.Reverse(draggables))
        {
            if (item is not { IsLeaving: false }) continue;

            var handler = item.Get<SocketHandlerBase>();
            var cameAlong = !ReferenceEquals(handler?.CurrentSocket, socket);

            // What was made in play has no way home, and can be fished out until the next save: a pizza with all its slices.
            var isPart = item.Transform.Parent?.GetAbove<Draggable>() is { destroyForever: true };
            if ((!cameAlong || isPart) && item is { destroyForever: true, GameObject.HideFlags: not DoNotSave }) continue;

            if (cameAlong) handler?.CurrentSocket?.Evict(handler, drop: false);

            // What belongs in one of the others goes home with that: an apple with its bowl, and not with the basket around it.
            item.SetParent(cameAlong && draggables.FindLast(item.BelongsIn) is { } home ? home : socket);
            _isSwallowing = true;
            item.DestroyMe(forever: item.GameObject.HideFlags == DoNotSave, scaleDown: false, deactivate: cameAlong);
            _isSwallowing = false;
        }
    }

    /// <summary>A thing has left the pile, and the next one is on top.</summary>
    public void HandleRemovedDraggable(Draggable draggable)
    {
        if (draggable.IsInHand) draggable.Enable();
        else if (draggable.IsRespawning && draggable.IsChildOf(socket!)) draggable.GameObject.SetActive(false); // its place may be taken yet

        socket!.HideQueueItems();
        socket.ShowNextInQueue(enableColliders: true);
    }

    /// <summary>What belongs to other rooms goes home with the save, and what has no home goes for good: neither may be written as part of the pile.</summary>
    void IPutToRest.PutToRest()
    {
        CloseLid();
        foreach (var element in socket.OrNull()?.elements.ToArray() ?? [])
        {
            // One that is still on its way in has to arrive first.
            (element as IPutToRest)?.PutToRest();
            if (element.Get<Draggable>() is not { IsLeaving: false, IsRespawning: false } item) continue;

            if (item.destroyForever)
            {
                item.DestroyMe(forever: true, scaleDown: false, deactivate: false);
                continue;
            }

            if (item.IsFromThisRoom) continue;

            socket!.TryToRemove(element, drop: false, supressErrors: true);
            item.SetNullParent();
            (item.Transform.Position, item.Transform.LocalScale) = (s_outOfSight, Vector3.One);
            if (item.draggableRigidbody2D.OrNull() is { } body) body.Simulated = false;
        }
    }

    protected override void WhenStarted()
    {
        if (zone == null || socket == null || clickable == null)
        {
            Log.Error($"{GetType().Name} needs a zone, a socket and a clickable on {Name}!", this);
            StandDown();
            return;
        }

        _scaleModule.scale = new Vector3(maxWidth, maxWidth, 0);
        socket.type = SocketQueueDisplay.QueueType.LIFO;
        socket.TakeStock();
        zone.onDraggableEnter += TrashZone_OnDraggableEnter;
        clickable.onPointerDown += Clickable_OnPointerDown;
        socket.Listen(Socket_ReceivedHandler, Socket_RemovedHandler);
        socket.onQueueItemBecameVisible += Shrink;
        socket.shouldRemoveSocketHandler += LetsGo;
        foreach (var item in socket.GetAllBelow<Draggable>(includeInactive: true)) item.CheckIfShouldRespawn();

        socket.ShowNextInQueue(enableColliders: true);
    }

    protected override void WhenDestroyed()
    {
        if (zone != null) zone.onDraggableEnter -= TrashZone_OnDraggableEnter;
        if (clickable != null) clickable.onPointerDown -= Clickable_OnPointerDown;
        if (socket == null) return;

        socket.StopListening(Socket_ReceivedHandler, Socket_RemovedHandler);
        socket.onQueueItemBecameVisible -= Shrink;
        socket.shouldRemoveSocketHandler -= LetsGo;
    }

    /// <summary>The lid stays shut for what will not go in: a cat, a key of the sea.</summary>
    private void TrashZone_OnDraggableEnter(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (draggableEventData.draggable.Get<SocketHandlerBase>() is { } handler && socket!.CanReceive(handler, zoneEventData, draggableEventData, null)) OpenLid();
    }

    private void Clickable_OnPointerDown(DownInputData inputData)
    {
        if (!Enabled) return;

        if (HasLid && !LidOpen) OpenLid();
        else GetNextInQueue(inputData);
    }

    private void Socket_ReceivedHandler(Socket pile, SocketHandlerBase? thrown)
    {
        if (!Enabled || thrown is null) return;

        CloseLid();
        if (actionModuleAudioControl.clip != null) actionModuleAudioControl.Execute(Transform, new ActionBasicProperty());

        foreach (var animator in thrown.GetAllBelow<ActionBaseAnimator>()) animator.Pause();
        foreach (var sound in thrown.GetAllBelow<ActionAudioControl>()) sound.control.AudioController.OrNull()?.Stop();

        DestroyItems(thrown.GetAllBelow<Draggable>(includeInactive: true));
        socket!.HideQueueItems();
        socket.ShowNextInQueue(enableColliders: false);
        if (thrown.Get<Draggable>() is { IsLeaving: false } item) ShowShrinking(item);
    }

    /// <summary>It is as small as it lies there already, and only seen at its own size for a moment yet.</summary>
    private static void ShowShrinking(Draggable item)
    {
        var size = item.Transform.LocalScale;
        item.GlideFrom(Matrix3x2.CreateScale(1 / size.x, 1 / size.y) * item.GetPlace());
    }

    private void Socket_RemovedHandler(Socket pile, SocketHandlerBase? handler)
    {
        if (handler?.Get<Draggable>() is { } item) HandleRemovedDraggable(item);
    }

    private bool LetsGo(SocketHandlerBase handler) => !_isSwallowing || handler.IsLeaving;

    private void Shrink(Draggable? item)
    {
        if (item is null) return;

        // A thing that was just carried is still a little larger than it is.
        if (item.Transform.ChildCount > 0) item.Transform.GetChild(0).KillTweens(complete: true);

        _scaleModule.Execute(item.Transform, 0, 0);
        _scaleModule.Halt(finish: true);
    }
}
