using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Http.Features;

namespace Server;

/// <summary>
/// Serves the trees "main" and "street". A user's id is the key to that record: whoever knows it may read and write there,
/// nobody can ask which ids there are, and nothing else can be written. Each record has a file of its own.
/// </summary>
/// <param name="common">All but the users.</param>
/// <param name="users">The folder of their records.</param>
internal sealed class Trees(TreeFile common, string users)
{
    /// <summary>So many a client may make in an hour. A game makes one in its life.</summary>
    private const int MostNewRecords = 30;

    private static readonly string[] s_users = ["main", "users"];

    private readonly Lock _lock = new();

    private readonly PartitionedRateLimiter<IPAddress> _newRecords = PartitionedRateLimiter.Create<IPAddress, IPAddress>(static client =>
        RateLimitPartition.GetFixedWindowLimiter(client, static _ => new FixedWindowRateLimiterOptions { PermitLimit = MostNewRecords, Window = TimeSpan.FromHours(1) }));

    /// <summary>Records of old were in the common file.</summary>
    public void MoveUsers() => common.MoveOut(s_users, (id, record) =>
    {
        if (!File.Exists(PathOf(id))) new TreeFile(PathOf(id)).Set([.. s_users, id], record);
    });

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

        var file = path is ["main", "users", var id, ..] ? new TreeFile(PathOf(id)) : common;
        if (!reads && !File.Exists(PathOf(path[^1])) && !MayMakeRecord(request)) return Results.StatusCode(StatusCodes.Status429TooManyRequests);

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

    private bool MayMakeRecord(HttpRequest request)
    {
        using var lease = _newRecords.AttemptAcquire(request.HttpContext.Connection.RemoteIpAddress ?? IPAddress.None);
        return lease.IsAcquired;
    }

    /// <summary>An id may hold any signs, a file's name may not.</summary>
    private string PathOf(string id) => Path.Combine(users, Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(id))) + ".json");

    /// <summary>From the address as it was sent: only there an escaped slash differs from a real one.</summary>
    private static string[] KeysOf(HttpRequest request) =>
        [.. request.HttpContext.Features.GetRequiredFeature<IHttpRequestFeature>().RawTarget.Split('?')[0].Split('/').Skip(1).Select(Uri.UnescapeDataString)];
}
