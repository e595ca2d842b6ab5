namespace Platform;

/// <summary>A text of the game's content that its readers make sense of themselves.</summary>
public sealed class TextAsset : Object
{
    public string Text { get; set; } = "";
}
