using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>The parts of a body, and how they are found.</summary>
public abstract partial class CharacterBase
{
    /// <summary>The parts that a pose only moves.</summary>
    public static readonly IReadOnlyList<string> PositionTargets = ["Head", "Neck Socket"];

    /// <summary>The parts that a pose moves, turns and gives an area to touch.</summary>
    public static readonly IReadOnlyList<string> ColliderTargets =
    [
        "Torso Socket", "Arm Right Upper", "Arm Right Lower", "Arm Left Upper", "Arm Left Lower",
        "Leg Right Upper", "Leg Right Lower", "Leg Left Upper", "Leg Left Lower",
        "Hand Right Socket", "Hand Left Socket", "Glove Right Socket", "Glove Left Socket",
        "Arm Right", "Arm Left", "Leg Right", "Leg Left", "Shoe Right Socket", "Shoe Left Socket",
    ];

    private static readonly string[] stateHandRight = ["Arm Right", "Arm Right Upper", "Arm Right Lower", "Hand Right Socket", "Glove Right Socket"];
    private static readonly string[] stateHandLeft = ["Arm Left", "Arm Left Upper", "Arm Left Lower", "Hand Left Socket", "Glove Left Socket"];
    private static readonly string[] stateBothHands = [.. stateHandRight, .. stateHandLeft];

    protected Dictionary<string, Transform> stateTargets = [];
    protected SpriteRenderer? head;
    protected SpriteRenderer? torso;
    protected SpriteRenderer? armRight;
    protected SpriteRenderer? armLeft;
    protected SpriteRenderer? legRight;
    protected SpriteRenderer? legLeft;

    public SpriteRenderer? Head => head;

    public SpriteRenderer? Torso => torso;

    public SpriteRenderer? ArmRight => armRight;

    public SpriteRenderer? ArmLeft => armLeft;

    public SpriteRenderer? LegRight => legRight;

    public SpriteRenderer? LegLeft => legLeft;

    /// <summary>Those that poses have a row for and that were not found.</summary>
    public IEnumerable<string> MissingParts => PositionTargets.Concat(ColliderTargets).Except(stateTargets.Values.Select(static part => part.Name));

    public void Init(bool force)
    {
        LoadStateTargets();
        if (inited && !force) return;

        inited = true;
        InitRendererInChild(Transform, ref head, "head");
        InitRendererInParent(socketData.outfit.OrNull()?.Transform, ref torso, ref outfitData.torso, "outfit");
        InitRendererInParent(socketData.handRight.OrNull()?.Transform, ref armRight, ref outfitData.armRight, "outfit");
        InitRendererInParent(socketData.handLeft.OrNull()?.Transform, ref armLeft, ref outfitData.armLeft, "outfit");
        InitRendererInParent(socketData.shoeRight.OrNull()?.Transform, ref legRight, ref outfitData.legRight, "outfit");
        InitRendererInParent(socketData.shoeLeft.OrNull()?.Transform, ref legLeft, ref outfitData.legLeft, "outfit");
    }

    public void LoadStateTargets()
    {
        syncTargets = ["Head", "Neck Socket", "Torso Socket"];
        stateTargets = CharacterData.LoadStateTargets(Transform, [.. PositionTargets], [.. ColliderTargets], socketData.GetAllSockets());
    }

    /// <summary>The first picture on or below an object that has the word in its name.</summary>
    protected static void InitRendererInChild(Transform? startGO, ref SpriteRenderer? renderer, string search) =>
        renderer = startGO.OrNull()?.GameObject.GetBelow<SpriteRenderer>(picture => picture.IsCalledLike(search), includeInactive: true) ?? renderer;

    /// <summary>The limb that a socket hangs on, and the limb's first child that has the word in its name.</summary>
    protected static void InitRendererInParent(Transform? startTransform, ref SpriteRenderer? renderer, ref Transform? outfit, string search)
    {
        if (startTransform == null)
        {
            Log.Warning("Empty startTransform provided!");
            return;
        }

        if ((renderer = startTransform.Parent?.Get<SpriteRenderer>()) is null)
        {
            Log.Warning($"Renderer not found on {startTransform.Name}!", startTransform);
            return;
        }

        outfit = renderer.Transform.Children.FirstOrDefault(child => child.IsCalledLike(search)) ?? outfit;
    }

    /// <summary>Where things are worn and held.</summary>
    [Serializable]
    public struct SocketData
    {
        public Socket? outfit;
        public Socket? neck;
        public Socket? hat;
        public Socket? wig;
        public Socket? mouth;
        public Socket? face;
        public Socket? handRight;
        public Socket? handLeft;
        public Socket? shoeRight;
        public Socket? shoeLeft;
        public Socket? gloveRight;
        public Socket? gloveLeft;

        public readonly Socket?[] GetAllSockets() => [outfit, neck, hat, wig, mouth, face, handRight, handLeft, shoeRight, shoeLeft, gloveRight, gloveLeft];

        /// <summary>Those whose things are drawn as parts of the body.</summary>
        public readonly Socket?[] GetSocketsForSubscription() => [neck, hat, wig, mouth, face, shoeRight, shoeLeft];
    }

    /// <summary>Where clothes hang their pictures, so that they move with the limbs.</summary>
    [Serializable]
    public struct OutfitData
    {
        public Transform? torso;
        public Transform? armRight;
        public Transform? armLeft;
        public Transform? legRight;
        public Transform? legLeft;

        public readonly Transform? GetByIndex(int index) => index switch
        {
            0 => torso,
            1 => armRight,
            2 => armLeft,
            3 => legRight,
            4 => legLeft,
            _ => null,
        };
    }
}
