using Framework.Actions;

namespace Framework.Custom;

/// <summary>Flip books that run until they are told to stop: belts, the light of the alarm.</summary>
internal static class Loops
{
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
