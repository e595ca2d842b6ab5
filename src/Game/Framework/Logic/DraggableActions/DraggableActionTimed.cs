/*
 * Adds a timing to an effect and ties its module to saving: the module is set up on creation, gets
 * BeforeSave when put to rest, and is released on destruction. Subclasses supply the module and
 * name in Moves what it changes.
 */
using Framework.ActionModules;
using Framework.Core;

namespace Framework.DraggableActions;

/// <summary>An effect that takes its time and goes on after a save.</summary>
public abstract class DraggableActionTimed : DraggableActionEffect, IPutToRest, IMovesLook
{
    public ActionBasicProperty property = new();

    protected override ActionBasicProperty Timing => property;

    /// <summary>What it changes of its target.</summary>
    protected virtual LookParts Moves => LookParts.None;

    /// <summary>
    /// Only an enabled effect on the first child counts; with any other target the answer is None.
    /// </summary>
    LookParts IMovesLook.MovedParts => Enabled && Transform.ChildCount > 0 && Target == Transform.GetChild(0) ? Moves : LookParts.None;

    public void NoEventsNextRound() => Module.noEventsNextRound = true;

    public void SetDuration(float duration) => property.duration = duration;

    public void SetRandomDuration(float duration1, float duration2) => property.duration = Dice.Shared.Float(duration1, duration2);

    /// <summary>
    /// Keeps the given object itself, so a later SetDuration also changes it for others who hold
    /// it.
    /// </summary>
    public void SetProperties(ActionBasicProperty property) => this.property = property;

    /// <summary>It takes commands before its first frame.</summary>
    bool IPutToRest.HasBegun => Module.FollowsRooms;

    void IPutToRest.PutToRest() => Module.BeforeSave();

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Module.InitSaveLoad();
    }

    protected override void WhenDestroyed()
    {
        Module.UninitSaveLoad();
        base.WhenDestroyed();
    }
}
