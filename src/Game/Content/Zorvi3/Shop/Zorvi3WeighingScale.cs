using Framework.Core;
using Framework.Core.Sockets;

namespace Framework.Custom;

/// <summary>Sinks under what is put on it, and shows a weight that it makes up from the thing's size.</summary>
[SavedLast]
public sealed class Zorvi3WeighingScale : Behaviour
{
    private const float Seconds = 0.1f;
    private const int Digits = 4;

    public float multiplier = 1;

    /// <summary>The platform's height in the room under a load.</summary>
    public float minMoveY;

    public Socket? socket;
    public TextMesh? weight;
    public Transform? moveThis;

    /// <summary>Its height without one. Left out, it is where the platform stands when it is first seen.</summary>
    public float startY = float.NaN;

    private BoxCollider2D? draggableCollider;

    /// <summary>Weighs what came last.</summary>
    public void Execute()
    {
        if (draggableCollider.OrNull() is not { } box) return;

        var text = ((box.Size.x + box.Size.y) * multiplier).ToString();
        Show(text[..Math.Min(text.Length, Digits)], minMoveY);
    }

    protected override void WhenStarted()
    {
        if (float.IsNaN(startY) && moveThis != null) startY = moveThis.Position.y;
        socket.Watch(OnReceived, OnRemoved);
        if (socket.FirstHeld() is null) Revert();
    }

    protected override void WhenDestroyed() => socket.StopListening(OnReceived, OnRemoved);

    private void OnReceived(Socket tray, SocketHandlerBase? thing)
    {
        draggableCollider = thing.OrNull()?.Get<Draggable>()?.draggableCollider as BoxCollider2D;
        Execute();
    }

    private void OnRemoved(Socket tray, SocketHandlerBase? thing) => Revert();

    private void Revert() => Show("", startY);

    private void Show(string text, float height)
    {
        weight.OrNull()?.Text = text;
        moveThis.OrNull()?.KillTweens();
        moveThis.OrNull()?.TweenMoveY(height, Seconds);
    }
}
