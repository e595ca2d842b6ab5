using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// Fruit hangs under the first child, where each visit finds the plant full. What was picked is saved while somebody or something
/// holds it; what lies about is gone on the next visit, or a bed would bury the garden.
/// </summary>
public partial class SeedPlant
{
    /// <summary>Where fruit was picked. The last one grows first.</summary>
    private readonly Stack<SeedBase.FruitSetup> _queuedPositions = [];

    public event Action? OnFruitCreated;

    public event Action? OnFruitRemoved;

    private Transform? Branches => Transform.ChildCount > 0 ? Transform.GetChild(0) : null;

    public virtual void CreateFruits()
    {
        foreach (var slot in fruitPositions) CreateFruit(slot);
    }

    public virtual void CreateFruit(SeedBase.FruitSetup slot)
    {
        if (fruit.OrNull() is not { } template || Branches is not { } branches) return;

        var copy = Copy(template, branches);
        copy.HideFlags = DoNotSave;
        if (copy.Get<Draggable>() is { } thing)
        {
            thing.ignoreGravity = true;
            thing.StayWhereMade();
            thing.onPointerDown += Fruit_onPointerDown;
        }
        else
        {
            Log.Warning($"{GetType().FullName} no draggable on fruit from plant: {Name}", this);
        }

        copy.Transform.LocalPosition = slot.fruitPosition;
        copy.Transform.LocalRotation = Quaternion.AboutZ(slot.fruitRotation);
        copy.Transform.LocalScale = new Vector3(slot.fruitMaxScale.x, slot.fruitMaxScale.y, 1);
        copy.SetActive(true);
        copy.Get<Draggable>()?.PopUp();
        EventPair.Raise(OnFruitCreated, FruitCreated);
    }

    protected virtual void CreateFruitInvoke()
    {
        if (_queuedPositions.TryPop(out var slot)) CreateFruit(slot);
    }

    private static void DropIfOnlyTapped(UpInputData inputData)
    {
        if (inputData.target is not Draggable picked) return;

        picked.onPointerUp -= DropIfOnlyTapped;
        if (picked.WasDragged) return;

        picked.SetNullParent();
        if (inputData.isTap) picked.BeginFall();
    }

    private void Bear(GameObject? template, SeedBase.FruitSetup[] slots)
    {
        if (template != null) fruit = template;
        fruitPositions = [.. slots];
    }

    private void Fruit_onPointerDown(DownInputData inputData)
    {
        if (inputData.target is not Draggable picked) return;

        picked.onPointerDown -= Fruit_onPointerDown;
        picked.onPointerUp += DropIfOnlyTapped;
        if (picked.Get<DraggableSocketHandler>() is { } handler)
        {
            handler.onReceivedBySocket += _ => picked.GameObject.HideFlags = HideFlags.None;
            handler.onRemovedFromSocket += _ => picked.GameObject.HideFlags = DoNotSave;
        }

        picked.ignoreGravity = false;
        var pose = picked.Transform;
        _queuedPositions.Push(new() { fruitPosition = pose.LocalPosition, fruitRotation = pose.LocalEulerAngles.z, fruitMaxScale = pose.LocalScale });
        CallLater(nameof(CreateFruitInvoke), generateItemsInterval);
        EventPair.Raise(OnFruitRemoved, FruitRemoved);
    }

    private void RemoveFruits()
    {
        _queuedPositions.Clear();
        foreach (var hanging in Branches?.GetAllBelow<Draggable>(includeInactive: true) ?? []) DestroyNow(hanging.OrNull()?.GameObject);
    }
}
