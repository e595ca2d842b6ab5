using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Core.App;

/// <summary>Says which game of the family a thing stands for. On a character it names the game that is its home.</summary>
public class AppStatusController : Behaviour
{
    public AppInfo? appInfoData;

    /// <summary>Its place in that list.</summary>
    public int currentSelectedIndex;

    [NotSaved]
    public Action<AppStatusController>? OnInit;

    public FrameworkEvent Init = new();

    private AppManager? _appManager;

    /// <summary>Empty for an entry that this game's list lacks, as a character from a newer sister may have.</summary>
    public string BundleId => appInfoData.OrNull()?.appInfo.ElementAtOrDefault(currentSelectedIndex)?.androidBundleId ?? "";

    public bool IsAppInstalled => AppManager.IsAppInstalled(BundleId);

    public bool IsAppPublished => AppManager.IsAppPublished(BundleId);

    public AppManager AppManager => _appManager ??= ManagerRunner.FindManager<AppManager>()!;

    public void OpenApp()
    {
        if (IsAppInstalled) AppManager.OpenApp(BundleId);
        else Log.Warning($"{GetType().FullName} can not open {BundleId}. App not installed!", this);
    }

    protected override void WhenStarted()
    {
        OnInit?.Invoke(this);
        Init.Invoke();
    }
}
