using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Content.Common;

/// <summary>Tucks in whoever sleeps in the socket beside it: the blanket rises and sinks.</summary>
[SavedLast, Needs(typeof(Socket))]
public class Bed : Behaviour
{
    /// <summary>So far from each other, things on the blanket are all seen.</summary>
    private const float Apart = 0.4f;

    /// <summary>So many are tried, from the chin to the feet.</summary>
    private const int Places = 20;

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
        socket.onReceivingHandlerBase += (_, _, _) =>
        {
            Settle(isOccupied: true, moves: !socket.IsBeingFilled);
            ClearPillow();
        };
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

    /// <summary>What lies there would cover the face. It glides onto the blanket, and a teddy into the sleeper's arms.</summary>
    private void ClearPillow()
    {
        if (BlanketOf(Empty)?.Transform.Parent?.GetAllBelow<PlacementCollider>().Find(static board => board.GetAbove<Draggable>() is null) is not { } board) return;

        var (chin, end, things) = (Transform.Position.x, board.EventCollider!.WorldBounds.Max.x, board.GetChildDraggables);
        foreach (var thing in things)
        {
            var (before, area) = (thing.Transform.Position, thing.draggableCollider!.WorldBounds);
            if (area.Min.x >= chin) continue;

            // To the nearest free place, or if there is none, to that with the most room.
            var last = end - area.Size.x / 2;
            var first = MathF.Min(chin + area.Size.x / 2, last);
            var place = Enumerable.Range(0, Places).Select(i => Maths.Lerp(first, last, (float)i / Places)).MaxBy(RoomAt);
            thing.SetXPosition(before.x + place - area.center.x);
            thing.GlideFrom(before);

            float RoomAt(float x) => things.Where(other => other != thing).Select(other => MathF.Abs(other.Transform.Position.x - x)).Append(Apart).Min();
        }
    }

    private static SpriteRenderer? BlanketOf(GameObject[] parts) => parts.Select(static part => part.OrNull()?.Get<SpriteRenderer>()).FirstOrDefault();
}
