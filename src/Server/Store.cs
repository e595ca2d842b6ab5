using System.Net;

namespace Server;

/// <summary>The pictures of the catalogue, and a plain page for each game, where a real store would be.</summary>
internal sealed class Store(ServerOptions options)
{
    private const string Pages = "/click";

    /// <summary>A browser knows no token, and a page tells nothing but what its address does.</summary>
    public static bool IsPage(HttpRequest request) => request.Path.StartsWithSegments(Pages);

    /// <summary>A server without a catalogue begins with the shipped one. From then on its files are its own.</summary>
    public void StartFrom(ShippedCatalogue shipped)
    {
        var (own, trees) = (new TreeFile(options.File), new TreeFile(shipped.TreesFile));
        string[] version = ["main", "last_update"];
        if (own.Get(version) != "null" || trees.Get(version) == "null") return;

        foreach (var picture in Directory.GetFiles(shipped.PicturesFolder)) SafeFile.Write(Path.Combine(options.Pictures, Path.GetFileName(picture)), File.ReadAllBytes(picture));
        foreach (var path in (string[][])[["street"], ["main", "games"], ["main", "cross_promo"], version]) own.Set(path, trees.Get(path));
    }

    public void AddTo(WebApplication server)
    {
        server.MapGet($"/{PictureStore.FolderName}/{{name}}", context => Picture((string)context.Request.RouteValues["name"]!).ExecuteAsync(context));
        server.MapGet(Pages + "/{name}", context => Page((string)context.Request.RouteValues["name"]!).ExecuteAsync(context));
    }

    private static IResult Page(string package)
    {
        var name = WebUtility.HtmlEncode(package);
        return Results.Content(
            $"""
            <!doctype html>
            <html lang="en">
            <meta charset="utf-8">
            <title>{name}</title>
            <body style="font-family: sans-serif; background: #fff0dc; color: #5d5775; text-align: center; padding: 4em">
            <h1>{name}</h1>
            <p>This is the store page of a game of the Roomfolk family. Nothing is sold here.</p>
            </html>
            """, "text/html; charset=utf-8");
    }

    private IResult Picture(string name) =>
        Storage.IsFileName(name) && Storage.CachePath(options.Pictures, name) is var path && File.Exists(path) ? Results.Bytes(File.ReadAllBytes(path), "image/png") : Results.NotFound();
}
