/*
 * Swaps two objects through TakePlaceOf: an execute puts the swap object where the target was, a
 * revert does the opposite. A toggle chooses between them, so its own two moments enclose those of
 * the command it calls.
 */
using Framework.Utility;

namespace Framework.ActionModules;

/// <summary>Shows one object in the place of another.</summary>
[Serializable]
public sealed class ActionModuleGameObjectSwap : ActionModuleGameObject
{
    public GameObject? swapTargetGameObject;

    public void Execute() => Execute(null, null);

    /// <summary>Objects that are given take the place of those it knows.</summary>
    public void Execute(Transform? target, Transform? swap)
    {
        if (!TakeObjects(target, swap)) return;

        RaiseExecuteStart();
        swapTargetGameObject.TakePlaceOf(targetGameObject);
        RaiseExecuteEnd();
    }

    public void Revert() => Revert(null, null);

    /// <inheritdoc cref="Execute(Transform?, Transform?)"/>
    public void Revert(Transform? target, Transform? swap)
    {
        if (!TakeObjects(target, swap)) return;

        RaiseRevertStart();
        targetGameObject.TakePlaceOf(swapTargetGameObject);
        RaiseRevertEnd();
    }

    public void Toggle() => Toggle(null, null);

    /// <inheritdoc cref="Execute(Transform?, Transform?)"/>
    public void Toggle(Transform? target, Transform? swap)
    {
        if (targetGameObject == null) return;

        RaiseToggleStart();
        // The target known before this call decides, as given objects are taken only inside
        // Execute or Revert. An active target is swapped out, an inactive one comes back.
        if (targetGameObject.IsActive) Execute(target, swap);
        else Revert(target, swap);
        RaiseToggleEnd();
    }

    private bool TakeObjects(Transform? target, Transform? swap)
    {
        // Given objects are kept for later calls, even when the other one is missing and the
        // command is dropped before its first moment.
        if (target != null) targetGameObject = target.GameObject;
        if (swap != null) swapTargetGameObject = swap.GameObject;
        if (targetGameObject != null && swapTargetGameObject != null) return true;

        Log.Warning($"{GetType().FullName} target or swap GO are null.");
        return false;
    }
}
