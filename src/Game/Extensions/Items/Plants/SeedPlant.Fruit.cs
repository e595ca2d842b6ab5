/*
 * Hangs copies of the fruit template under the plant's first child and regrows those that are
 * picked. Bear supplies the template and the slots, so it must run before CreateFruits has
 * anything to read. A press on a hanging fruit pushes its pose on a stack, and a delayed call pops
 * one pose and grows a fruit there. A copy stays out of saves until it is moved or let go
 * undragged.
 */
using Framework.Core;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Fruit hangs under the first child, where each visit finds the plant full. What was picked is saved like anything else.</summary>
public partial class SeedPlant
{
    /// <summary>Of the picked ones in a room. Then the oldest makes way, or a bed would bury the garden.</summary>
    private const int MostPicked = 24;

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
        // Finds nothing to pop, and so grows nothing, if RemoveFruits emptied the stack while the
        // call was pending.
        if (_queuedPositions.TryPop(out var slot)) CreateFruit(slot);
    }

    private static void DropIfOnlyTapped(UpInputData inputData)
    {
        if (inputData.target is not Draggable picked) return;

        picked.onPointerUp -= DropIfOnlyTapped;
        if (picked.WasDragged) return;

        picked.SetNullParent();
        picked.GameObject.HideFlags = HideFlags.None;
        if (inputData.isTap) picked.BeginFall();
    }

    private static void KeepOnceOff(DragInputData inputData)
    {
        if (inputData.target is not Draggable picked) return;

        picked.onPointerMoved -= KeepOnceOff;
        picked.GameObject.HideFlags = HideFlags.None;
    }

    private void Bear(GameObject? template, SeedBase.FruitSetup[] slots)
    {
        if (template != null) fruit = template;
        // Copies the array, so replacing entries in the seed's own leaves the plant alone; the
        // slot objects themselves stay shared.
        fruitPositions = [.. slots];
    }

    private void Fruit_onPointerDown(DownInputData inputData)
    {
        if (inputData.target is not Draggable picked) return;

        // Only the first press counts as picking; otherwise each later grab would queue another
        // fruit.
        picked.onPointerDown -= Fruit_onPointerDown;
        picked.onPointerUp += DropIfOnlyTapped;
        picked.onPointerMoved += KeepOnceOff;
        if (fruit != null) SimpleSpawner.MakeRoomFor(fruit, GameObject.Scene, MostPicked);
        picked.ignoreGravity = false;
        var pose = picked.Transform;
        // Pushed before the call is booked, since that call only pops: pick A, then B, and the
        // next call regrows B while A waits for a later one.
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
