using Framework.Core.Managers;
using Framework.Core.Sockets;

namespace Framework.Core;

/// <summary>One end of a way that things take without the player.</summary>
public abstract class RoomItemTransfer : Component
{
    public Socket? socket;

    protected RoomManager? roomManager;

    protected override void WhenStarted() => ManagerRunner.FindManagerRunner()?.FillManager(ref roomManager);
}
