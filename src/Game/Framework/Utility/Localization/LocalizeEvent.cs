namespace LanguageLocalization.Core;

/// <summary>Tells all who show texts that the language has changed. Saves keep none of its listeners.</summary>
[Serializable]
public class LocalizeEvent
{
    // Sister games write and expect it; nothing here asks for it.
    [SavedLast] public string? m_TypeName = "";

    public event Action? OnRaised;

    public void Invoke() => OnRaised?.Invoke();
}
