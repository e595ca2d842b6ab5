using Framework.Core;
using Framework.Extensions;

namespace Desktop.Tests;

/// <summary>
/// Watches that nothing piles up. Things wander from room to room, so each is measured by itself, and each room without them.
/// </summary>
internal sealed class Growth
{
    private const int FramesBetweenLooks = 60;

    private readonly Dictionary<string, (long First, long Most)> _sizes = [];
    private int _frame;

    public IEnumerable<string> Complaints => _sizes.Where(static size => size.Value.Most > 2 * size.Value.First + 100).Select(Describe);

    /// <summary>To be called after each frame.</summary>
    public void Watch()
    {
        if (++_frame % FramesBetweenLooks != 0 || OpenGame.Rooms is not { IsChangingRoom: false, CurrentRoom: { SaveScene: { } scene } room }) return;

        var parts = scene.GetAll<Component>(includeInactive: true).Concat(room.StaticHierarchy.Find()!.GetAll<Component>(includeInactive: true)).ToLookup(static part => part.GameObject.GetAbove<Draggable>(includeInactive: true));
        foreach (var owner in parts) Note($"parts of {owner.Key?.Name ?? "the " + room.Name}", owner.Count());
        Note($"things made in the {room.Name}", parts.Count(static owner => owner.Key?.Name.Contains(Object.CopyMark) == true));
        Note($"parts that outlive the rooms of {Stage.Current.Scenes.Game!.Name}", Camera.Main!.GameObject.Scene.GetAll<Component>(includeInactive: true).Count(static part => part.GameObject.GetAbove<Draggable>(includeInactive: true) is null));
    }

    /// <summary>A file can also grow by a list in one of its records. A photograph is as large as what it shows.</summary>
    public void Watch(Ledger ledger)
    {
        foreach (var (type, bytes) in ledger.LargestRecords.Where(static record => record.Key != typeof(KeptPicture))) Note($"bytes of a saved {type.Name}", bytes);
    }

    public override string ToString() => string.Join('\n', _sizes.OrderByDescending(static size => size.Value.Most - size.Value.First).Take(20).Select(Describe));

    private static string Describe(KeyValuePair<string, (long First, long Most)> size) => $"{size.Key}: {size.Value.First} at first, {size.Value.Most} at most.";

    private void Note(string what, long size) => _sizes[what] = _sizes.TryGetValue(what, out var known) ? (known.First, Math.Max(known.Most, size)) : (size, size);
}
