namespace Framework.Core.Skins;

/// <summary>One look that a thing can have.</summary>
[Serializable]
public sealed class SkinData
{
    public SkinTag? skinTag;

    /// <summary>The whole thing in this look, for the picker and for boxes.</summary>
    public Sprite? previewIcon;

    /// <summary>One for each of <see cref="Skin.spriteRenderers"/>.</summary>
    public Sprite?[]? sprites;

    /// <summary>The sister game whose parcel brings it; none for the others.</summary>
    public string? gameBundleID;

    /// <summary>Where it is unpacked when it was bought.</summary>
    public string? originalRoomName = "";
}
