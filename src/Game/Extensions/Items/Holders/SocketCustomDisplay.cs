using Framework.Actions;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// A dispenser: what its socket holds is hidden stock, and a press puts one piece into the finger. An animator beside it, full
/// in its first state, may show how much is left.
/// </summary>
public class SocketCustomDisplay : Behaviour
{
    private const int Uncounted = -1;

    public Socket? socket;

    /// <summary>What comes back by itself is shown only once all has. Else each piece is.</summary>
    public bool refillWhenAllDestroyed = true;

    public ShouldReceiveOptions shouldReceive;
    public bool generateAtPointer = true;

    /// <summary>What pieces hang on when they do not go into the finger.</summary>
    public Transform? generateAtTransform;

    public bool beginFallAfter;

    /// <summary>Any piece, not the newest.</summary>
    public bool spawnRandom;

    public FrameworkEvent socketEmpty = new();
    public FrameworkEvent socketFull = new();
    public FrameworkEvent itemGenerated = new();
    public FrameworkEvent itemReceived = new();

    /// <summary>The whole stock; left out, what it begins with.</summary>
    public int initialItemsCount = Uncounted;

    /// <summary>How many have come back by themselves since it was last full.</summary>
    public int destroyedItems;

    /// <summary>Those on their way in that a finger has let go.</summary>
    private readonly HashSet<SocketHandlerBase> _dropped = [];

    private Clickable? _clickable;
    private ActionBaseAnimator? animator;
    private bool _itemWasDropped;

    public event Action? OnSocketFull;
    public event Action? OnItemGenerated;
    public event Action? OnItemReceived;
    public event Action? OnSocketEmpty;

    /// <summary>What it keeps; the rest is pushed out again.</summary>
    public enum ShouldReceiveOptions
    {
        ByDrop = 0,
        ByRespawn = 1,
        None = 2,
    }

    public bool CanSpawn => socket.OrNull() is { Count: > 0 };

    /// <summary>Gives out a piece without a finger.</summary>
    public SocketHandlerBase? Spawn() => Enabled ? Dispense(intoFinger: false) : null;

    /// <summary>Takes a piece out of the stock, still hidden.</summary>
    public SocketHandlerBase? GenerateSocketItem() =>
        socket.OrNull()?.TryToRemove(spawnRandom ? Socket.RemoveItemOptions.Random : Socket.RemoveItemOptions.Last, drop: true, supressErrors: false, skipChecks: false);

    public Draggable? GenerateDraggable() => GenerateSocketItem()?.Get<Draggable>();

    public void Init()
    {
        if (!Enabled || socket.OrNull() is not { } stock) return;

        stock.TakeStock();
        Listen(true);
        var pieces = stock.Transform.Children.Where(static child => child.Get<Draggable>() is not null).ToList();
        foreach (var piece in pieces) piece.GameObject.SetActive(false);

        if (initialItemsCount == Uncounted) initialItemsCount = pieces.Count;

        ShowStock(stock.Count);
    }

    /// <summary>Refuses nothing, but notes whether a finger is behind the attempt.</summary>
    public bool ShouldReceive(SocketHandlerBase handlerBase, ZoneEventData? zoneEvent, DraggableEventData? draggableEvent)
    {
        _itemWasDropped = zoneEvent is not null || draggableEvent is not null;
        return true;
    }

    public bool CheckIfShouldBeReceived(Socket socket, SocketHandlerBase socketHandlerBase)
    {
        if (shouldReceive == (_itemWasDropped ? ShouldReceiveOptions.ByDrop : ShouldReceiveOptions.ByRespawn)) return true;

        socket.TryToRemove(socketHandlerBase, drop: true, supressErrors: false);
        return false;
    }

    protected override void WhenStarted()
    {
        if (socket == null)
        {
            Log.Warning($"{GetType()} missing Socket on {Name} object.", this);
            return;
        }

        _clickable = Get<Clickable>();
        animator = Get<ActionSpriteAnimator>() ?? (ActionBaseAnimator?)Get<ActionGameObjectAnimator>();
        Init();
    }

    protected override void WhenDestroyed() => Listen(false);

    protected virtual void Clickable_OnPointerDown(DownInputData inputData)
    {
        if (Enabled) Dispense(intoFinger: true);
    }

    protected virtual void Socket_Received(Socket socket, SocketHandlerBase? socketHandlerBase)
    {
        if (!Enabled || socketHandlerBase is null) return;

        // Others may have been asked about while it was on its way.
        var wasDropped = _itemWasDropped = _dropped.Remove(socketHandlerBase);
        if (!CheckIfShouldBeReceived(socket, socketHandlerBase)) return;
        if (!wasDropped) destroyedItems++;

        socketHandlerBase.GameObject.SetActive(false);
        var isFull = destroyedItems == initialItemsCount;
        if (wasDropped || !refillWhenAllDestroyed) Animate(-1);
        else if (isFull) animator?.Display(0, 1);

        EventPair.Raise(OnItemReceived, itemReceived);
        if (!isFull) return;

        EventPair.Raise(OnSocketFull, socketFull);
        destroyedItems = 0;
    }

    protected virtual void Socket_Removed(Socket socket, SocketHandlerBase? socketHandlerBase)
    {
        if (!Enabled) return;

        Animate(1);
        EventPair.Raise(OnItemGenerated, itemGenerated);
    }

    private SocketHandlerBase? Dispense(bool intoFinger)
    {
        var piece = GenerateSocketItem();
        if (piece is not null)
        {
            piece.GameObject.SetActive(true);
            if (generateAtTransform != null && !generateAtPointer) piece.SetParent(generateAtTransform);
            if (piece.Get<Draggable>() is { } item) Release(item, intoFinger && generateAtPointer && generateAtTransform == null);
        }

        if (!CanSpawn) EventPair.Raise(OnSocketEmpty, socketEmpty);

        return piece;
    }

    private void Release(Draggable item, bool intoFinger)
    {
        if (intoFinger && ManagerRunner.FindManager<InputManager>() is null)
        {
            Log.Error($"{GetType()} could not find input manager. Find a framework dev! Obj: {Name}", this);
        }

        if (intoFinger && item.TakeFinger(_clickable!, _clickable!.Transform.Position)) return;

        item.PopUp();
        if (intoFinger || beginFallAfter) item.BeginFall();
    }

    /// <summary>Pieces may have been sent home from other rooms before anybody was listening.</summary>
    private void ShowStock(int count)
    {
        var missing = Math.Max(initialItemsCount - count, 0);
        if (animator is { stepByStep: true } && (missing == 0 || !refillWhenAllDestroyed)) animator.Display(Math.Min(missing, animator.AnimationStatesCount - 1), 0);
        else animator?.Display(-1, 0);
    }

    private void Animate(int step)
    {
        // An animator that is still busy with one step would swallow the next.
        if (animator is { stepByStep: true, IsRunning: true }) animator.currentIndex += step;
        else if (step > 0) animator?.Execute();
        else animator?.Revert();
    }

    private void NoteArrival(Socket socket, SocketHandlerBase handler, Socket.ReceiveData receiveData)
    {
        if (_itemWasDropped) _dropped.Add(handler);
        else _dropped.Remove(handler);
    }

    private void Listen(bool listen)
    {
        if (_clickable != null) _clickable.onPointerDown -= Clickable_OnPointerDown;
        if (socket.OrNull() is not { } stock) return;

        stock.onReceivingHandlerBase -= NoteArrival;
        stock.StopListening(Socket_Received, Socket_Removed);
        stock.shouldReceiveSocketHandler -= ShouldReceive;
        if (!listen) return;

        stock.onReceivingHandlerBase += NoteArrival;
        stock.Listen(Socket_Received, Socket_Removed);
        stock.shouldReceiveSocketHandler += ShouldReceive;
        if (_clickable != null) _clickable.onPointerDown += Clickable_OnPointerDown;
    }
}
