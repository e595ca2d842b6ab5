using Framework.Core.Managers;

namespace Framework.Extensions;

/// <summary>Takes the view somewhere, at once or in a slide. While it slides it hears no further wishes.</summary>
[NotSaved]
public sealed class ModuleCameraMovement(RoomManager? roomManager, Camera? gameCamera, bool ignoreRoomLimits) : Module
{
    private Tween _tween;

    public ModuleCameraMovement() : this(null, null, false)
    {
    }

    public event Action? OnMoveStarted;

    /// <summary>Also when something else has cut the slide short.</summary>
    public event Action? OnMoveEnded;

    public bool IsMoving { get; private set; }

    private Vector2 Place => gameCamera.OrNull()?.Transform.Position ?? Vector3.Zero;

    public void MoveCameraX(float worldPosX, float duration) => MoveInternal(worldPosX, Place.y, duration);

    public void MoveCameraY(float worldPosY, float duration) => MoveInternal(Place.x, worldPosY, duration);

    public void MoveCameraXY(float worldPosX, float worldPosY, float duration) => MoveInternal(worldPosX, worldPosY, duration);

    /// <summary>Takes a slide to its end at once.</summary>
    public void Finish() => _tween.Kill(complete: true);

    public void DispatchStartedEvents()
    {
        IsMoving = true;
        OnMoveStarted?.Invoke();
    }

    public void DispatchEndedEvents()
    {
        IsMoving = false;
        OnMoveEnded?.Invoke();
    }

    private void MoveInternal(float x, float y, float duration)
    {
        if (roomManager.OrNull() is not { } rooms)
        {
            Log.Warning($"{GetType().FullName} no room manager found!");
            return;
        }

        if (IsMoving) return;

        DispatchStartedEvents();
        if (duration == 0) rooms.MoveCamera(x, y, sendEvents: false, ignoreRoomLimits);
        else _tween = rooms.FreeTweenCamera(x, y, duration).OnEnded(DispatchEndedEvents);
        if (!_tween.IsRunning) DispatchEndedEvents();
    }
}
