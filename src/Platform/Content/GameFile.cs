namespace Platform;

/// <summary>One game of the family: a title and the scenes it starts with.</summary>
public sealed record GameFile
{
    public string Name { get; set; } = "";

    public string Title { get; set; } = "";

    /// <summary>The name of the piece of data that tells this game from its sisters; empty when it has none.</summary>
    public string Information { get; set; } = "";

    /// <summary>By build index: the first one is loaded at the start.</summary>
    public string[] Scenes { get; set; } = [];
}
