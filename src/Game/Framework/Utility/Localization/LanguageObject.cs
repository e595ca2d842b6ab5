namespace LanguageLocalization.Core;

/// <summary>What the text file of one language holds.</summary>
[Serializable]
public class LanguageObject
{
    public string? languageName;
    public Entries[]? entries;

    [Serializable]
    public class Entries
    {
        public string? key;
        public string? value;
    }
}
