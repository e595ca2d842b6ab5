using Content.Common;
using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>
/// A picture of four worlds that is mended piece by piece. A piece that is let go at the place of its name stays for
/// good; any other flies back to the chest. The last one opens two doors and a way.
/// </summary>
public class OrlanneSecondPuzzleGame : Behaviour, IPutToRest
{
    private const float FlightSeconds = 0.1f;
    private const float FadeSeconds = 0.5f;

    /// <summary>Share of its way that the hand makes in a second.</summary>
    private const float HandSpeed = 6;

    /// <summary>Points at the piece that is out. It is reverted when that has found its place.</summary>
    public ActionTransform? hand;

    /// <summary>Covers the board, and leaves pieces where they are let go.</summary>
    [RequiredField]
    public Socket? puzzleSocket;

    [RequiredField]
    public Socket? chestSocket;

    /// <summary>The finished picture, which is dark until then.</summary>
    public SpriteRenderer? doneWallpaper;

    public ActionTransform? leftCharacterDoor, rightCharacterDoor;

    /// <summary>The first box on or below it is switched on at the end.</summary>
    public ActionTransform? teleporter;

    /// <summary>No piece is out, so a key may send one.</summary>
    public bool chestSocketCanAccept;

    public List<TargetWithName> places = [];
    public bool tobinRueDone, orlanneDone, alveraDone, tallibethDone;

    /// <summary>So near to its place a piece belongs there.</summary>
    [SavedLast]
    public float reach = 0.3f;

    /// <summary>Where the hand is, from the piece that is out. Left out, it stays where it was designed.</summary>
    [SavedLast]
    public Vector2 handPlace;

    private readonly List<Tween> _movements = [];
    private Draggable? _pieceOut;

    /// <summary>It waits in this room to be placed.</summary>
    public bool HasPieceOut => !chestSocketCanAccept && _pieceOut != null && _pieceOut!.GameObject.Scene == GameObject.Scene;

    /// <summary>A piece that is still sliding in is judged first, for that may send it on its way.</summary>
    public void PutToRest()
    {
        foreach (var piece in puzzleSocket!.elements.ToArray()) piece.OrNull()?.Transform.KillTweens(complete: true);
        foreach (var movement in _movements.ToArray()) movement.Kill(complete: true);
        _movements.Clear();
    }

    protected override void WhenStarted()
    {
        puzzleSocket!.onReceivedHandlerBase += Socket_onReceivedHandlerBase;
        chestSocket!.onReceivedHandlerBase += (_, piece) => _pieceOut = piece.OrNull()?.Get<Draggable>();
        _pieceOut = chestSocket.FirstHeld()?.Get<Draggable>();
        FreeLostPieces();
    }

    /// <summary>The hand goes along wherever the piece is left.</summary>
    protected override void WhenFrame()
    {
        if (handPlace == Vector2.Zero || !HasPieceOut || _pieceOut!.IsInHand || hand == null) return;

        var place = (Vector2)_pieceOut.Transform.Position + handPlace;
        hand.Transform.Position = Vector3.Lerp(hand.Transform.Position, new Vector3(place.x, place.y, hand.Transform.Position.z), HandSpeed * Time.Delta);
    }

    /// <summary>Saves of old know pieces that were locked in the finger that had just taken them off the board.</summary>
    private void FreeLostPieces()
    {
        foreach (var piece in GameObject.Scene.GetAll<Draggable>())
        {
            if (!places.Exists(place => place.placeName == piece.Name) || piece.Get<SocketHandlerBase>() is { InSocket: true }) continue;

            piece.draggableCollider.OrNull()?.Enabled = true;
            _pieceOut = piece;
        }
    }

    private void Socket_onReceivedHandlerBase(Socket socket, SocketHandlerBase? socketHandlerBase)
    {
        if (socketHandlerBase?.Get<Draggable>() is not { } piece || places.Find(place => place.placeName == piece.Name) is not { } place) return;

        _movements.RemoveAll(static movement => !movement.IsRunning);
        if ((piece.Transform.Position - place.targetPlace!.Position).Length < reach)
        {
            Snap(piece, place);
            return;
        }

        FlyPuzzle(piece);
        if (place.targetPlace.Get<Lively>() is not { } hollow) return;

        // "Here I am!"
        hollow.Sway(22);
        hollow.Squash(0.3f);
    }

    private void Snap(Draggable piece, TargetWithName place)
    {
        piece.Transform.Position = place.targetPlace!.Position;
        piece.draggableCollider!.Enabled = false;
        piece.Get<Switch>()?.TurnOn();
        chestSocketCanAccept = true;
        hand.OrNull()?.Revert();
        place.hasAccepted = true;

        tobinRueDone |= CheckPuzzles("tobin rue", "Tobin Rue done!");
        orlanneDone |= CheckPuzzles("orlanne", "Orlanne done!");
        alveraDone |= CheckPuzzles("alvra", "Alvera done!");
        tallibethDone |= CheckPuzzles("tallibeth", "Tallibeth done!");
        if (tobinRueDone && orlanneDone && alveraDone && tallibethDone) Complete();
    }

    /// <summary>A world without any place is never done.</summary>
    private bool CheckPuzzles(string world, string news)
    {
        var own = places.FindAll(place => place.placeName.Contains(world, StringComparison.OrdinalIgnoreCase));
        if (own.Count == 0 || !own.TrueForAll(static place => place.hasAccepted)) return false;

        Log.Info(news);
        return true;
    }

    private void Complete()
    {
        teleporter.OrNull()?.GetBelow<BoxCollider2D>()?.Enabled = true;
        leftCharacterDoor.OrNull()?.Execute();
        rightCharacterDoor.OrNull()?.Execute();
        if (doneWallpaper != null) _movements.Add(doneWallpaper.TweenColor(Color.White, FadeSeconds).Ease(Ease.Linear));
    }

    private void FlyPuzzle(Draggable piece)
    {
        puzzleSocket!.TryToRemove(piece, drop: true, supressErrors: false);
        piece.ComeToRest();
        piece.draggableCollider!.Enabled = false;
        _movements.Add(piece.Transform.TweenMove(chestSocket!.Transform.Position, FlightSeconds).Ease(Ease.Linear).OnEnded(() =>
        {
            if (piece.IsLeaving) return;

            piece.draggableCollider.Enabled = true;
            LayIntoChest(piece, chestSocket);
        }));
    }

    /// <summary>Whatever the chest answers.</summary>
    internal static void LayIntoChest(Draggable piece, Socket chest)
    {
        piece.ComeToRest();
        chest.TryToReceive(piece.GameObject);
        piece.SetParent(chest);
        piece.Transform.LocalPosition = Vector3.Zero;
    }

    [Serializable]
    public class TargetWithName
    {
        /// <summary>The name of the piece that belongs here. It holds the word of its world.</summary>
        public string placeName = "";

        public Transform? targetPlace;
        public bool hasAccepted;
    }
}
