using System.Diagnostics;
using System.Text.Json.Nodes;
using Desktop;

namespace Bench;

/// <summary>
/// Whether memory follows the present room in a town much larger than ours: at each of 25 visits a real room gets a share
/// of 4,000 pictures that were never seen before, walls among them, and the view slides along them all.
/// </summary>
internal sealed class MemoryFigures : IFigures
{
    private const int Visits = 25;
    private const int PicturesPerVisit = 160;
    private const float RoomWidth = 90;
    private const int FramesPerVisit = 60;

    public IEnumerable<Figure> Measure()
    {
        var folder = Directory.CreateTempSubdirectory("roomfolk-bench-");
        var names = CopyPictures(folder.FullName);
        using var world = new PlayedWorld();
        var games = Stage.Current.Resources.Games;
        Stage.Current.Resources.Open(folder.FullName);
        Stage.Current.Resources.Games = games;

        var rooms = world.Rooms.ToList();
        var timing = new Timing();
        var held = new List<double>();
        timing.Start();
        for (var visit = 0; visit < Visits; visit++)
        {
            world.GoTo(rooms[visit % rooms.Count]);
            SlideAlong(world, names.AsSpan(visit * PicturesPerVisit, PicturesPerVisit));
            held.Add(Environment.WorkingSet / 1e6);
        }

        timing.Stop();
        folder.Delete(recursive: true);
        using var process = Process.GetCurrentProcess();
        yield return new Figure(
            $"memory at its peak in {Visits} rooms, {RoomWidth} units wide, with {names.Length:N0} more pictures", "at most 300 MB",
            $"{process.PeakWorkingSet64 / 1e6:0} MB; on average {held[..10].Average():0} MB in the first ten, {held[^10..].Average():0} MB in the last", timing.Cores);
    }

    /// <summary>Makes a built world of nothing but our pictures under other names, well mixed.</summary>
    private static string[] CopyPictures(string folder)
    {
        const string list = "pictures.json";
        var world = WorldFolder.Find();
        var ours = JsonNode.Parse(File.ReadAllText(Path.Combine(world, list)))!.AsObject().Select(static entry => entry.Value!).ToArray();
        new Random(1).Shuffle(ours);

        var copies = new JsonObject();
        for (var i = 0; i < Visits * PicturesPerVisit; i++)
        {
            var entry = ours[i % ours.Length].DeepClone();
            File.Copy(Path.Combine(world, (string)entry["file"]!), Path.Combine(folder, $"copy-{i}.png"));
            entry["file"] = $"copy-{i}.png";
            copies[$"copy-{i}"] = entry;
        }

        File.WriteAllText(Path.Combine(folder, list), copies.ToJsonString());
        return [.. copies.Select(static entry => entry.Key)];
    }

    /// <summary>The pictures pass by in front of the room, which comes to the same as a view that slides along them.</summary>
    private static void SlideAlong(PlayedWorld world, ReadOnlySpan<string> pictures)
    {
        var row = new GameObject("Row").Transform;
        row.Position = (Vector2)Camera.Main!.Transform.Position;
        for (var i = 0; i < pictures.Length; i++)
        {
            var picture = new GameObject("Picture", row).Add<SpriteRenderer>();
            picture.Sprite = Stage.Current.Resources.Get<Sprite>(pictures[i]);
            picture.Transform.LocalPosition = new Vector3(i * RoomWidth / pictures.Length, i % 5 - 2);
        }

        for (var i = 0; i < FramesPerVisit; i++)
        {
            row.Position -= new Vector3(RoomWidth / FramesPerVisit, 0);
            world.RunFrame();
        }

        Object.DestroyNow(row.GameObject);
    }
}
