using Services;

namespace Framework.Core.Managers;

/// <summary>Answers what rooms want to know of the sister games.</summary>
[Manager(isUnique: false)]
public class AppManager : ManagerBase
{
    public override int Order => ManagerOrder.APP_MANAGER;

    public bool IsAppInstalled(string identifier)
    {
        var isInstalled = ApplicationHandler.IsAppInstalled(identifier);
        Log.Info($"{typeof(AppManager).FullName} Is {identifier} installed - {isInstalled}");
        return isInstalled;
    }
}
