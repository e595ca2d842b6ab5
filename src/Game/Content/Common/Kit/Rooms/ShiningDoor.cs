using Framework.Core;
using Framework.Core.App;

namespace Content.Common;

/// <summary>
/// Shines from the tap until the player is through. A sister game takes a moment to come, and the last picture of this one
/// stays on the screen meanwhile.
/// </summary>
[SavedLast]
public class ShiningDoor : Behaviour
{
    public GameObject? Shine;

    private RoomNavigator? _way;
    private AppStatusController? _sister;

    protected override void WhenStarted() => (_way, _sister) = (Get<RoomNavigator>(), Get<AppStatusController>());

    protected override void WhenFrame() => Shine.OrNull()?.SetActive(_way.OrNull()?.IsAboutToSetOut == true || IsOpening);

    private bool IsOpening => _sister != null && Stage.Current.Device.Launcher.NextGame is { } next && next == _sister!.BundleId;
}
