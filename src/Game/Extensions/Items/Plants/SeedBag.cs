using Framework.Actions;
using Framework.Core;

namespace Framework.Extensions;

/// <summary>Sows the plant that it is held over for long enough. Once it has been thrown away, it comes back full.</summary>
public class SeedBag : SeedBase
{
    public float pourDuration = 2;

    /// <summary>How many pours it holds.</summary>
    public int seedsCount = 5;

    public DraggableInteractionsCustomizer? interactionsCustomizer;
    public int usedCount;

    /// <summary>Goes one step with each pour, so it has one state more than there are seeds.</summary>
    public ActionBaseAnimator? animator;

    private Component? _currentTarget;

    /// <summary>Completes a pour.</summary>
    public void ChangeState()
    {
        if (!Enabled) return;

        animator.OrNull()?.Execute();
        if (seedPlant == null) seedPlant = _currentTarget.OrNull()?.Get<SeedPlant>();
        SetupPlant();
        interactionsCustomizer.OrNull()?.RevertModules();
        usedCount++;
    }

    protected override void WhenDesigned()
    {
        if (interactionsCustomizer == null) interactionsCustomizer = GameObject.GetOrAdd<DraggableInteractionsCustomizer>();
    }

    protected override void WhenCreated()
    {
        interactionsCustomizer?.OnStart += InteractionCustomizer_OnStart;
        interactionsCustomizer?.OnEnd += InteractionCustomizer_OnEnd;
        draggable = Get<Draggable>();
        if (draggable is null) Log.Error($"{GetType().FullName} no draggable on {Name}", this);
        else draggable.onDestroyed += Refill;
    }

    protected override void WhenDestroyed()
    {
        interactionsCustomizer?.OnStart -= InteractionCustomizer_OnStart;
        interactionsCustomizer?.OnEnd -= InteractionCustomizer_OnEnd;
        draggable?.onDestroyed -= Refill;
    }

    protected virtual void InteractionCustomizer_OnStart(Component? target)
    {
        if (!Enabled) return;

        (_currentTarget, seedPlant) = (target, null);
        if (usedCount < seedsCount && target.OrNull()?.Get<SeedPlant>() is { Enabled: true }) CallLater(nameof(ChangeState), pourDuration);
        else interactionsCustomizer!.RevertModules();
    }

    protected virtual void InteractionCustomizer_OnEnd(Component? target)
    {
        _currentTarget = target;
        CancelCall(nameof(ChangeState));
    }

    private void Refill(Draggable bag)
    {
        usedCount = 0;
        animator.OrNull()?.ResetAnimation(updateVisualState: true);
    }
}
