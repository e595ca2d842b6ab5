/*
 * Keeps a throwaway world on disk, so that a test can run the builders on real files and look at
 * the result. The constructor writes a palette and one drawing under Folder; a test adds, replaces
 * or deletes files there and then calls a build method, which is given Output to write to. Entry
 * and Colour read from Output, so they need BuildPictures to have run first. Both folders lie in
 * one temporary folder, which Dispose removes whole.
 */
using System.Text.Json;
using Platform;
using SkiaSharp;
using WorldBuilder.Cache;
using WorldBuilder.Pictures;
using WorldBuilder.Scenes;

namespace WorldBuilder.Tests;

/// <summary>A world folder of a few files, with the pictures built from it.</summary>
public sealed class SmallWorld : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("world-").FullName;

    public SmallWorld()
    {
        Write("palette.json", """
            { "colours": { "red": "#ff0000", "blue": "#0000ff", "green": "#00ff00" },
              "swaps": { "cold": { "red": "blue" } } }
            """);
        // A red plate, 40 x 20, with a blue lid on its left half; the handle turns at its own point.
        Write("things/box.svg", """
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 20">
              <g id="plate"><rect width="40" height="20" fill="#f00"/></g>
              <g id="lid" data-pivot="20 10"><rect width="20" height="20" fill="#0000ff"/></g>
            </svg>
            """);
    }

    public string Output => Path.Combine(_folder, "out");

    public string Folder => Path.Combine(_folder, "world");

    public void Write(string file, string text)
    {
        var path = Path.Combine(Folder, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    public BuildCache BuildPictures()
    {
        var packages = WorldPackages.Fetch(Folder, TextWriter.Null);
        var mistakes = new List<WorldError>();
        var pictures = PictureRecipes.Read(Folder, PictureSet.Read(packages), mistakes);
        // A single mistake in the list is enough to throw before PictureBuilder starts.
        return mistakes.Count == 0 ? PictureBuilder.Build(pictures, Output) : throw WorldError.Of(mistakes);
    }

    public BuildCache BuildTexts() => TextBuilder.Build(Folder, Output);

    public void Delete(string file) => File.Delete(Path.Combine(Folder, file));

    public PictureEntry Entry(string name) => JsonSerializer.Deserialize<Dictionary<string, PictureEntry>>(
        File.ReadAllBytes(Path.Combine(Output, "pictures.json")))![name];

    /// <summary>The colour at a share of the width and height, from the upper left.</summary>
    public string Colour(string name, double x, double y)
    {
        using var bitmap = SKBitmap.Decode(Path.Combine(Output, Entry(name).File));
        // Shares must stay below 1: in a bitmap 40 wide, 0.25 gives column 10, but 1 would give
        // 40, one past the last.
        var colour = bitmap.GetPixel((int)(x * bitmap.Width), (int)(y * bitmap.Height));
        // Only an alpha of exactly 0 counts as clear; a partly transparent pixel is told by its
        // colour alone.
        return colour.Alpha == 0 ? "clear" : $"#{colour.Red:x2}{colour.Green:x2}{colour.Blue:x2}";
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);
}
