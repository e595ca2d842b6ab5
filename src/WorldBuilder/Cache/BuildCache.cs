using System.Collections.Concurrent;
using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace WorldBuilder.Cache;

/// <summary>
/// Remembers what each output file was made from. A file is made again only when
/// its recipe, one of its inputs or this tool has changed, or when it is missing.
/// </summary>
public sealed class BuildCache
{
    /// <summary>Changes with the code that draws pictures and plays sounds.</summary>
    public static readonly string Makers = typeof(BuildCache).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
        .First(mark => mark.Key == "Makers").Value!;

    // The tool counts as an input, as a new one may make something else of the same recipe.
    private readonly string _tool;

    private readonly string _folder;
    private readonly string _file;
    private readonly DateTime _finished;
    private readonly Dictionary<string, Entry> _before;
    private readonly ConcurrentDictionary<string, Entry> _now = new();
    private int _made;

    /// <param name="tool">What stands for the tool that makes the files; without it, this whole program.</param>
    public BuildCache(string folder, string name, string? tool = null)
    {
        _tool = tool ?? typeof(BuildCache).Module.ModuleVersionId.ToString("N");
        _folder = folder;
        _file = Path.Combine(folder, $".{name}.cache");
        _finished = File.GetLastWriteTimeUtc(_file);
        _before = Read(_file);
    }

    public int Made => _made;
    public int Kept => _now.Count - _made;

    /// <summary>
    /// Calls <paramref name="make"/> with the path to write, unless the file is up to date.
    /// What it returns (say, the measures of a picture) is remembered and handed out here each time.
    /// </summary>
    public string Make(string file, string madeFrom, Func<string, string> make)
    {
        var path = Path.Combine(_folder, file);
        var mark = Mark(madeFrom);
        if (!_before.TryGetValue(file, out var entry) || entry.Mark != mark || !IsFromLastBuild(path))
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            // Moved into place when whole, so that a build cut short leaves no half file.
            entry = new Entry(mark, make(path + ".part"));
            File.Move(path + ".part", path, overwrite: true);
            Interlocked.Increment(ref _made);
        }
        _now[file] = entry;
        return entry.Note;
    }

    /// <summary>Writes down this build and deletes files whose recipe is gone.</summary>
    public void Finish()
    {
        foreach (var gone in _before.Keys.Where(file => !_now.ContainsKey(file)))
            if (File.Exists(Path.Combine(_folder, gone))) File.Delete(Path.Combine(_folder, gone));
        Directory.CreateDirectory(_folder);
        File.WriteAllText(_file, JsonSerializer.Serialize(new SortedDictionary<string, Entry>(_now, StringComparer.Ordinal)));
    }

    /// <summary>A later one was made by a build that found mistakes or was cut short, and of what has since been changed back.</summary>
    private bool IsFromLastBuild(string path) => new FileInfo(path) is { Exists: true } file && file.LastWriteTimeUtc <= _finished;

    private string Mark(string madeFrom)
        => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(_tool + "\n" + madeFrom)).AsSpan(0, 16));

    private static Dictionary<string, Entry> Read(string file)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, Entry>>(File.ReadAllBytes(file)) ?? [];
        }
        catch (Exception e) when (e is IOException or JsonException)
        {
            return []; // Nothing known: everything is made anew.
        }
    }

    private sealed record Entry(string Mark, string Note);
}
