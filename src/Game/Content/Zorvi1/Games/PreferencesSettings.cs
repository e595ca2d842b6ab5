using Framework.Core;

namespace Framework.Custom;

/// <summary>Notes a small fact for other rooms when it is touched, such as where the player has come from.</summary>
[SavedLast]
public class PreferencesSettings : Behaviour
{
    public string? key;
    public string? value;
    public bool setOnPointerDown = true;

    /// <summary>One on its own object counts more.</summary>
    public Clickable? clickable;

    private static Preferences Preferences => Stage.Current.Storage.Preferences;

    public void SetValue(string text)
    {
        value = text;
        if (key is not null) Preferences.Set(key, text);
    }

    public string GetValue() => key is null ? "" : Preferences.GetString(key);

    protected override void WhenStarted()
    {
        clickable = Get<Clickable>() ?? clickable.OrNull();
        if (setOnPointerDown) clickable?.onPointerDown += OnPointerDown;
    }

    protected override void WhenDestroyed() => clickable?.onPointerDown -= OnPointerDown;

    private void OnPointerDown(DownInputData inputData)
    {
        if (value is not null) SetValue(value);
    }
}
