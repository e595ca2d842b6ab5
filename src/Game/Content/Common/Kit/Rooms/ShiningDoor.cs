using Framework.Core;

namespace Content.Common;

/// <summary>
/// Shines from the tap until the player is through. A sister game takes a while to open her window, and the last picture of this
/// one stays on the screen meanwhile.
/// </summary>
[NotSaved]
public class ShiningDoor : Behaviour
{
    public GameObject? Shine;

    private RoomNavigator? _way;

    protected override void WhenStarted() => _way = Get<RoomNavigator>();

    protected override void WhenFrame() => Shine.OrNull()?.SetActive(_way.OrNull()?.IsAboutToSetOut == true);
}
