using Framework.Core.Managers;
using Framework.Utility;

namespace Content.Common;

/// <summary>For a room that does not slide: in a narrow window the view steps back until all is in it that matters. More shows above.</summary>
[NotSaved]
public class StepBack : Behaviour
{
    /// <summary>What must be in view, in world units.</summary>
    public float Width = 10.2f;

    /// <summary>No more is drawn.</summary>
    public float Height = 16;

    private Camera? _camera;
    private float _usualSize;

    protected override void WhenCreated()
    {
        _camera = Camera.Main;
        _usualSize = _camera.OrNull()?.OrthographicSize ?? 0;
    }

    protected override void WhenFrame()
    {
        if (_camera.OrNull() is not { } camera) return;

        var screen = Stage.Current.Screen;
        var size = MathF.Max(_usualSize, MathF.Min(Width * screen.Height / screen.Width, Height) / 2);
        if (camera.OrthographicSize == size && camera.Transform.Position.y == size) return;

        camera.OrthographicSize = size;
        camera.Transform.Position = camera.Transform.Position with { y = size };
        if (ManagerRunner.FindManager<RoomManager>() is { CurrentRoom: { } room } rooms) rooms.RecalculateAspectForRoom(room);
    }

    /// <summary>Whatever is carried to the side of the view pushes it along, and here no finger could slide it back.</summary>
    protected override void WhenLateFrame()
    {
        if (_camera.OrNull() is not { } camera || ManagerRunner.FindManager<RoomManager>() is not { IsChangingRoom: false } rooms) return;
        if (camera.Transform.Position.x != rooms.StartOfView) camera.SetXPosition(rooms.StartOfView);
    }

    protected override void WhenDestroyed() => _camera.OrNull()?.OrthographicSize = _usualSize;
}
