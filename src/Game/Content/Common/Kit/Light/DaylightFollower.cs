using Framework.Core.FlatLight;
using Framework.Core.Managers;

namespace Content.Common;

/// <summary>Something that looks different the darker it is. It is told whenever that has changed, before the room is lit.</summary>
[SavedLast]
public abstract class DaylightFollower : Behaviour
{
    private FlatLightManager? _lighting;
    private RoomManager? _rooms;
    private float _shown;

    /// <summary>From 0 (day) to 1 (night).</summary>
    protected virtual float DarknessOf(FlatLightManager lighting) => lighting.currentPercent;

    protected abstract void Show(float darkness);

    protected override void WhenEnabled()
    {
        _lighting = ManagerRunner.FindManager<EnvironmentManager>()?.flatLightManager;
        _rooms = ManagerRunner.FindManager<RoomManager>();
        _shown = -1;
        CatchUp();
    }

    protected override void WhenLateFrame() => CatchUp();

    private void CatchUp()
    {
        // The time of day is known only once the room has loaded.
        if (_lighting is null || _rooms is not { IsChangingRoom: false }) return;

        var darkness = DarknessOf(_lighting);
        if (darkness != _shown) Show(_shown = darkness);
    }
}
