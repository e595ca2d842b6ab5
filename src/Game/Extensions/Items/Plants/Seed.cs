using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>A seed to drop into a plant's socket. It lies there until the plant is cleared, unless that returns its seeds at once, and then goes home.</summary>
public class Seed : SeedBase
{
    public bool canTakeOut;
    public bool hideOnReceive = true;
    public FrameworkEvent Planted = new();
    public FrameworkEvent PlantDestroyed = new();

    private DraggableSocketHandler? _socketHandler;

    public event Action? OnPlanted;

    public event Action? OnPlantDestroyed;

    /// <summary>Begins to listen. A hidden seed has no first frame, so its plant asks for this too.</summary>
    internal void Wake()
    {
        if (draggable is not null || (draggable = Get<Draggable>()) is null) return;

        draggable.onDestroyed += Draggable_onDestroyed;
        _socketHandler = Get<DraggableSocketHandler>();
        _socketHandler?.onReceivedBySocket += SocketHandler_onReceivedBySocket;
        _socketHandler?.onRemovedFromSocket += SocketHandler_onRemovedFromSocket;
        BelongTo(seedPlant.OrNull());
    }

    protected override void WhenStarted() => Wake();

    protected override void WhenDestroyed()
    {
        BelongTo(null);
        draggable?.onDestroyed -= Draggable_onDestroyed;
        _socketHandler?.onReceivedBySocket -= SocketHandler_onReceivedBySocket;
        _socketHandler?.onRemovedFromSocket -= SocketHandler_onRemovedFromSocket;
    }

    protected virtual void SocketHandler_onReceivedBySocket(Socket socket)
    {
        if (!socket.HasTag(SocketTagValues.MISC_SEED) || socket.Get<SeedPlant>() is not { } plant) return;

        if (plant.growStarted || plant.grown || !plant.Enabled)
        {
            socket.TryToRemove(_socketHandler!, drop: true, supressErrors: false);
            return;
        }

        BelongTo(plant);
        SetupPlant();
        if (hideOnReceive) GameObject.SetActive(false);
        draggable!.draggableRigidbody2D.OrNull()?.Simulated = canTakeOut;
        EventPair.Raise(OnPlanted, Planted);
        if (plant.returnsSeeds) GoHome();
    }

    protected virtual void SeedPlant_OnDestroyed()
    {
        if (this == null) return;

        GoHome();
        EventPair.Raise(OnPlantDestroyed, PlantDestroyed);
    }

    private void GoHome()
    {
        _socketHandler?.CurrentSocket.OrNull()?.TryToRemoveAll(drop: false, supressErrors: true);

        // A pot may be carried off before the seed's time has come.
        this.SetNullParent();
        draggable!.DestroyMe(forever: false, scaleDown: true, deactivate: true);
    }

    private void SocketHandler_onRemovedFromSocket(Socket socket) => BelongTo(null);

    private void Draggable_onDestroyed(Draggable seed) => BelongTo(null);

    private void BelongTo(SeedPlant? plant)
    {
        seedPlant?.OnDestroyed -= SeedPlant_OnDestroyed;
        seedPlant = plant;
        seedPlant?.OnDestroyed += SeedPlant_OnDestroyed;
    }
}
