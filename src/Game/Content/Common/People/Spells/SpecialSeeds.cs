using Framework.Core;

namespace Framework.Extensions;

/// <summary>
/// On food, it makes whoever eats that float, shrink or change colour for a while. For that time the eater's body gets a second
/// one, the holder, which runs the effect and is never saved.
/// </summary>
public class SpecialSeeds : Behaviour, IPutToRest
{
    public SpecialEffects effect;
    public Color tintColor;

    private FoodItem? food;

    /// <summary>The mouth that it was last held to.</summary>
    private Transform? target;

    private Spell? _spell;

    public enum SpecialEffects
    {
        none = 0,
        floating = 1,
        minimizing = 2,
        tinting = 3,
    }

    /// <summary>A holder is at work from the moment it is added.</summary>
    bool IPutToRest.HasBegun => true;

    /// <summary>One that is at work on him already only lasts longer. Nothing happens to somebody who sits.</summary>
    public void AddEffectToCharacter(Transform characterTransform)
    {
        if (characterTransform.GetAbove<CharacterController>() is not { } character) return;

        var body = character.Transform.GetChild(0).GameObject;
        if (body.GetAll<SpecialSeeds>().Find(other => other.effect == effect && other._spell is not null) is { } running)
        {
            running._spell!.Prolong();
            return;
        }

        var holder = body.Add<SpecialSeeds>();
        (holder.HideFlags, holder.effect, holder.tintColor) = (DoNotSave, effect, tintColor);
        holder.StartEffect(character);
    }

    public void PutToRest()
    {
        if (_spell is not { } spell) return;

        _spell = null;
        spell.Undo();
        Destroy(this);
    }

    protected override void WhenStarted()
    {
        food = Get<FoodItem>();
        food?.OnSendConsumingTarget += Food_OnSendConsumingTarget;
        food?.OnConsumed += Food_OnConsumed;
    }

    // Late, so that no hop or squash of the body has the last word on its size.
    protected override void WhenLateFrame()
    {
        if (_spell?.Step(Time.Delta) == false) PutToRest();
    }

    protected override void WhenDisabled()
    {
        if (!GameObject.Scene.IsUnloading) PutToRest();
    }

    protected override void WhenDestroyed()
    {
        food?.OnSendConsumingTarget -= Food_OnSendConsumingTarget;
        food?.OnConsumed -= Food_OnConsumed;
    }

    private void Food_OnSendConsumingTarget(Transform obj) => target = obj;

    private void Food_OnConsumed()
    {
        if (target != null) AddEffectToCharacter(target!);
    }

    private void StartEffect(CharacterController character)
    {
        _spell = character.GetAbove<Core.Sockets.Socket>() is not null ? null : effect switch
        {
            SpecialEffects.floating => new Floating(character),
            SpecialEffects.minimizing => new Shrinking(character),
            SpecialEffects.tinting => new Tinting(character, tintColor),
            _ => null,
        };
        if (_spell is null) Destroy(this);
    }
}
