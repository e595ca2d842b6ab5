using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>
/// A body with skin, poses and twelve places to wear and hold things: what people and mannequins have in common. It finds
/// its parts by their names.
/// </summary>
public abstract partial class CharacterBase : Behaviour, ICharacterTraits, IWearer
{
    public List<string> syncTargets = [];

    /// <summary>Pictures and anchors have been found.</summary>
    public bool inited;

    public CharacterData? characterData;
    public CharacterState state;
    public bool handRightFull;
    public bool handLeftFull;
    public Color skinColor;
    public string[]? handsTargets;
    public OutfitData outfitData;
    public SocketData socketData;

    private RoomManager? _rooms;

    public event Action<CharacterBase, CharacterState>? onBodyStateChanged;

    /// <summary>Tells whether the right hand is full, and the left one.</summary>
    public event Action<CharacterBase, bool, bool>? onHandsStateChanged;

    public CharacterAge age => characterData.OrNull()?.age ?? CharacterAge.Adult;

    public CharacterGender gender => characterData.OrNull()?.gender ?? CharacterGender.Male;

    /// <summary>Whoever is held with these over a seat, a bed or a ladder is on it. The head reaches over it from the floor before it, too.</summary>
    public Vector2 Hips => (outfitData.torso.OrNull() ?? Transform).Position;

    /// <summary>What is in the outfit socket, the oldest first, seen or not.</summary>
    public IEnumerable<Outfit> Outfits => (socketData.outfit.OrNull()?.elements ?? []).Select(static item => item.OrNull()?.Get<Outfit>()).OfType<Outfit>();

    CharacterAge ICharacterTraits.Age => age;

    CharacterGender ICharacterTraits.Gender => gender;

    CharacterState ICharacterTraits.State => state;

    bool ICharacterTraits.IsRightHandFull => handRightFull;

    bool ICharacterTraits.IsLeftHandFull => handLeftFull;

    /// <summary>The arms stay as they are: they follow what the hands hold.</summary>
    public virtual void ChangeBodyState(CharacterState newState)
    {
        state = newState;
        characterData?.LoadWithBlacklist(stateTargets, newState, stateBothHands);
        characterData?.LoadSprites(null, legRight, state);
        characterData?.LoadSprites(null, legLeft, state);
        onBodyStateChanged?.Invoke(this, state);
    }

    public virtual void ChangeRightHandState(bool newState)
    {
        PoseArm(armRight, stateHandRight, newState);
        handRightFull = newState;
        onHandsStateChanged?.Invoke(this, handRightFull, handLeftFull);
    }

    public virtual void ChangeLeftHandState(bool newState)
    {
        PoseArm(armLeft, stateHandLeft, newState);
        handLeftFull = newState;
        onHandsStateChanged?.Invoke(this, handRightFull, handLeftFull);
    }

    /// <param name="color">Of all the skin.</param>
    /// <param name="save">It is the character's own from now on; else it lasts until the next room.</param>
    public void SetSkinColor(Color color, bool save)
    {
        if (save) skinColor = color;
        foreach (var skin in (ReadOnlySpan<SpriteRenderer?>)[head, torso, armRight, armLeft, legRight, legLeft]) skin.Paint(color);
    }

    public void ResetSkinColor() => SetSkinColor(skinColor, save: false);

    /// <summary>Clothes of these kinds drop to the floor.</summary>
    public void RemoveOutfit(bool isShirt, bool isJacket, bool isPants, bool isBaby)
    {
        foreach (var outfit in Outfits.ToArray())
        {
            if ((isShirt && outfit.isShirt) || (isJacket && outfit.isJacket) || (isPants && outfit.isPants) || (isBaby && outfit.isBaby))
            {
                socketData.outfit!.TryToRemove(outfit.GameObject, drop: true, supressErrors: false);
            }
        }
    }

    public void RemoveOutfitShirt() => RemoveOutfit(isShirt: true, false, false, false);

    public void RemoveOutfitJacket() => RemoveOutfit(false, isJacket: true, false, false);

    public void RemoveOutfitPants() => RemoveOutfit(false, false, isPants: true, false);

    public void RemoveOutfitBaby() => RemoveOutfit(false, false, false, isBaby: true);

    public void RemoveOutfitAll() => RemoveOutfit(true, true, true, true);

    protected override void WhenCreated()
    {
        Init(force: true);
        ResetSkinColor();
    }

    protected override void WhenStarted()
    {
        if (ManagerRunner.FindManagerRunner()?.FillManager(ref _rooms) == true) _rooms!.OnRoomLoaded += RoomLoaded;
        ListenToSockets(true);

        // What is worn from the start may have been put on before anybody listened.
        foreach (var socket in socketData.GetSocketsForSubscription())
        {
            foreach (var item in socket.OrNull()?.elements ?? []) SocketReceived(socket!, item);
        }

        foreach (var socket in (ReadOnlySpan<Socket?>)[socketData.neck, socketData.hat, socketData.wig, socketData.face, socketData.shoeRight, socketData.shoeLeft, socketData.gloveRight, socketData.gloveLeft])
        {
            foreach (var item in socket.OrNull()?.elements ?? []) (item as DraggableSocketHandler)?.Straighten();
        }
    }

    protected override void WhenDestroyed()
    {
        if (_rooms != null) _rooms.OnRoomLoaded -= RoomLoaded;
        ListenToSockets(false);
    }

    protected virtual void SocketReceived_HandRight(Socket? socket, SocketHandlerBase? socketHandlerBase)
    {
    }

    protected virtual void SocketRemoved_HandRight(Socket? socket, SocketHandlerBase? socketHandlerBase)
    {
    }

    protected virtual void SocketReceived_HandLeft(Socket? socket, SocketHandlerBase? socketHandlerBase)
    {
    }

    protected virtual void SocketRemoved_HandLeft(Socket? socket, SocketHandlerBase? socketHandlerBase)
    {
    }

    protected virtual void Socket_OutfitChange(Socket? socket, SocketHandlerBase? socketHandlerBase)
    {
    }

    /// <summary>The pictures of a worn thing sort among those of the body: a wig is before the head and behind it.</summary>
    protected virtual void SocketReceived(Socket socket, SocketHandlerBase? socketHandlerBase) => SetGrouped(socketHandlerBase, false);

    protected virtual void SocketRemoved(Socket socket, SocketHandlerBase? socketHandlerBase) => SetGrouped(socketHandlerBase, true);

    /// <summary>Has both hands ask before they take something, or no longer.</summary>
    private protected void SetHandVeto(Utility.Interogation<SocketHandlerBase, ZoneEventData?, DraggableEventData?>.InterogationDelegate veto, bool asked)
    {
        foreach (var hand in (ReadOnlySpan<Socket?>)[socketData.handRight, socketData.handLeft])
        {
            if (hand == null) continue;

            if (asked) hand.shouldReceiveSocketHandler += veto;
            else hand.shouldReceiveSocketHandler -= veto;
        }
    }

    private protected static void Listen(Socket? socket, bool listen, Socket.SocketHandlerBaseDelegate received, Socket.SocketHandlerBaseDelegate removed)
    {
        if (socket == null) return;

        socket.onReceivedHandlerBase -= received;
        socket.onRemovedHandlerBase -= removed;
        if (!listen) return;

        socket.onReceivedHandlerBase += received;
        socket.onRemovedHandlerBase += removed;
    }

    private static void SetGrouped(SocketHandlerBase? item, bool grouped)
    {
        if (item.OrNull()?.Get<SortingGroup>() is { } group) group.Enabled = grouped;
    }

    private void ListenToSockets(bool listen)
    {
        Listen(socketData.handRight, listen, SocketReceived_HandRight, SocketRemoved_HandRight);
        Listen(socketData.handLeft, listen, SocketReceived_HandLeft, SocketRemoved_HandLeft);
        socketData.handRight.OrNull()?.onReceivingHandlerBase -= ReachOutRight;
        socketData.handLeft.OrNull()?.onReceivingHandlerBase -= ReachOutLeft;
        if (listen) socketData.handRight.OrNull()?.onReceivingHandlerBase += ReachOutRight;
        if (listen) socketData.handLeft.OrNull()?.onReceivingHandlerBase += ReachOutLeft;
        Listen(socketData.outfit, listen, Socket_OutfitChange, Socket_OutfitChange);
        foreach (var socket in socketData.GetSocketsForSubscription()) Listen(socket, listen, SocketReceived, SocketRemoved);
    }

    /// <summary>The arm is bent before the thing sets off to the hand, or both would jump at the end.</summary>
    private void ReachOutRight(Socket hand, SocketHandlerBase item, Socket.ReceiveData arrival) => SocketReceived_HandRight(hand, item);

    private void ReachOutLeft(Socket hand, SocketHandlerBase item, Socket.ReceiveData arrival) => SocketReceived_HandLeft(hand, item);

    private void RoomLoaded(Room room) => ResetSkinColor();

    private void PoseArm(SpriteRenderer? arm, string[] parts, bool isFull)
    {
        var pose = isFull ? CharacterState.Sitting : CharacterState.Standing;
        characterData?.LoadWithWhitelist(stateTargets, pose, parts);
        characterData?.LoadSprites(arm, null, pose);
    }
}
