namespace Framework.Core;

/// <summary>
/// A thing that may leave its room and its game. Besides being part of its room it is kept in a file of its own, where
/// every game of the family finds it.
/// </summary>
public sealed class Shareable : Component
{
    public ShareableFlags ShareOptions;

    [Saved]
    private int _characterCategory;

    [Saved]
    private uint _favorite;

    /// <summary>Names the kind of thing; the same in all games.</summary>
    public ShareableTag? shareableTag;

    /// <summary>The character's place in the menu.</summary>
    public int CharacterCategory
    {
        get => _characterCategory;
        set => _characterCategory = value;
    }

    /// <summary>Not 0 when the player likes the character best.</summary>
    public uint Favorite
    {
        get => _favorite;
        set => _favorite = value;
    }
}

public enum ShareableFlags
{
    WriteToSharedFolder = 0,
    Character = 1,

    /// <summary>Gets no file: it only travels with the player.</summary>
    ItemToTransfer = 2,
}
