using System.Text.Json;
using Microsoft.AspNetCore.Http.Features;

namespace Server;

/// <summary>
/// Serves the trees "main" and "street". A user's id is the key to that record: whoever knows it may read and write there,
/// nobody can ask which ids there are, and nothing else can be written.
/// </summary>
internal sealed class Trees(TreeFile file)
{
    private readonly Lock _lock = new();

    public void AddTo(WebApplication server)
    {
        string[] methods = [HttpMethods.Get, HttpMethods.Put, HttpMethods.Patch];
        RequestDelegate serve = async context => await (await Answer(context.Request)).ExecuteAsync(context);
        server.MapMethods("/main/{**path}", methods, serve);
        server.MapMethods("/street/{**path}", methods, serve);
    }

    private async Task<IResult> Answer(HttpRequest request)
    {
        var path = KeysOf(request);
        if (!path.All(TreeNode.IsKey)) return Results.BadRequest();

        var reads = HttpMethods.IsGet(request.Method);
        var isAllowed = reads ? path is not (["main"] or ["main", "users"]) : path is ["main", "users", _];
        if (!isAllowed) return Results.StatusCode(StatusCodes.Status403Forbidden);

        using var body = new StreamReader(request.Body);
        var json = await body.ReadToEndAsync(request.HttpContext.RequestAborted);
        try
        {
            lock (_lock) return Results.Text(reads ? file.Get(path) : HttpMethods.IsPut(request.Method) ? file.Set(path, json) : file.Update(path, json), "application/json");
        }
        catch (JsonException)
        {
            return Results.BadRequest();
        }
        catch (InvalidDataException)
        {
            return Results.StatusCode(StatusCodes.Status413PayloadTooLarge);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error.Message);
            return Results.StatusCode(StatusCodes.Status500InternalServerError);
        }
    }

    /// <summary>From the address as it was sent: only there an escaped slash differs from a real one.</summary>
    private static string[] KeysOf(HttpRequest request) =>
        [.. request.HttpContext.Features.GetRequiredFeature<IHttpRequestFeature>().RawTarget.Split('?')[0].Split('/').Skip(1).Select(Uri.UnescapeDataString)];
}
