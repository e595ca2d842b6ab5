using Framework;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;

namespace Desktop.Tests;

/// <summary>
/// Goes through all rooms of a copy of somebody's saves and counts the things in them. Tests that do so take turns, since a
/// process plays one game at a time.
/// </summary>
internal static class Census
{
    private const float Frame = 1 / 30f;
    private const float TimeToFall = 1;
    private const float OutOfSight = -2;

    /// <summary>How many things of each name there are in the whole game, of those that it came with.</summary>
    /// <param name="saves">The folder that the program was given as --data.</param>
    /// <param name="complaints">Takes what the game logs as an error on the way, and what no finger can reach any more.</param>
    public static SortedDictionary<string, int> Take(string saves, List<string> complaints)
    {
        var copy = Directory.CreateTempSubdirectory("roomfolk-census-").FullName;
        Log.OnWritten += Note;
        try
        {
            Copy(saves, copy);
            using var stage = new Stage { WaitsForLoads = true };
            GameSetup.Apply();
            stage.Resources.Open(WorldFolder.Find());
            stage.Scenes.StartGame("roomfolk");
            stage.Storage = new Storage(copy, stage.Scenes.Game!.Name);
            return Count(stage, complaints);
        }
        finally
        {
            Log.OnWritten -= Note;
            Directory.Delete(copy, recursive: true);
        }

        void Note(LogEntry entry)
        {
            if (entry.Level == LogLevel.Error || (entry.Level == LogLevel.Warning && entry.Text.Contains("is dropped"))) complaints.Add(entry.PlainText);
        }
    }

    /// <summary>A line for each name of which there are more or fewer than before.</summary>
    public static IEnumerable<string> Compare(SortedDictionary<string, int> before, SortedDictionary<string, int> after) =>
        from name in before.Keys.Union(after.Keys)
        let old = before.GetValueOrDefault(name)
        let now = after.GetValueOrDefault(name)
        where old != now
        select $"{name}: {old} before, {now} now.";

    private static SortedDictionary<string, int> Count(Stage stage, List<string> complaints)
    {
        var found = new SortedDictionary<string, int>(StringComparer.Ordinal);
        RunUntil(stage, static () => ManagerRunner.FindManager<RoomManager>() is { CurrentRoom: not null, IsChangingRoom: false });
        var rooms = ManagerRunner.FindManager<RoomManager>()!;

        // The garden first: a first visit there fetches somebody from another room, who would be counted in both.
        foreach (var room in rooms.Rooms.OfType<Room>().Where(static room => room.SaveHierarchy.IsAssigned).OrderBy(static room => room.Name != "garden").ToArray())
        {
            rooms.GoToRoom(room);
            RunUntil(stage, () => rooms.CurrentRoom == room && !rooms.IsChangingRoom);
            for (var time = 0f; time < TimeToFall; time += Frame) stage.RunFrame(Frame);
            foreach (var thing in room.SaveScene!.GetAll<Draggable>(includeInactive: true))
            {
                if (!IsMadeInPlay(thing)) found[thing.Name] = found.GetValueOrDefault(thing.Name) + 1;
                if (thing.Transform.Position.y < OutOfSight) complaints.Add($"{thing.Name} has fallen out of the {room.Name}.");

                // All games here ship the same pictures, so none has to be put together from what the asset file has kept.
                var isStored = thing.GetAllBelow<SpriteRenderer>(includeInactive: true).Exists(static part => part.Sprite.OrNull()?.Texture.Name == "RuntimeGeneratedAtlass");
                if (isStored) complaints.Add($"{thing.Name} in the {room.Name} does not show its shipped picture.");
            }
        }

        return found;
    }

    /// <summary>Balloons from the stand, fruit on a plant and the second shoe of a pair come and go by right.</summary>
    private static bool IsMadeInPlay(Draggable thing) =>
        thing.Name.EndsWith(Object.CopyMark, StringComparison.Ordinal) || thing.GameObject.HideFlags == Object.DoNotSave || thing.Get<DraggableTwins>()?.original != null;

    private static void RunUntil(Stage stage, Func<bool> condition)
    {
        for (var frame = 0; frame < 1000 && !condition(); frame++) stage.RunFrame(Frame);
        Assert.True(condition(), "A room did not open.");
    }

    private static void Copy(string from, string to)
    {
        foreach (var folder in Directory.GetDirectories(from, "*", SearchOption.AllDirectories)) Directory.CreateDirectory(folder.Replace(from, to));
        foreach (var file in Directory.GetFiles(from, "*", SearchOption.AllDirectories)) File.Copy(file, file.Replace(from, to));
    }
}
