using Framework.Core.Managers;

namespace Content.Common;

/// <summary>The way to another room. It stands open while the player goes through.</summary>
[SavedLast]
public class Door : Behaviour
{
    /// <summary>The name of the room behind it.</summary>
    public string Room = "";

    /// <summary>Where the view starts there, from 0 (left) to 1; below 0 the room decides.</summary>
    public float Start = -1;

    public GameObject[] Closed = [];

    public GameObject[] Open = [];

    public void GoThrough()
    {
        if (ManagerRunner.FindManagerRunner()?.GetManager<RoomManager>() is not { } rooms) return;

        foreach (var part in Closed) part.SetActive(false);
        foreach (var part in Open) part.SetActive(true);
        rooms.GoToRoom(Room, Start);
    }
}
