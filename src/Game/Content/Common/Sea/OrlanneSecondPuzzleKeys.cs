using Content.Common;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>
/// The puzzle's lock: a key sends a piece of the world in its name to the chest, and its <see cref="Switch"/> turns on. The
/// lock is shut while a piece is out, and to keys that have done their work.
/// </summary>
public class OrlanneSecondPuzzleKeys : Behaviour
{
    /// <summary>Where the pieces of each world wait, out of sight.</summary>
    public Socket? orlannePuzzles, tobinRuePuzzles, alveraPuzzles, tallibethPuzzles;

    [RequiredField]
    public Socket? keySocket;

    [RequiredField]
    public Socket? chestSocket;

    [RequiredField]
    public OrlanneSecondPuzzleGame? puzzleGame;

    protected override void WhenStarted()
    {
        keySocket!.shouldReceiveSocketHandler += (key, _, _) => IsOpenTo(key);
        keySocket.onAfterRecevingTry += ShakeOff;
        keySocket.onReceivedHandlerBase += KeySocket_onReceivedHandlerBase;

        // Used keys lie on one heap. In a row they would cover the next one.
        keySocket.onRemovedHandlerBase += static (_, key) => key.OrNull()?.Get<Draggable>()?.ComesByItself = false;
    }

    private bool IsOpenTo(SocketHandlerBase key) => puzzleGame!.chestSocketCanAccept && key.Get<Switch>() is not { IsOn: true };

    private void ShakeOff(Socket socket, SocketHandlerBase? key)
    {
        if (!key!.InSocket && !IsOpenTo(key)) Get<Lively>()?.Tremble();
    }

    private void KeySocket_onReceivedHandlerBase(Socket socket, SocketHandlerBase? socketHandlerBase) => SpawnPuzzle(socketHandlerBase!);

    private void SpawnPuzzle(SocketHandlerBase key)
    {
        if (!puzzleGame!.chestSocketCanAccept) return;

        // Two of the words are spelt otherwise than in the names of the places.
        (string Word, Socket? Store)[] worlds = [("ORLANNE", orlannePuzzles), ("TOBIN RUE", tobinRuePuzzles), ("ALVERA", alveraPuzzles), ("TALLIBBETH", tallibethPuzzles)];
        foreach (var (_, store) in worlds.Where(world => key.Name.Contains(world.Word, StringComparison.OrdinalIgnoreCase)))
        {
            if (store.OrNull()?.GetBelow<Draggable>() is not { } piece) return;

            store!.TryToRemove(piece, drop: true, supressErrors: false);
            piece.Get<Switch>()?.TurnOff();
            OrlanneSecondPuzzleGame.LayIntoChest(piece, chestSocket!);
            puzzleGame.chestSocketCanAccept = false;
            key.Get<Switch>()?.TurnOn();
        }
    }
}
