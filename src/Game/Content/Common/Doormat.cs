using Framework.Core;

namespace Content.Common;

/// <summary>Lays things that come in together side by side, so that none hides another.</summary>
[SavedLast]
public class Doormat : Component
{
    private const float Step = 0.8f;

    private int _count;

    protected override void WhenCreated()
    {
        if (Get<RoomSpawnPoint>() is { } point) point.OnItemSpawned += MakeRoom;
    }

    /// <summary>The first in the middle, the others to the right and to the left of it in turn.</summary>
    private void MakeRoom(Draggable item)
    {
        var steps = (_count + 1) / 2;
        item.Transform.Position += new Vector3((_count % 2 == 0 ? -steps : steps) * Step, 0);
        _count++;
    }
}
