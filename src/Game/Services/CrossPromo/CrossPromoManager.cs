using HostedDatabaseREST;

namespace Services.CrossPromo;

/// <summary>Knows this game's place among those of the family.</summary>
public class CrossPromoManager : BaseManager<CrossPromoManager>
{
    private int _gameId;
    private HostedDatabaseUser.InstalledGames? _thisGame;

    public enum ApplicationStore
    {
        AppStore = 0,
        PlayStore = 1,
        Amazon = 2,
    }

    /// <summary>Its entry for the user's record.</summary>
    public HostedDatabaseUser.InstalledGames ThisGame => _thisGame ??= new() { id = _gameId, details = new(Validation.Validation.Instance!.Source) };

    public override void Initialize()
    {
        base.Initialize();
        IsInitialized = true;
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        _gameId = GameInformations.Instance?.GameId ?? 0;
    }
}
