using Framework.Core.Managers;

namespace Services.Rating;

/// <summary>A gift that has just been collected would be the moment to ask for a rating. Here that is a line in the log.</summary>
public class RatingPopupManager : BaseManager<RatingPopupManager>
{
    private DailyGiftManager? _dailyGiftManager;

    public override void Initialize()
    {
        base.Initialize();
        IsInitialized = true;
    }

    protected override void WhenStarted() => TaskManager.Instance!.WaitForManagerRunner()
        .ThenWaitUntil(static _ => ManagerRunner.FindManager<DailyGiftManager>() is not null)
        .Then(() =>
        {
            _dailyGiftManager = ManagerRunner.FindManager<DailyGiftManager>();
            _dailyGiftManager?.OnCollected += OnCollected;
        });

    protected override void WhenDestroyed() => _dailyGiftManager?.OnCollected -= OnCollected;

    private void OnCollected() => Log.Info($"{GetType().FullName} Can show {RatingPopup.CanShowRatingWindow()}");
}
