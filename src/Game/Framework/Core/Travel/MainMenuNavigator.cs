namespace Framework.Core;

/// <summary>
/// Leads from the main menu back to play: to the room that a sister game asked for, to the last one, or to the entrance.
/// </summary>
public class MainMenuNavigator : RoomNavigator
{
    protected override void WhenStarted()
    {
        base.WhenStarted();
        if (RoomManager is null || saveManager is null) return;

        goToRoom = TakeWish() ?? FindLastRoom() ?? RoomManager.FindRoom(Room.RoomTypes.Entrance);
        if (goToRoom is null) Log.Error($"{GetType()} No Entrance type room found and no room with name {saveManager.LastLoadedRoom}. Main menu navigator will not work!", this);
    }

    /// <summary>A wish counts once. One for a room that is not in this game leads where the navigator leads anyway.</summary>
    private Room? TakeWish()
    {
        var wish = saveManager!.GoToRoomNameJSON;
        if (wish.Length == 0) return null;

        saveManager.GoToRoomNameJSON = "";
        return RoomManager!.FindRoom(wish) ?? goToRoom.OrNull();
    }

    private Room? FindLastRoom()
    {
        if (RoomManager!.FindRoom(saveManager!.LastLoadedRoom) is not { } last) return null;

        if (RoomManager.LastLocationPercentage >= 0) startLocation = RoomManager.LastLocationPercentage;
        return last;
    }
}
