/*
 * Copies a garment's sprite layers onto the anchors of its wearer and keeps the copies in step
 * with the body. CloneAllSprites fills one array for the torso and one for each limb, in which a
 * picture is matched to its layer by index. The handlers for body and hand changes swap the
 * pictures and then call UpdateOutfitClones, which decides what is shown. As a jacket can cover
 * shirt sleeves, UpdateAllWornBy repeats that decision for all garments of a wearer.
 */
namespace Framework.Extensions;

/// <summary>The copies on the wearer: making them, bending them, and which of them are seen.</summary>
public sealed partial class Outfit
{
    private const string CloneMark = "(Outfit Clone)";

    /// <summary>
    /// A mirrored left arm borrows offset and pictures from the right one, while its renderers are
    /// still copied from armLeft. Cloning and picture changes must both go through this property,
    /// or the two would disagree.
    /// </summary>
    private SpriteLayer[] LeftArmSource => mirrorArms ? armRight : armLeft;

    private SpriteLayer[] LeftLegSource => mirrorLegs ? legRight : legLeft;

    /// <summary>Shirt sleeves would stand out from those of a jacket.</summary>
    private bool HasSleevesCovered => isShirt && shirtHasSleeves && WornBy(character).Exists(other =>
        other is { isJacket: true, jacketHasSleeves: true, IsActiveAndEnabled: true, IsLeaving: false } && !ReferenceEquals(other, this));

    /// <summary>
    /// Without a wearer or anchors the fields stay as they are. Otherwise they are overwritten
    /// without removing earlier copies, so DestroyClones has to come first when there are any.
    /// </summary>
    public void CloneAllSprites()
    {
        if (character.OrNull()?.outfitData is not { } anchors) return;

        flatLightCloneTargetIndexes = null;
        torsoClone = CloneSprites(torso, anchors.GetByIndex(0), torso);
        armRightClone = CloneSprites(armRight, anchors.GetByIndex(1), armRight);
        armLeftClone = CloneSprites(armLeft, anchors.GetByIndex(2), LeftArmSource);
        legRightClone = CloneSprites(legRight, anchors.GetByIndex(3), legRight);
        legLeftClone = CloneSprites(legLeft, anchors.GetByIndex(4), LeftLegSource);
    }

    public void DestroyClones()
    {
        FlatLightRemove();
        // One object for each array is enough: the copy is a single hierarchy made from the first
        // layer's renderer, and the other pictures lie below it. This relies on the first picture
        // sitting on the copy's root.
        foreach (var clone in allLayerClones) DestroyNow(clone?.FirstOrDefault().OrNull()?.GameObject);
        torsoClone = armRightClone = armLeftClone = legRightClone = legLeftClone = null;
    }

    public void OnBodyStateChanged(CharacterBase charBase, CharacterState state)
    {
        // Every state other than Sitting counts as not sitting and gets spriteZeroAdult.
        var isSitting = state == CharacterState.Sitting;
        ChangeSprites(legRightClone, legRight, isSitting, onlySpecial: false);
        ChangeSprites(legLeftClone, LeftLegSource, isSitting, onlySpecial: false);
        ChangeSprites(torsoClone, torso, isSitting, onlySpecial: true);
        UpdateOutfitClones();
    }

    public void OnHandStateChanged(CharacterBase charBase, bool right, bool left)
    {
        ChangeSprites(armRightClone, armRight, right, onlySpecial: false);
        ChangeSprites(armLeftClone, LeftArmSource, left, onlySpecial: false);
        UpdateOutfitClones();
    }

    /// <summary>Shows the copies that belong to a garment of its kind, unless it is hidden itself or a jacket covers them.</summary>
    public void UpdateOutfitClones()
    {
        var isSeen = IsActiveAndEnabled;
        // A visible shirt under a jacket with sleeves therefore shows its torso copy but neither
        // arm.
        var hasArms = isSeen && (isShirt || isJacket || isBaby) && !HasSleevesCovered;
        var hasLegs = isSeen && (isPants || isBaby);
        SetClonesActive(torsoClone, isSeen);
        SetClonesActive(armRightClone, hasArms);
        SetClonesActive(armLeftClone, hasArms);
        SetClonesActive(legRightClone, hasLegs);
        SetClonesActive(legLeftClone, hasLegs);
    }

    /// <summary>
    /// This ignores the kind of garment and any covering jacket, and holds only until
    /// UpdateOutfitClones next runs.
    /// </summary>
    public void SetClonesActive(bool active)
    {
        foreach (var clone in allLayerClones) SetClonesActive(clone, active);
    }

    public void SetClonesActive(SpriteRenderer?[]? renderers, bool active)
    {
        foreach (var picture in renderers ?? []) picture.SetShown(active);
    }

    /// <summary>The copies that are not hidden; with <paramref name="needInactives"/> also those that are switched off.</summary>
    public SpriteRenderer[] GetClonedRenderers(bool needTorso, bool needArms, bool needLegs, bool needInactives) =>
    [
        .. allLayerClones.Zip([needTorso, needArms, needArms, needLegs, needLegs])
            .SelectMany(static group => (group.Second ? group.First : null) ?? [])
            .OfType<SpriteRenderer>()
            .Where(picture => picture != null && picture.GameObject.IsActive && (needInactives || picture.Enabled)),
    ];

    /// <summary>Previews too, which are on no list of the socket.</summary>
    private static List<Outfit> WornBy(CharacterBase? wearer) =>
        wearer.OrNull()?.socketData.outfit.OrNull()?.GetAllBelow<Outfit>(includeInactive: true).FindAll(outfit => ReferenceEquals(outfit.character, wearer)) ?? [];

    /// <summary>What is seen of one garment depends on the others.</summary>
    private static void UpdateAllWornBy(CharacterBase? wearer)
    {
        // The pattern also fails for null, so a missing wearer and one that is leaving both end
        // here.
        if (wearer is not { IsLeaving: false }) return;

        foreach (var outfit in WornBy(wearer)) outfit.UpdateOutfitClones();
    }

    private static void ChangeSprites(SpriteRenderer?[]? renderers, SpriteLayer[] layers, bool isOn, bool onlySpecial)
    {
        // Zip stops at the shorter side, so surplus pictures or layers are left alone.
        foreach (var (picture, layer) in (renderers ?? []).Zip(layers))
        {
            if (!onlySpecial || layer.special != 0) picture.Show(isOn ? layer.spriteOneAdult : layer.spriteZeroAdult);
        }
    }

    /// <summary>
    /// The first of the layers supplies the object to copy and their number the expected count;
    /// source supplies only the offset, with the first layer standing in when source is empty. The
    /// result is null when the anchor or the first renderer is missing.
    /// </summary>
    private SpriteRenderer?[]? CloneSprites(SpriteLayer[] layers, Transform? parent, SpriteLayer[] source)
    {
        if (parent == null || layers.FirstOrDefault()?.renderer.OrNull() is not { } template) return null;

        var copy = Copy(template.Transform, parent);
        copy.Name = template.Name + CloneMark;
        (copy.LocalPosition, copy.LocalRotation, copy.LocalScale) = ((source.FirstOrDefault() ?? layers[0]).offset, Quaternion.Identity, Vector3.One);

        SpriteRenderer[] pictures = [.. copy.GetAllBelow<SpriteRenderer>(includeInactive: true)];
        FlatLightAdd(pictures);
        // A mismatch is only reported and the pictures are still returned. With three pictures for
        // two layers, ChangeSprites would never touch the third.
        if (pictures.Length != layers.Length)
        {
            Log.Error(
                $"Outfit <b>{Name}</b> put {pictures.Length} renderers on {parent.Name} for {layers.Length} layers: "
                + $"{string.Join(", ", layers.Select(static layer => layer.renderer.OrNull()?.Name ?? "<i>NULL</i>"))}\n"
                + string.Join(", ", pictures.Select(static picture => picture.Name)), GameObject);
        }

        return [.. pictures];
    }
}
