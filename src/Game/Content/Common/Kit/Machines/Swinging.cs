using Framework.Actions;
using Framework.Core;

namespace Content.Common;

/// <summary>The animator beside it shows a door or a lid, shut and then open: here it swings from one to the other.</summary>
[SavedLast, Needs(typeof(ActionGameObjectAnimator))]
public class Swinging : Component, IPutToRest
{
    public Hinge Hinge = Hinge.Upright;

    private Leaf? _leaf;

    public void PutToRest() => _leaf?.End();

    protected override void WhenStarted()
    {
        if (Get<ActionGameObjectAnimator>() is not { gameObjects: [var shut, var open] } animator) return;

        _leaf = new Leaf(this, Hinge, [shut], [open], []);
        _leaf.Show(animator.currentIndex > 0);
        animator.OnAnimationChange += (_, index, _) => _leaf.Turn(index > 0);
    }
}
