using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>The puzzle's lock: a key sends a piece of the world in its name to the chest, unless one is out already.</summary>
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

    protected override void WhenStarted() => keySocket!.onReceivedHandlerBase += KeySocket_onReceivedHandlerBase;

    private void KeySocket_onReceivedHandlerBase(Socket socket, SocketHandlerBase? socketHandlerBase) => SpawnPuzzle(socketHandlerBase!.Name);

    private void SpawnPuzzle(string keyName)
    {
        if (!puzzleGame!.chestSocketCanAccept) return;

        // Two of the words are spelt otherwise than in the names of the places.
        (string Word, Socket? Store)[] worlds = [("ORLANNE", orlannePuzzles), ("TOBIN RUE", tobinRuePuzzles), ("ALVERA", alveraPuzzles), ("TALLIBBETH", tallibethPuzzles)];
        foreach (var (_, store) in worlds.Where(world => keyName.Contains(world.Word, StringComparison.OrdinalIgnoreCase)))
        {
            if (store.OrNull()?.GetBelow<Draggable>() is not { } piece) return;

            store!.TryToRemove(piece, drop: true, supressErrors: false);
            OrlanneSecondPuzzleGame.LayIntoChest(piece, chestSocket!);
            puzzleGame.chestSocketCanAccept = false;
        }
    }
}
