/*
 * Filters what may be put on or into the hands of a figure by hooking vetoes into its sockets on
 * creation and unhooking them on destruction. Anything that carries a CharacterController is
 * refused by both clothes and hands. A garment must also pass the accept flags, and once received
 * its drag collider is set according to canUndress.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>A dummy to dress. It keeps its pose, and its clothes are pulled off where they are drawn.</summary>
public class CharacterMannequin : CharacterBase
{
    public OutfitDictionary outfitDictionary = [];
    public bool acceptOutfitShirt = true;
    public bool acceptOutfitJacket = true;
    public bool acceptOutfitPants = true;
    public bool acceptOutfitBabies;
    public bool canUndress = true;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (socketData.outfit.OrNull() is { } clothes)
        {
            clothes.shouldReceiveSocketHandler += ShouldReceiveOutfit;
            clothes.onReceivedHandlerBase += ReceiveOutfit;
        }

        SetHandVeto(ShouldHandReceive, asked: true);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        if (socketData.outfit.OrNull() is { } clothes)
        {
            clothes.shouldReceiveSocketHandler -= ShouldReceiveOutfit;
            clothes.onReceivedHandlerBase -= ReceiveOutfit;
        }

        SetHandVeto(ShouldHandReceive, asked: false);
    }

    private static bool ShouldHandReceive(SocketHandlerBase handler, ZoneEventData? zone, DraggableEventData? draggable) =>
        handler.Get<CharacterController>() is null;

    private bool ShouldReceiveOutfit(SocketHandlerBase handler, ZoneEventData? zone, DraggableEventData? draggable)
    {
        if (handler.Get<CharacterController>() is not null) return false;
        if (handler.Get<Outfit>() is not { } outfit) return true;

        // A flag blocks only garments marked with its kind, and one marked with several needs all
        // of their flags: something both shirt and jacket is refused if either flag is off.
        return (acceptOutfitShirt || !outfit.isShirt) && (acceptOutfitJacket || !outfit.isJacket)
            && (acceptOutfitPants || !outfit.isPants) && (acceptOutfitBabies || !outfit.isBaby);
    }

    private void ReceiveOutfit(Socket socket, SocketHandlerBase? item)
    {
        // The flag is read once, on receipt, so changing canUndress later does not affect clothes
        // that are already on.
        if (item.OrNull()?.Get<Outfit>()?.Owner?.draggableCollider.OrNull() is { } area) area.Enabled = canUndress;
    }

    [Serializable]
    public class OutfitDictionary : SaveableDictionary<Outfit, Vector4>;
}
