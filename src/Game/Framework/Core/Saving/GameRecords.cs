namespace Framework.Core;

/// <summary>What one game of the family remembers of itself in the shared folder.</summary>
public sealed class UniqueData
{
    /// <summary>The last room that was not the main menu.</summary>
    public string LastRoomName = "";

    /// <summary>The family's count of resets when this game last took note of it.</summary>
    public long DeleteAllIndex;

    public bool firstStart = true;

    /// <summary>The format of this game's saves; empty in records of old.</summary>
    public string BuildVersion = "";
}

/// <summary>What all games of the family know of each other.</summary>
public sealed class CommonData
{
    /// <summary>Counts the resets of all saves.</summary>
    public long DeleteAllIndex;

    /// <summary>Counts the saves.</summary>
    public long SaveIndex;

    public string JsonSharingVersion = "";
    public string BuildVersion = "";

    /// <summary>The room that the next game to start should open.</summary>
    public string GoToRoomName = "";

    public bool IsDayTime = true;

    /// <summary>The looks of things that the player has in all games.</summary>
    public string[] skinTags = [];
}
