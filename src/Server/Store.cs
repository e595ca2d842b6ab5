using System.Globalization;
using System.Net;
using System.Text.Json.Nodes;

namespace Server;

/// <summary>The pictures of the catalogue, and a page for each game, which tells a grown-up what it is and how to get it.</summary>
internal sealed class Store(ServerOptions options)
{
    private const string Pages = "/click";

    private static readonly string[] s_kinds = ["top_image", "banner", "icon"];

    private readonly TreeFile _tree = new(options.File);

    /// <summary>A browser knows no token, and a page tells nothing but what the catalogue does.</summary>
    public static bool IsPage(HttpRequest request) => request.Path.StartsWithSegments(Pages);

    /// <summary>A server without a catalogue begins with the shipped one. From then on its files are its own.</summary>
    public void StartFrom(ShippedCatalogue shipped)
    {
        var trees = new TreeFile(shipped.TreesFile);
        string[] version = ["main", "last_update"];
        string[] pages = ["main", "store"];
        // Older servers had no texts.
        if (_tree.Get(pages) == "null" && trees.Get(pages) != "null") _tree.Set(pages, trees.Get(pages));
        if (_tree.Get(version) != "null" || trees.Get(version) == "null") return;

        foreach (var picture in Directory.GetFiles(shipped.PicturesFolder)) SafeFile.Write(Path.Combine(options.Pictures, Path.GetFileName(picture)), File.ReadAllBytes(picture));
        foreach (var path in (string[][])[["street"], ["main", "games"], ["main", "cross_promo"], version]) _tree.Set(path, trees.Get(path));
    }

    public void AddTo(WebApplication server)
    {
        server.MapGet($"/{PictureStore.FolderName}/{{name}}", context => Picture(Named(context, "name")).ExecuteAsync(context));
        server.MapGet(Pages + "/{game}", context => Page(Named(context, "game"), context.Request).ExecuteAsync(context));
        server.MapGet(Pages + "/{game}/{kind}", context => Picture(PictureOf(Named(context, "game"), Named(context, "kind"))).ExecuteAsync(context));

        static string Named(HttpContext context, string part) => (string)context.Request.RouteValues[part]!;
    }

    private static string? TextOf(JsonNode? node) => node is JsonValue value && value.TryGetValue<string>(out var text) ? text : null;

    private static JsonNode? Of(JsonNode? node, string member) => (node as JsonObject)?[member];

    /// <summary>The first of the browser's languages that there is a text in.</summary>
    private static (string Language, JsonNode? Texts) Choose(JsonObject? languages, HttpRequest request)
    {
        var wanted = request.GetTypedHeaders().AcceptLanguage.OrderByDescending(static language => language.Quality ?? 1).Select(static language => language.Value.Value!.Split('-')[0].ToLowerInvariant());
        var language = wanted.FirstOrDefault(language => languages?.ContainsKey(language) == true) ?? languages?.FirstOrDefault().Key ?? "en";
        return (language, languages?[language]);
    }

    private IResult Page(string package, HttpRequest request)
    {
        if (PictureOf(package, "icon") is null) return Results.NotFound();

        var (language, texts) = Choose(JsonNode.Parse(_tree.Get(["main", "store", package])) as JsonObject, request);
        var (name, folder) = (Escape(TextOf(Of(texts, "name")) ?? package), $"{Pages}/{Uri.EscapeDataString(package)}");
        var direction = CultureInfo.GetCultureInfo(language).TextInfo.IsRightToLeft ? "rtl" : "ltr";
        request.HttpContext.Response.Headers.Vary = "Accept-Language";
        return Results.Content(
            $$"""
            <!doctype html>
            <html lang="{{Escape(language)}}" dir="{{direction}}">
            <meta charset="utf-8">
            <meta name="viewport" content="width=device-width, initial-scale=1">
            <title>{{name}}</title>
            <link rel="icon" type="image/png" href="{{folder}}/icon">
            <style>
            body { margin: 0 auto; max-width: 44rem; padding: 1rem; background: #fff0dc; color: #5d5775; font: 1.15rem/1.6 sans-serif }
            .top { display: block; width: 100%; border-radius: 1rem }
            h1 { display: flex; align-items: center; gap: 1rem }
            h1 img { width: 4rem; border-radius: 1rem }
            .get { background: #fff; border-radius: 1rem; padding: 1rem }
            </style>
            <img class="top" src="{{folder}}/top_image" alt="">
            <h1><img src="{{folder}}/icon" alt="">{{name}}</h1>
            {{Paragraph("about")}}
            {{Paragraph("get")}}
            </html>
            """, "text/html; charset=utf-8");

        string Paragraph(string kind) => TextOf(Of(texts, kind)) is { } text ? $"<p class=\"{kind}\">{Escape(text)}</p>" : "";
    }

    private static string Escape(string text) => WebUtility.HtmlEncode(text);

    /// <summary>The name of its file; null for what the catalogue does not have.</summary>
    private string? PictureOf(string package, string kind)
    {
        if (!s_kinds.Contains(kind)) return null;

        var id = Records("games").FirstOrDefault(game => TextOf(Of(game, "bundle")) == package) is { } record ? Of(record, "id")?.ToJsonString() : null;
        return id is null ? null : TextOf(Of(Of(Records("cross_promo").FirstOrDefault(game => Of(game, "id")?.ToJsonString() == id), "texture_names"), kind));
    }

    private IEnumerable<JsonNode?> Records(string list) =>
        JsonNode.Parse(_tree.Get(["main", list])) is JsonObject series ? series.SelectMany(static games => games.Value as JsonObject ?? []).Select(static game => game.Value) : [];

    private IResult Picture(string? name) =>
        name is not null && Storage.IsFileName(name) && Storage.CachePath(options.Pictures, name) is var path && File.Exists(path) ? Results.Bytes(File.ReadAllBytes(path), "image/png") : Results.NotFound();
}
