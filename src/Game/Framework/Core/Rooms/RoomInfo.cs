namespace Framework.Core;

/// <summary>What rooms were described with before <see cref="Room"/>. Old data may still hold it.</summary>
[SavedLast]
public class RoomInfo : DataAsset
{
    public string roomName = "";
    public bool noSliders;
    public float leftLimit;
    public float rightLimit;
    public List<Sprite> backgrounds = [];
}
