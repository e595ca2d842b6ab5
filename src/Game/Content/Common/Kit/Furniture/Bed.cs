using Framework.Core.Sockets;
using Framework.Utility;

namespace Content.Common;

/// <summary>Tucks in whoever sleeps in the socket beside it: the blanket rises and sinks.</summary>
[SavedLast, Needs(typeof(Socket))]
public class Bed : Behaviour
{
    /// <summary>Shown only while somebody sleeps: a raised blanket, snoring.</summary>
    public GameObject[] Asleep = [];

    /// <summary>Shown only while nobody does.</summary>
    public GameObject[] Empty = [];

    public AudioClip? TuckInSound;

    public AudioClip? WakeSound;

    private bool _isOccupied;

    protected override void WhenStarted()
    {
        var socket = Get<Socket>()!;
        socket.onReceivingHandlerBase += (_, _, _) => Settle(isOccupied: true, moves: !socket.IsBeingFilled);
        socket.Listen((_, _) => this.Say(socket.IsBeingFilled ? null : TuckInSound), (_, _) => WakeUp());
        Settle(socket.Count > 0, moves: false);
    }

    private void WakeUp()
    {
        this.Say(WakeSound);
        Settle(Get<Socket>()!.Count > 0, moves: true);
    }

    private void Settle(bool isOccupied, bool moves)
    {
        var isOther = _isOccupied != isOccupied;
        _isOccupied = isOccupied;
        Asleep.SetActive(isOccupied);
        Empty.SetActive(!isOccupied);
        if (moves && isOther && BlanketOf(Asleep) is { } raised && BlanketOf(Empty) is { } flat) (isOccupied ? raised : flat).StretchFrom((isOccupied ? flat : raised).GetSeenBounds());
    }

    private static SpriteRenderer? BlanketOf(GameObject[] parts) => parts.Select(static part => part.OrNull()?.Get<SpriteRenderer>()).FirstOrDefault();
}
