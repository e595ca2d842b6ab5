using Framework.Actions;

namespace Framework.Custom;

/// <summary>Sounds when it is hit: the board of a hoop, the ground below.</summary>
public sealed class Zorvi2BasketballCollision : Behaviour
{
    public ActionAudioControl? actionAudioControl;

    /// <summary>What passes through it counts as well.</summary>
    public bool detectTriggerCollision;

    protected override void WhenContactBegan(Contact contact) => actionAudioControl.OrNull()?.Execute();

    protected override void WhenTriggerEntered(Collider2D other)
    {
        if (detectTriggerCollision) actionAudioControl.OrNull()?.Execute();
    }
}
