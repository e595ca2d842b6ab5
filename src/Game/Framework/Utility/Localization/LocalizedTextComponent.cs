namespace LanguageLocalization.Core;

/// <summary>Keeps the text of a control beside it in the language of the moment.</summary>
/// <typeparam name="T">The kind of control that shows the text.</typeparam>
public abstract class LocalizedTextComponent<T> : Behaviour where T : Component
{
    [Saved] private string? _key;

    /// <summary>Places the text differently in some languages; found on the same object when there is one.</summary>
    public LocalizedTextException? format;

    protected T? text;

    /// <summary>Names the text to show.</summary>
    public string? Key
    {
        get => _key;
        set
        {
            _key = value;
            LocalizeText();
        }
    }

    /// <summary>Says the same in another language, until that of the game changes.</summary>
    public void SayIn(Language language)
    {
        text = text.OrNull() ?? Get<T>();
        if (text is null)
        {
            Log.Warning($"{Name} has no {typeof(T).Name} to show \"{_key}\" with.", this);
            return;
        }

        SetText(text, Localization.Instance.GetText(_key ?? "", language), language);
        if (format.OrNull() is { } exception) Format(exception, text);
    }

    protected abstract void SetText(T control, string localized, Language language);

    protected abstract void Format(LocalizedTextException format, T control);

    protected override void WhenCreated() => format = Get<LocalizedTextException>();

    protected override void WhenEnabled()
    {
        Localization.Instance.Localize.OnRaised += LocalizeText;
        LocalizeText();
    }

    protected override void WhenDisabled() => Localization.Instance.Localize.OnRaised -= LocalizeText;

    private void LocalizeText() => SayIn(Localization.Instance.SelectedLanguage);
}
