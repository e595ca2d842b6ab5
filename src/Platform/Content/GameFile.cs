namespace Platform;

/// <summary>One game of the family: a title and the scenes it starts with.</summary>
public sealed record GameFile
{
    public string Name { get; set; } = "";

    public string Title { get; set; } = "";

    /// <summary>By build index: the first one is loaded at the start.</summary>
    public string[] Scenes { get; set; } = [];
}
