/*
 * Plays a sound and spawns an effect when an item lands, as the ColliderMaterial prescribes.
 * TriggerDropped and TriggerPlaced both go through Apply, which checks the material and the kind
 * of landing, then runs Trigger, PostProcessing and the matching event in that order. The item
 * travels in currentDraggable rather than down the calls, so it has to be set before the trigger;
 * PostProcessing reads it and clears it once the effect has been adjusted.
 */
using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Core;

/// <summary>Gives a surface or socket its material.</summary>
public class ColliderMaterialEntity : Component
{
    public ColliderMaterial? socketMaterial;
    public FrameworkEvent Dropped = new();
    public FrameworkEvent Placed = new();

    /// <summary>The item that lands; callers set it first.</summary>
    public Draggable? currentDraggable;

    public enum TriggerType
    {
        /// <summary>
        /// Being zero, this is what a material has when its triggerType was never set, so such a
        /// material answers to both landings.
        /// </summary>
        DroppedAndPlaced = 0,
        Dropped = 1,
        Placed = 2,
    }

    public void TriggerDropped(Transform target, Draggable draggable, float dropSoundVolume)
    {
        currentDraggable = draggable;
        TriggerDropped(target, dropSoundVolume);
    }

    public void TriggerDropped(Transform target, float dropSoundVolume) => Apply(TriggerType.Dropped, Dropped, target, dropSoundVolume);

    public void TriggerPlaced(Transform target, Draggable draggable, float dropSoundVolume)
    {
        currentDraggable = draggable;
        TriggerPlaced(target, dropSoundVolume);
    }

    public void TriggerPlaced(Transform target, float dropSoundVolume) => Apply(TriggerType.Placed, Placed, target, dropSoundVolume);

    /// <summary>Sound and effect alone, whatever the landing.</summary>
    public GameObject? Trigger(Transform target, float dropSoundVolume)
    {
        // A material without clips only logs an error here; the effect is still spawned.
        TriggerSound(target, dropSoundVolume);
        return TriggerSpawn(target);
    }

    public bool CheckMaterialAndTriggerType(TriggerType triggerType)
    {
        if (socketMaterial == null)
        {
            Log.Error($"The SocketMaterial found on {Name} is NULL!", this);
            return false;
        }

        // With Placed on the material, a call for Dropped gives false, and Apply then ends without
        // sound, effect or event.
        return socketMaterial.triggerType == TriggerType.DroppedAndPlaced || socketMaterial.triggerType == triggerType;
    }

    public void TriggerSound(Transform target, float dropSoundVolume)
    {
        if (socketMaterial.OrNull()?.audioClips is not { Length: > 0 } clips)
        {
            Log.Error($"The SocketMaterial found on {Name}is empty!", this);
            return;
        }

        SoundManager.GetSoundManager()?.Play(Dice.Shared.Pick(clips), dropSoundVolume, is3D: true, target: target);
    }

    /// <summary>The effect ends up beside the target, so that it stays when the thing is taken away.</summary>
    public GameObject? TriggerSpawn(Transform target)
    {
        // Effects are optional: unlike missing clips, an empty list is passed over without a log.
        if (socketMaterial.OrNull()?.gameObjects is not { Length: > 0 } effects) return null;

        var template = effects[Dice.Shared.Int(0, effects.Length)];
        var effect = Copy(template, target.Position, Quaternion.Identity, Transform);
        effect.Name = template.Name + " (ColliderMaterialFX)";
        effect.Transform.SetParent(target.Parent);
        if (!socketMaterial!.saveSpawnedObjects) effect.HideFlags = DoNotSave;
        return effect;
    }

    /// <summary>Has the effect drawn with the item that landed.</summary>
    public void PostProcessing(GameObject? go)
    {
        if (go == null || currentDraggable == null) return;

        // The material is read without a check here, so a caller other than Apply must make sure
        // that it is set.
        if (socketMaterial!.overrideDropSound) currentDraggable.muteNextDropsound = true;
        if (currentDraggable.sortingGroup.OrNull() is { } place)
        {
            if (go.Get<SortingGroup>() is { } group)
            {
                (group.SortingLayer, group.SortingOrder) = (place.SortingLayer, place.SortingOrder);
            }
            else
            {
                // Without a group on its root object, the effect has its particle renderers set
                // one by one, inactive ones too.
                foreach (var particles in go.GetAllBelow<ParticleRenderer>(includeInactive: true))
                {
                    (particles.SortingLayer, particles.SortingOrder) = (place.SortingLayer, place.SortingOrder);
                }
            }
        }

        // Otherwise a later landing reported without an item would have its effect drawn with this
        // one.
        currentDraggable = null;
    }

    private void Apply(TriggerType type, FrameworkEvent told, Transform target, float dropSoundVolume)
    {
        if (!CheckMaterialAndTriggerType(type)) return;

        PostProcessing(Trigger(target, dropSoundVolume));
        // Listeners are told last, when an item whose effect was spawned is already gone from
        // currentDraggable.
        told?.Invoke();
    }
}
