using System.Collections;
using Framework.Core;
using Framework.Core.Managers;

namespace Desktop;

/// <summary>Leads the player somewhere before he plays himself, or a script does. It takes a step in each frame.</summary>
internal abstract class Guide
{
    // In seconds of play, which do not run away on a slow machine.
    private const float Patience = 30;

    private readonly Stack<IEnumerator> _ways = [];
    private bool _hasBegun;

    protected static RoomManager Rooms => ManagerRunner.FindManager<RoomManager>()!;

    /// <returns>Whether it has more to do.</returns>
    /// <exception cref="ScriptFailure">It has lost its way.</exception>
    public bool Step(IScriptedScreen screen)
    {
        if (!_hasBegun) _ways.Push(Lead(screen));
        _hasBegun = true;
        while (_ways.TryPeek(out var way))
        {
            if (!way.MoveNext()) _ways.Pop();
            else if (way.Current is IEnumerator part) _ways.Push(part);
            else return true;
        }

        return false;
    }

    /// <summary>Yields null to let a frame pass, or another such way to go it first.</summary>
    protected abstract IEnumerator Lead(IScriptedScreen screen);

    protected static IEnumerator WaitForStart() =>
        WaitUntil(static () => Rooms is { CurrentRoom: not null, IsChangingRoom: false }, "The game shows no room.");

    /// <summary>Until the curtain has risen on it.</summary>
    protected static IEnumerator WaitFor(Room room, string otherwise) => WaitUntil(
        () => Rooms is { IsChangingRoom: false, LoadingScreen: null or { IsActive: false } } && Rooms.CurrentRoom?.Name == room.Name, otherwise);

    protected static IEnumerator Pass(float seconds)
    {
        for (; seconds > 0; seconds -= Stage.Current.Clock.Delta) yield return null;
    }

    private static IEnumerator WaitUntil(Func<bool> isReached, string otherwise)
    {
        for (var waited = 0f; !isReached(); waited += Stage.Current.Clock.Delta)
        {
            if (waited > Patience) throw new ScriptFailure(otherwise);
            yield return null;
        }
    }
}
