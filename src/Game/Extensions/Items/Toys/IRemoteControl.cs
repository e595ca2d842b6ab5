namespace Framework.Extensions;

/// <summary>What a toy knows of its remote.</summary>
public interface IRemoteControl
{
    /// <summary>In the world.</summary>
    Vector3 Position { get; set; }

    /// <summary>Comes once, in the toy's first frame.</summary>
    void Init();

    /// <summary>Opens or closes it.</summary>
    void Toggle(bool enable);

    Transform GetTransform();
}

/// <summary>What a remote knows of its toy.</summary>
public interface IRemoteControlledToy
{
    void StartMoving();

    void StopMoving();

    Transform GetTransform();

    void SetDirection(RemoteToyDirections.Directions direction);

    void EnableDraggableComponent();

    void DisableDraggableComponent();
}

public static class RemoteToyDirections
{
    public enum Directions
    {
        Left = 0,
        Right = 1,
        Up = 2,
        Down = 3,
    }
}
