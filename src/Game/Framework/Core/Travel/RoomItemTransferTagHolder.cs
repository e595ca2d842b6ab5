namespace Framework.Core;

/// <summary>Marks a thing that is on its way from a sender to a receiver. Both are names of rooms.</summary>
public class RoomItemTransferTagHolder : Component
{
    public string originalRoomName = "";
    public string goToRoomName = "";
}
