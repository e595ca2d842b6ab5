using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>A socket that shows one of its things at a time. The others are too small to be seen, and out of reach.</summary>
public sealed class SocketQueueDisplay : Socket
{
    /// <summary>Seconds from a removal until the next one is shown.</summary>
    public float nextItemDelay = 10;

    public QueueType type;

    /// <summary>Else only code shows and hides.</summary>
    public bool autoShowHide = true;

    public FrameworkEvent queueItemBecameVisible = new();
    public FrameworkEvent queueEmpty = new();

    [Saved]
    private bool _showInvokeCalled;

    [Saved]
    private Draggable? _lastEnabledItem;

    public event Action<Draggable?>? onQueueItemBecameVisible;
    public event Action? onQueueEmpty;

    /// <summary>Which one is shown.</summary>
    public enum QueueType
    {
        /// <summary>The newest.</summary>
        LIFO = 0,

        /// <summary>The oldest.</summary>
        FIFO = 1,
        Random = 2,
    }

    public Draggable? LastEnabledItem => _lastEnabledItem.OrNull();

    /// <summary>Hides all, and shows the next one after the delay.</summary>
    public void StartShowProcess()
    {
        HideQueueItems();
        CancelCall(nameof(ShowNextInQueue));
        CallLater(nameof(ShowNextInQueue), nextItemDelay);
        _showInvokeCalled = true;
    }

    public void HideQueueItems()
    {
        foreach (var element in elements)
        {
            if (element.Get<Draggable>() is not { IsCarried: true }) Show(element, Vector3.Zero, simulated: false);
        }
    }

    public Draggable? ShowNextInQueue() => ShowNextInQueue(enableColliders: true);

    /// <param name="enableColliders">Fingers can take it.</param>
    public Draggable? ShowNextInQueue(bool enableColliders)
    {
        if (Count == 0) return null;

        var next = type switch
        {
            QueueType.FIFO => elements[0],
            QueueType.Random => Dice.Shared.Pick(elements),
            _ => elements[^1],
        };
        _showInvokeCalled = false;
        Show(next, Vector3.One, enableColliders);
        var item = _lastEnabledItem = next.Get<Draggable>();
        onQueueItemBecameVisible?.Invoke(item);
        queueItemBecameVisible?.Invoke();
        return item;
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (autoShowHide)
        {
            onReceivedHandlerBase += Socket_ReceivedHandlerBase;
            onRemovedHandlerBase += Socket_RemovedHandlerBase;
        }

        if (_showInvokeCalled) StartShowProcess();
    }

    private static void Show(SocketHandlerBase element, Vector3 size, bool simulated)
    {
        // What has just come back is still growing, and would grow into sight.
        element.Get<Draggable>()?.CompleteReceivingTransforms();
        element.Transform.LocalScale = size;
        if (element.Get<Rigidbody2D>() is { } body) body.Simulated = simulated;
    }

    private void Socket_ReceivedHandlerBase(Socket socket, SocketHandlerBase? socketHandlerBase)
    {
        HideQueueItems();
        ShowNextInQueue();
        CancelCall(nameof(ShowNextInQueue));
    }

    private void Socket_RemovedHandlerBase(Socket socket, SocketHandlerBase? socketHandlerBase)
    {
        StartShowProcess();
        if (Count == 0) EventPair.Raise(onQueueEmpty, queueEmpty);
    }
}
