using Framework.Actions;

namespace Framework.Custom;

/// <summary>The belt's pictures start to run when something comes onto it, and stop when the last thing has left.</summary>
[SavedLast]
public sealed class Zorvi3ConveyorBeltStarter : Behaviour
{
    public ActionSpriteAnimator? conveyorAnim;

    private readonly List<Collider2D?> _aboard = [];

    protected override void WhenContactBegan(Contact contact)
    {
        _aboard.Add(contact.Collider);
        conveyorAnim.RunInLoop();
    }

    protected override void WhenContactEnded(Contact contact)
    {
        _aboard.RemoveAll(foot => foot == null || ReferenceEquals(foot, contact.Collider));
        if (_aboard.Count == 0 && !GameObject.Scene.IsUnloading) conveyorAnim.RunOut();
    }
}
