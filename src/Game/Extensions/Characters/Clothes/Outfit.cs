using Framework.Core;
using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>
/// A garment. It lies about folded; in somebody's outfit socket it hides, and copies of its layers hang on the torso, the
/// arms and the legs, where they move and bend with the body.
/// </summary>
public sealed partial class Outfit : DraggableEventSubscriber, IWornWithOthers
{
    public bool isShirt;
    public bool isJacket;
    public bool isPants;

    /// <summary>One piece, and the only kind that babies wear.</summary>
    public bool isBaby;

    /// <summary>Its sleeves hide those of a shirt.</summary>
    public bool jacketHasSleeves;

    public bool shirtHasSleeves;

    /// <summary>The left arm takes pictures, place and channels from the right one.</summary>
    public bool mirrorArms;

    public bool mirrorLegs;

    /// <summary>What is seen while nobody wears it.</summary>
    public Transform? foldedParent;

    /// <summary>Holds the layers that are copied, and is never seen.</summary>
    public Transform? spriteSetsParent;

    /// <summary>Each group is its first layer's picture and all pictures below that, in the order of the tree.</summary>
    public SpriteLayer[] torso = [];

    public SpriteLayer[] armRight = [];
    public SpriteLayer[] armLeft = [];
    public SpriteLayer[] legRight = [];
    public SpriteLayer[] legLeft = [];
    public TintedRenderer[] folded = [];

    /// <summary>Who wears it.</summary>
    public CharacterBase? character;

    /// <summary>A copy for show: it hides what is worn and does not replace it.</summary>
    public bool isPreview;

    public Color[] tintChannels = [];

    /// <summary>The copies on the wearer, one for each layer.</summary>
    public SpriteRenderer?[]? torsoClone;

    public SpriteRenderer?[]? armRightClone;
    public SpriteRenderer?[]? armLeftClone;
    public SpriteRenderer?[]? legRightClone;
    public SpriteRenderer?[]? legLeftClone;

    /// <summary>Offset and size of its touch box before a mannequin stretched it; zero when none has.</summary>
    [Saved]
    private Vector4 originalDraggableCollider;

    /// <summary>What the thing had before it was put on a mannequin.</summary>
    [Saved]
    private float yOffsetInHand;

    [Saved]
    private int[]? flatLightCloneTargetIndexes;

    /// <summary>It has been given the colours of its channels once.</summary>
    [Saved, SavedLast]
    private bool painted;

    private readonly List<HidingGroup> hidingGroups = [];

    /// <summary>In the order of the wearer's anchors.</summary>
    public SpriteLayer[][] allLayers => [torso, armRight, armLeft, legRight, legLeft];

    public SpriteRenderer?[]?[] allLayerClones => [torsoClone, armRightClone, armLeftClone, legRightClone, legLeftClone];

    private Collider2D? TouchArea => Owner?.draggableCollider.OrNull();

    public bool AgeCompatible(CharacterAge age) => isBaby == (age == CharacterAge.Baby);

    public void Equip(CharacterBase? characterBase, Socket? socket)
    {
        if (characterBase.OrNull() is not { } wearer) return;
        if ((socket.OrNull() ?? wearer.socketData.outfit.OrNull()) is not { } place || !place.HasTag(SocketTagValues.CHARACTER_OUTFIT)) return;

        if (character != null) Unequip();
        character = wearer;
        if (!AgeCompatible(wearer.age)) return;

        Transform.LocalPosition = Vector3.Zero;
        SetSubscription(true);
        CloneAllSprites();
        ChangeSprites(torsoClone, torso, wearer.state == CharacterState.Sitting, onlySpecial: false);
        OnBodyStateChanged(wearer, wearer.state);
        OnHandStateChanged(wearer, wearer.handRightFull, wearer.handLeftFull);
        if (wearer is CharacterMannequin) InteractiveEquip();

        if (foldedParent != null) foldedParent.GameObject.SetActive(false);
        else Log.Warning($"Folded Parent not set for Outift <b> {Name}</b>.", GameObject);
        if (TouchArea is { } area) area.Enabled = false;

        Replace(place);
        UpdateAllWornBy(wearer);
    }

    public void Unequip()
    {
        if (character is CharacterMannequin) InteractiveUnequip();

        var wearer = character.OrNull();
        SetSubscription(false);
        DestroyClones();
        foreach (var group in hidingGroups) group.OrNull()?.Remove(Transform);
        hidingGroups.Clear();
        UpdateAllWornBy(wearer);
        if (GameObject.IsLeaving) return;

        foldedParent.OrNull()?.GameObject.SetActive(true);
        if (TouchArea is { } area) area.Enabled = true;
    }

    /// <summary>Follows the wearer's poses, or lets the wearer go.</summary>
    public void SetSubscription(bool subscribe)
    {
        if (character.OrNull() is { } wearer)
        {
            wearer.onBodyStateChanged -= OnBodyStateChanged;
            wearer.onHandsStateChanged -= OnHandStateChanged;
            if (subscribe)
            {
                wearer.onBodyStateChanged += OnBodyStateChanged;
                wearer.onHandsStateChanged += OnHandStateChanged;
            }
        }

        if (!subscribe) character = null;
    }

    public bool ShouldBeReceived(Socket socket, ZoneEventData? zone, DraggableEventData? draggable) =>
        !socket.HasTag(SocketTagValues.CHARACTER_OUTFIT) || socket.GetAbove<CharacterBase>(includeInactive: true) is not { } wearer || AgeCompatible(wearer.age);

    public bool TakesOff(Component other) => other.Get<Outfit>() is { } worn && !ReferenceEquals(worn, this)
        && (isBaby || (isShirt && worn.isShirt) || (isJacket && worn.isJacket) || (isPants && worn.isPants));

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (Handler is { } handler) handler.shouldBeReceivedBySocket += ShouldBeReceived;
        foreach (var layer in allLayers.SelectMany(static group => group)) layer.Init();

        if (spriteSetsParent != null) spriteSetsParent.GameObject.SetActive(false);
        else Log.Warning($"Sprite Sets Parent not set for Outfit <b>{Name}</b>!", GameObject);

        SetSubscription(true);
        FindLight();
        if (!painted) PaintFirst();
    }

    protected override void WhenEnabled() => UpdateAllWornBy(character);

    protected override void WhenDisabled() => UpdateAllWornBy(character);

    protected override void WhenDestroyed()
    {
        var handler = Handler;
        base.WhenDestroyed();
        if (handler is not null) handler.shouldBeReceivedBySocket -= ShouldBeReceived;
        if (GameObject.Scene.IsUnloading) return;

        var wasWorn = character != null;
        Unequip();

        // A preview is on no list of the socket, which would not notice it go.
        if (isPreview && wasWorn && GetAbove<Socket>(includeInactive: true) is { IsLeaving: false } socket) socket.DispatchRemovedEvent(handler);
    }

    protected override void OnSocketReceived(Socket socket)
    {
        isPreview |= this.IsCalledLike("preview");
        Equip(socket.GetAbove<CharacterBase>(includeInactive: true), socket);
    }

    protected override void OnSocketRemove(Socket socket) => Unequip();

    /// <summary>What it takes the place of drops to the floor; a preview only hides it.</summary>
    private void Replace(Socket socket)
    {
        foreach (var other in socket.GetAllBelow<Outfit>(includeInactive: true))
        {
            if (!TakesOff(other)) continue;

            if (isPreview)
            {
                hidingGroups.Add(HidingGroup.AddTransformToHidingGroup(other.Transform, Transform));
            }
            else if (!other.isPreview && other.Handler is { } worn && ReferenceEquals(worn.CurrentSocket, socket))
            {
                // A preview may be hiding it, and would hide it on the floor too.
                other.Get<HidingGroup>()?.RemoveAll();
                other.GameObject.SetActive(true);
                socket.TryToRemove(worn, drop: true, supressErrors: false);
            }
        }
    }

    /// <summary>One picture of a garment, as it looks on a straight limb and on a bent one.</summary>
    [Serializable]
    public class SpriteLayer
    {
        public SpriteRenderer? renderer;

        /// <summary>Standing, or with an empty hand.</summary>
        public Sprite? spriteZeroAdult;

        /// <summary>Sitting, or with a full hand; left out, the same.</summary>
        public Sprite? spriteOneAdult;

        /// <summary>Else its channel makes it white.</summary>
        public bool tintable = true;

        /// <summary>Which of the garment's colours it has; -1 for none.</summary>
        public int channel = -1;

        /// <summary>Not 0 on a torso layer that changes when the wearer sits: a skirt.</summary>
        public int special;

        /// <summary>Of the whole group from its anchor; only that of the first layer counts.</summary>
        public Vector2 offset;

        public SpriteLayer()
        {
        }

        public SpriteLayer(SpriteRenderer? renderer, Sprite? spriteZeroAdult, Sprite? spriteOneAdult, int special)
        {
            (this.renderer, this.spriteZeroAdult, this.spriteOneAdult, this.special) = (renderer, spriteZeroAdult, spriteOneAdult, special);
            Init();
        }

        public SpriteLayer(SpriteLayer other) : this(other.renderer, other.spriteZeroAdult, other.spriteOneAdult, other.special)
        {
        }

        public void Init() => spriteOneAdult = spriteOneAdult.OrNull() ?? spriteZeroAdult;
    }

    /// <summary>A picture of the folded garment.</summary>
    [Serializable]
    public class TintedRenderer
    {
        public SpriteRenderer? renderer;
        public bool tintable = true;
        public int channel = -1;
    }
}
