using Framework.Core.Sockets;

namespace Content.Common;

/// <summary>Tucks in whoever sleeps in the socket beside it.</summary>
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
        socket.Listen((_, _) => Settle(socket.IsBeingFilled ? null : TuckInSound), (_, _) => Settle(WakeSound));
        Settle(null);
    }

    private void Settle(AudioClip? sound)
    {
        var isOccupied = Get<Socket>()!.Count > 0;
        Asleep.SetActive(isOccupied);
        Empty.SetActive(!isOccupied);
        this.Say(sound);
    }
}
