/*
 * Recolours the garments in the torso socket or changes the sticker pictures of one, then drops
 * them from the socket and has it receive them again. Dyeing keeps the garments in a list for one
 * frame before a routine returns them; printing returns its garment at once. PutToRest ends that
 * wait early. Both changes first read the socket anew, so the outfit field need not be current
 * beforehand.
 */
using System.Collections;
using Framework.Core;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>What it does to a garment. That is taken out and put back, so that a dummy in the machine wears it anew.</summary>
public partial class Zorvi1ClothMachine : IPutToRest
{
    private Outfit? outfit;

    /// <summary>Those that are out for a frame.</summary>
    private List<Outfit> outfits = [];

    public void UpdateSocket() => outfit = torsoSocket.OrNull()?.GetBelow<Outfit>();

    public void EmptySocket() => outfit = null;

    /// <summary>Whether the garment has a layer with "sticker" in its name.</summary>
    public bool HasPattern()
    {
        UpdateSocket();
        foreach (var layer in outfit?.torso ?? [])
        {
            Log.Info($"{layer.renderer.OrNull()?.Name} {IsSticker(layer.renderer)}", this);
            if (IsSticker(layer.renderer)) return true;
        }

        return false;
    }

    /// <summary>The first that is not white.</summary>
    public int GetColorChannel(Outfit garment) => Math.Max(Array.FindIndex(garment.tintChannels, static tint => tint != Color.White), 0);

    public void ChangeClothColor(Color color)
    {
        UpdateSocket();
        // A colour with alpha 0 means that none was chosen.
        if (outfit is not { } first || color.a == 0 || isPattern || torsoSocket!.Count == 0) return;
        // Collected before the removal, because afterwards they are no longer found below the
        // socket.
        outfits = torsoSocket.GetAllBelow<Outfit>(includeInactive: true);
        torsoSocket.TryToRemoveAll(drop: true, supressErrors: false);
        Log.Info("outfits length: " + outfits.Count, this);
        // The first garment decides the channel for all. Tints of white, red, white give 1; all
        // white gives -1 from the search, which becomes 0.
        var channel = GetColorChannel(first);
        foreach (var garment in outfits) garment.TintLayers(channel, color);
        currentColor = color;
        StartRoutine(PutBackSoon());
    }

    public void ChangePattern(int index)
    {
        UpdateSocket();
        if (outfit is not { } garment || !isPattern || index < 0 || index >= patterns.Length) return;
        currentIndex = index;
        foreach (var layer in garment.torso.Where(static layer => IsSticker(layer.renderer)))
        {
            layer.renderer!.Sprite = layer.spriteZeroAdult = layer.spriteOneAdult = patterns[index];
        }

        // A folded list that is too short or has a gap here leaves the folded picture as it was.
        if (patternsFolded.ElementAtOrDefault(index).OrNull() is { } folded)
        {
            foreach (var part in garment.folded.Where(static part => IsSticker(part.renderer))) part.renderer!.Sprite = folded;
        }

        torsoSocket!.TryToRemoveAll(drop: true, supressErrors: false);
        PutBack(garment);
    }

    public void PutToRest()
    {
        var waiting = outfits;
        // Emptied before anything is put back, so the routine finds nothing left to do if
        // PutToRest was called during its wait.
        outfits = [];
        foreach (var garment in waiting) PutBack(garment);
    }

    private static bool IsSticker(SpriteRenderer? renderer) => renderer.OrNull()?.Name.Contains("sticker", StringComparison.OrdinalIgnoreCase) == true;

    private IEnumerator PutBackSoon()
    {
        yield return null;
        PutToRest();
    }

    private void PutBack(Outfit garment)
    {
        // A garment that was destroyed or picked up meanwhile is left alone.
        if (garment.OrNull()?.Get<Draggable>() is not { IsInHand: false } thing) return;
        thing.muteNextDropsound = true;
        torsoSocket.OrNull()?.TryToReceive(thing.GameObject);
        thing.muteNextDropsound = false;
    }
}
