using Framework.Core;
using Framework.Extensions;

namespace Desktop.Tests;

/// <summary>
/// Watches that nothing piles up. Things wander from room to room, so each is measured by itself, and each room without them.
/// </summary>
internal sealed class Growth
{
    private const int FramesBetweenLooks = 60;

    /// <summary>What a spawner makes at most, and a few that were carried in.</summary>
    private const int MostCopies = 30;

    private readonly Dictionary<string, Size> _sizes = [];
    private int _frame;

    public IEnumerable<string> Complaints => _sizes.Where(static size => size.Value.Most > 2 * size.Value.First + size.Value.Slack).Select(Describe);

    /// <summary>To be called after each frame.</summary>
    public void Watch()
    {
        if (++_frame % FramesBetweenLooks != 0 || OpenGame.Rooms is not { IsChangingRoom: false, CurrentRoom: { SaveScene: { } scene } room }) return;

        var parts = scene.GetAll<Component>(includeInactive: true).Concat(room.StaticHierarchy.Find()!.GetAll<Component>(includeInactive: true)).ToLookup(static part => part.GameObject.GetAbove<Draggable>(includeInactive: true));
        foreach (var owner in parts) Note($"parts of {owner.Key?.Name ?? "the " + room.Name}", owner.Count());
        foreach (var (name, count) in parts.CountBy(static owner => owner.Key?.Name ?? "")) Note($"{name} in the {room.Name}", count, slack: MostCopies);
        Note($"parts that outlive the rooms of {Stage.Current.Scenes.Game!.Name}", Camera.Main!.GameObject.Scene.GetAll<Component>(includeInactive: true).Count(static part => part.GameObject.GetAbove<Draggable>(includeInactive: true) is null));
    }

    /// <summary>A file can also grow by a list in one of its records. A photograph is as large as what it shows.</summary>
    public void Watch(Ledger ledger)
    {
        foreach (var (type, bytes) in ledger.LargestRecords.Where(static record => record.Key != typeof(KeptPicture))) Note($"bytes of a saved {type.Name}", bytes);
    }

    public override string ToString() => string.Join('\n', _sizes.OrderByDescending(static size => (size.Value.Most - size.Value.First) / (float)size.Value.Slack).Take(20).Select(Describe));

    private static string Describe(KeyValuePair<string, Size> size) => $"{size.Key}: {size.Value.First} at first, {size.Value.Most} at most.";

    private void Note(string what, int size, int slack = 100) =>
        _sizes[what] = _sizes.TryGetValue(what, out var known) ? known with { Most = Math.Max(known.Most, size) } : new Size(size, size, slack);

    /// <param name="Slack">By so much it may be more than double: sounds and sparks come and go.</param>
    private readonly record struct Size(int First, int Most, int Slack);
}
