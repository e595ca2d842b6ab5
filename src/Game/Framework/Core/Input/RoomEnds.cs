using Matrix3x2 = System.Numerics.Matrix3x2;

namespace Framework.Core.Managers;

/// <summary>
/// The ends of a room give a little when the view is pulled against them or glides there, and spring back. The room is drawn longer
/// meanwhile, from that end on, so that nothing beyond it shows.
/// </summary>
internal sealed class RoomEnds
{
    /// <summary>In world units, however far a finger pulls; at first it gives by a third of the way.</summary>
    private const float MostGive = 0.7f;

    private const float Softness = 0.35f;

    /// <summary>Per second: how quickly it follows a finger, and how quickly it springs back.</summary>
    private const float Following = 30;

    private const float Spring = 12;

    private const float Least = 1e-3f;

    private Vector2 _give;
    private Vector2 _speed;
    private Vector2 _pull;

    /// <summary>The view glides against an end.</summary>
    /// <param name="speed">In units a second.</param>
    /// <param name="beyond">Where it would have gone on; 0 on an axis on which nothing stops it.</param>
    public void Meet(Vector2 speed, Vector2 beyond)
    {
        if (beyond.x != 0) _speed.x = speed.x;
        if (beyond.y != 0) _speed.y = speed.y;
    }

    /// <summary>A finger slides the view, to so far beyond its end.</summary>
    public void Pull(Vector2 beyond) => _pull = new Vector2(Soften(beyond.x), Soften(beyond.y));

    public void Run(RoomManager rooms)
    {
        if (rooms.IsChangingRoom) (_give, _speed, _pull) = (default, default, default);
        if (_give == Vector2.Zero && _speed == Vector2.Zero && _pull == Vector2.Zero) return;

        var seconds = Stage.Current.Clock.Delta;
        if (_pull != Vector2.Zero) (_give, _speed) = (Vector2.Lerp(_give, _pull, 1 - MathF.Exp(-Following * seconds)), default);
        else GoBack(seconds);
        _pull = default;
        rooms.ShiftRoom(_give == Vector2.Zero || rooms.CurrentRoom is not { } room ? null : StretchOf(room, rooms.CameraSize));
    }

    private static float Soften(float way) => MathF.CopySign(MostGive * (1 - MathF.Exp(-MathF.Abs(way) * Softness / MostGive)), way);

    /// <summary>Without swinging over, for there is nothing beyond the end.</summary>
    private void GoBack(float seconds)
    {
        var pull = _speed + _give * Spring;
        var rest = MathF.Exp(-Spring * seconds);
        (_give, _speed) = ((_give + pull * seconds) * rest, (_speed - pull * (Spring * seconds)) * rest);
        if (_give.Length < Least && _speed.Length < Least) (_give, _speed) = (default, default);
    }

    private Matrix3x2 StretchOf(Room room, float width)
    {
        var end = new System.Numerics.Vector2(_give.x > 0 ? room.RightLimit : room.LeftLimit, _give.y > 0 ? room.UpperLimit : room.LowerLimit);
        return Matrix3x2.CreateScale(1 + MathF.Abs(_give.x) / width, 1 + MathF.Abs(_give.y) / width, end);
    }
}
