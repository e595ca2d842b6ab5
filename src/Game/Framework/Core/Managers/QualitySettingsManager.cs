namespace Framework.Core.Managers;

/// <summary>Sets how often the game draws, and keeps the screen awake.</summary>
[Manager(isUnique: true)]
public class QualitySettingsManager : ManagerBase
{
    public int TargetFramerate = 30;

    public override int Order => ManagerOrder.QUALITY_MANAGER;

    public override void HandleAwake(ManagerRunner runner)
    {
        base.HandleAwake(runner);
        Stage.Current.Device.TargetFrameRate = TargetFramerate;
        Stage.Current.Device.StaysAwake = true;
    }
}
