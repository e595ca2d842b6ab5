using Framework.Core.Sockets;

namespace Content.Common;

/// <summary>Whoever is laid into the socket beside it falls asleep there, and wakes up when taken out.</summary>
[SavedLast, Needs(typeof(Socket))]
public class Bed : Behaviour
{
    /// <summary>Shown only while somebody sleeps: a raised blanket, snoring.</summary>
    public GameObject[] Asleep = [];

    /// <summary>Shown only while nobody does.</summary>
    public GameObject[] Empty = [];

    public AudioClip? TuckInSound;

    public AudioClip? WakeSound;

    protected override void WhenStarted()
    {
        var socket = Get<Socket>()!;
        socket.onReceivedHandlerBase += (_, sleeper) => Settle(sleeper, sleeps: true);
        socket.onRemovedHandlerBase += (_, sleeper) => Settle(sleeper, sleeps: false);

        // Whoever slept here when the room was left sleeps on.
        foreach (var sleeper in socket.elements) sleeper.OrNull()?.GetBelow<Face>()?.Sleep();
        Show();
    }

    private void Settle(SocketHandlerBase? sleeper, bool sleeps)
    {
        Show();
        if (sleeper.OrNull()?.GetBelow<Face>() is not { } face) return;

        this.Say(sleeps ? TuckInSound : WakeSound);
        if (sleeps) face.Sleep();
        else face.Wake();
    }

    private void Show()
    {
        var isOccupied = Get<Socket>()!.Count > 0;
        Asleep.SetActive(isOccupied);
        Empty.SetActive(!isOccupied);
    }
}
