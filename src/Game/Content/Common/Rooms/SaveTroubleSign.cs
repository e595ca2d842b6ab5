using Framework.Core;
using Framework.Core.Managers;

namespace Content.Common;

/// <summary>Tells the player, in words and a picture, what keeps the game from saving.</summary>
[SavedLast]
public class SaveTroubleSign : Behaviour
{
    /// <summary>Asks to close or minimise the other game.</summary>
    public GameObject? OtherGameIsOpen;

    public GameObject? DiskRefuses;

    private RoomManager? _rooms;

    protected override void WhenCreated()
    {
        if (ManagerRunner.FindManagerRunner()?.FillManager(ref _rooms) == true) _rooms!.OnSaveTrouble += Show;
    }

    protected override void WhenDestroyed()
    {
        if (_rooms is not null) _rooms.OnSaveTrouble -= Show;
    }

    private void Show(SaveTrouble trouble)
    {
        OtherGameIsOpen.OrNull()?.SetActive(trouble == SaveTrouble.OtherGameIsOpen);
        DiskRefuses.OrNull()?.SetActive(trouble == SaveTrouble.DiskRefuses);
    }
}
