namespace Framework.Core;

/// <summary>What an item knows of a zone it is over, from the moment it came there.</summary>
public sealed class ZoneEventData
{
    /// <summary>Game time of the first contact.</summary>
    public float EnterTime { get; set; }

    public Vector3 EnterDraggableWorldPosition { get; set; }

    public Quaternion EnterDraggableRotation { get; set; }

    /// <summary>All that the item overlapped when it last looked.</summary>
    public Collider2D[]? OverlapingColliders { get; set; }

    public Zone? Zone { get; set; }

    public float StayTime => Time.Now - EnterTime;
}
