using Framework.Core;
using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>
/// Lends the stream of a tap to the clear cup under it, so that it falls behind the cup's front and into its liquid, and
/// brings it back to exactly its place.
/// </summary>
internal sealed class TapStream
{
    private (Transform Stream, Vector3 Place, Quaternion Turn, Vector3 Size)? _home;

    public bool IsIn(GameObject thing) => _home is { Stream: var stream } && stream != null && stream.IsChildOf(thing.Transform);

    /// <summary>Cups that show no level leave it where it is.</summary>
    public void PutInto(LiquidItem cup, ParticleSystemEntity? entity, Component machine)
    {
        if (entity == null || cup.levels.target.OrNull() is not { } level) return;

        if (entity.Get<SortingGroup>() is not { } group)
        {
            Log.Error($"{machine.GetType().FullName} needs a SortingGroup on its stream {entity.Name}", machine);
            return;
        }

        var stream = entity.Transform;
        GoHome(machine);
        stream.SetParent(machine.Transform);
        _home = (stream, stream.LocalPosition, stream.LocalRotation, stream.LocalScale);
        stream.SetParent((cup.GetAbove<Draggable>() ?? (Component)cup).Transform);
        group.SortingOrder = (level.Get<SpriteRenderer>()?.SortingOrder ?? 0) - 1;
    }

    /// <summary>There it is drawn just before what stands in the socket.</summary>
    public void PutBack(Component machine, Socket? socket)
    {
        if (GoHome(machine)?.Get<SortingGroup>() is { } group && socket.OrNull()?.zone.OrNull()?.sortingGroup is { } place) group.SortingOrder = place.SortingOrder + 1;
    }

    private Transform? GoHome(Component machine)
    {
        if (_home is not var (stream, place, turn, size)) return null;

        _home = null;
        if (stream == null) return null;

        stream.SetParent(machine.Transform);
        (stream.LocalPosition, stream.LocalRotation, stream.LocalScale) = (place, turn, size);
        return stream;
    }
}
