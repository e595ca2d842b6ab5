/*
 * Reads from the device who installed the game. Validation keeps the name in its saved state,
 * where ValidateApp overwrites it on each run. ValidationManager instead hands installer and
 * install mode to a callback.
 */
namespace Services.Validation;

/// <summary>Notes who installed the game, for the user's record. Nothing depends on the answer.</summary>
[Saved]
public class Validation : BaseManager<Validation>
{
    [NotSaved]
    public ValidationManager? validationManager;

    private string source = "";

    /// <summary>
    /// The fallback is also stored, so an empty name stays "not_recognized" after the first read
    /// until ValidateApp runs again.
    /// </summary>
    public string Source => source.Length > 0 ? source : source = "not_recognized";

    public override void Initialize()
    {
        base.Initialize();
        IsInitialized = true;
    }

    public void StartUp() => ValidateApp();

    public void ValidateApp()
    {
        source = Stage.Current.Device.Installer;
        Log.Info(Tag + "Installed name: " + source);
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        validationManager = validationManager.OrNull() ?? Get<ValidationManager>();
    }
}

/// <summary>Tells who installed the game and in which way.</summary>
[NotSaved]
public class ValidationManager : Component
{
    private Action<string>? m_callback;

    public void ValidateApp(Action<string> callback)
    {
        // Kept beyond the immediate call below, so that ValidationResponse can report once more
        // before dropping it.
        m_callback = callback;
        callback($"{Stage.Current.Device.Installer}-{Stage.Current.Device.InstallMode}");
    }

    public void ValidationResponse(string response)
    {
        m_callback?.Invoke(response);
        m_callback = null;
    }
}
