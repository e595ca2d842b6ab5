using Framework.Actions;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>What till, gate and packing table agree on.</summary>
internal static class Checkout
{
    /// <summary>Any holder of yes and no on a thing is its paid mark; an empty one says no.</summary>
    public static bool SaysUnpaid(this DataHolderBool? mark) => mark is not null && !mark.GetValue(0);

    public static void RunInLoop(this ActionSpriteAnimator? animator)
    {
        if (animator.OrNull() is not { } pictures) return;

        // While it is still coming to a stop, it would go on backwards.
        if (pictures.direction < 0) pictures.Pause();

        pictures.endBehaviour = AnimCompleteActions.Loop;
        pictures.Execute();
    }

    public static void RunOut(this ActionSpriteAnimator? animator)
    {
        if (animator.OrNull() is not { } pictures) return;

        pictures.endBehaviour = AnimCompleteActions.Stop;
        pictures.Revert();
    }
}
