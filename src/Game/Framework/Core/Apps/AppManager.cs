using Framework.Core.General.Street;
using Services;

namespace Framework.Core.Managers;

/// <summary>Answers what rooms want to know of the sister games, and leads to them or to their store pages.</summary>
[Manager(isUnique: true)]
public class AppManager : ManagerBase
{
    private static readonly string s_name = typeof(AppManager).FullName!;

    public override int Order => ManagerOrder.APP_MANAGER;

    /// <summary>The games of the street; null until the services have brought them.</summary>
    public List<StreetGameData>? Data { get; set; }

    public void Initialize(List<StreetGameData> data)
    {
        Log.Info($"{s_name} Initializing");
        Data = data;
        foreach (var game in data) Log.Info($"{game.name} {game.id} {game.identifier} {game.is_published}");
    }

    public StreetGameData? FindGameByIdentifier(string identifier) => Data?.Find(game => game.identifier == identifier);

    public bool IsAppInstalled(string identifier)
    {
        var isInstalled = ApplicationHandler.IsAppInstalled(identifier);
        Log.Info($"{s_name} Is {identifier} installed - {isInstalled}");
        return isInstalled;
    }

    public bool IsAppPublished(string identifier)
    {
        if (FindGameByIdentifier(identifier) is not { } game)
        {
            Log.Info($"{s_name} Can't find app with bundle  {identifier}");
            return false;
        }

        Log.Info($"{s_name} Is {identifier} published - {game.is_published}");
        return game.is_published;
    }

    /// <inheritdoc cref="ApplicationHandler.OpenApplication"/>
    public void OpenApp(string identifier)
    {
        Log.Info($"{s_name} Opening app with bundle {identifier}");
        ApplicationHandler.OpenApp(identifier);
    }

    /// <summary>The way to a game's store page, which leads through a sum for grown-ups.</summary>
    /// <param name="referenceGameObject">The house or book that was tapped.</param>
    /// <param name="identifier">Of a game that the street lists.</param>
    public void ShowParentalControl(GameObject referenceGameObject, string identifier)
    {
        if (Stage.Current.Scenes.Get<IStoreGate>() is not { } gate) return;

        if (!gate.IsStoreAvailable) gate.ShowNoInternetConnectionPopup();
        else if (FindGameByIdentifier(identifier) is { } game) gate.ShowGate(referenceGameObject, game);
        else Log.Info($"{s_name} Street game  with bundle [{identifier}] is NULL!");
    }
}

/// <summary>What stands between a room and the store.</summary>
public interface IStoreGate
{
    bool IsStoreAvailable { get; }

    void ShowNoInternetConnectionPopup();

    void ShowGate(GameObject asker, StreetGameData game);
}
