/*
 * Copies the paper lying in one socket by lending it to a spawner as its item, then offers the
 * result to a second socket. The same name test guards the first socket and is made again before
 * each copy.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>A copier. Its glass takes only paper.</summary>
[SavedLast, SavedModule("Core")]
public class Zorvi3CopyMachine : Behaviour
{
    private const string PaperKey = "PaperKey";

    /// <summary>It has no items of its own.</summary>
    public SimpleSpawner? spawner;

    /// <summary>The glass.</summary>
    public Socket? socket;

    /// <summary>The tray.</summary>
    public Socket? spawnInSocket;

    /// <summary>Asked too soon, it offers the tray the last copy again.</summary>
    public void CopyObject()
    {
        if (spawner == null || socket.FirstHeld() is not { } original || !CheckPapper(original.Transform)) return;

        spawner.item = original.GameObject;
        spawner.SpawnItem();
        // The loan lasts only for the call, so the spawner does not hold on to the original.
        spawner.item = null;
        // A copy that is being carried is left in the hand and not offered to the tray.
        if (spawner.LastSpawned.OrNull() is not { } copy || spawnInSocket == null) Log.Error("ERROR no copy, or no tray for it", this);
        else if (copy.Get<Draggable>() is not { IsInHand: true }) spawnInSocket.TryToReceive(copy);
    }

    protected override void WhenStarted() => socket.OrNull()?.shouldReceiveSocketHandler += IgnoreSocket;

    protected override void WhenDestroyed() => socket?.shouldReceiveSocketHandler -= IgnoreSocket;

    /// <summary>
    /// A missing tag, value or name yields null, which counts as no paper. The match minds case:
    /// "Red PaperKey" passes, "paperkey" does not.
    /// </summary>
    private static bool CheckPapper(Transform paper) => paper.Get<DataHolderKeyTag>()?.GetValue().OrNull()?.Name.Contains(PaperKey) == true;

    /// <summary>
    /// True lets the thing in, despite the name.
    /// </summary>
    private static bool IgnoreSocket(SocketHandlerBase socketbase, ZoneEventData? zonedata, DraggableEventData? dragdata) => CheckPapper(socketbase.Transform);
}
