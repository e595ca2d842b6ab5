using System.Collections;
using Framework.Core;

namespace Desktop;

/// <summary>Goes straight on from the first room into the one that is being furnished.</summary>
internal sealed class Shortcut(string name) : Guide
{
    protected override IEnumerator Lead(IScriptedScreen screen)
    {
        yield return WaitForStart();

        var rooms = Rooms.Rooms.OfType<Room>().ToList();
        var room = rooms.Find(room => room.Name == name)
            ?? throw new ScriptFailure($"There is no room \"{name}\" in this game. There is {string.Join(", ", rooms.Select(static room => room.Name))}.");
        Rooms.GoToRoom(room);
        yield return WaitFor(room, $"The room {name} does not open.");
    }
}
