/*
 * Works out from the worn outfits which underwear pictures show and which buttons of the ring are
 * on. InitUnderwear finds the pictures when the character is created. Socket_OutfitChange recounts
 * everything whenever the outfit socket gains or loses something, and once from WhenStarted, after
 * the number of emotions is known.
 */
using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>What follows from the clothes: the underwear that shows, and the buttons that take them off.</summary>
public sealed partial class CharacterController
{
    public void InitUnderwear()
    {
        if (torso == null) return;

        underwearLegStanding = characterData.OrNull()?.underwearSprites.state1;
        underwearLegSitting = characterData.OrNull()?.underwearSprites.state2;
        // A picture that is not found by name leaves the field as it was.
        InitRendererInChild(torso.Transform, ref underwearTorso, "torso underwear");
        InitRendererInChild(torso.Transform, ref underwearPelvis, "pelvis underwear");
        InitRendererInChild(legRight.OrNull()?.Transform, ref underwearLegRight, "underwear");
        InitRendererInChild(legLeft.OrNull()?.Transform, ref underwearLegLeft, "underwear");
    }

    public void SetUnderwearRenderer(SpriteRenderer? renderer, bool hasIt) => renderer.SetShown(!hasIt);

    protected override void Socket_OutfitChange(Socket? socket, SocketHandlerBase? socketHandlerBase)
    {
        // Counted afresh over all outfits, so with two shirts on, taking one off keeps the torso
        // underwear hidden.
        var (baby, shirt, jacket, pants) = (false, false, false, false);
        foreach (var worn in Outfits) (baby, shirt, jacket, pants) = (baby || worn.isBaby, shirt || worn.isShirt, jacket || worn.isJacket, pants || worn.isPants);

        SetUnderwearRenderer(underwearTorso, shirt);
        SetUnderwearRenderer(underwearPelvis, pants);
        SetUnderwearRenderer(underwearLegRight, pants);
        SetUnderwearRenderer(underwearLegLeft, pants);

        // The clothes buttons follow those of the emotions: with 5 emotions, baby is 5, shirt 6,
        // jacket 7 and pants 8. The order of the list below must match the ring.
        var button = emotionsInContextMenu;
        foreach (var isWorn in (ReadOnlySpan<bool>)[baby, shirt, jacket, pants]) contextMenu.OrNull()?.ChangeButtonState(button++, isWorn, active: false);
    }

    private void ShowOwnUnderwear()
    {
        if (underwearTorsoSprite != null) underwearTorso.Show(underwearTorsoSprite);
        if (underwearPelvisSprite != null) underwearPelvis.Show(underwearPelvisSprite);
    }
}
