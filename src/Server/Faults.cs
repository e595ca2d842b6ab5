using System.Text.Json;
using System.Text.Json.Serialization;

namespace Server;

/// <summary>
/// Lets a test say how the next requests go wrong: POST /faults with <c>{"kind": "fail", "after": 1, "count": 4}</c>.
/// A game's knock, which only asks whether anybody is there, is no request.
/// </summary>
internal sealed class Faults
{
    private const int FloodBytes = 50_000_000;

    private static readonly JsonSerializerOptions s_json = new(JsonSerializerDefaults.Web) { Converters = { new JsonStringEnumConverter() } };

    private readonly Lock _lock = new();
    private Fault _fault = new(FaultKind.Fail, Count: 0);
    private int _seen;

    private enum FaultKind
    {
        Fail,
        Late,
        BreakOff,
        Nonsense,
        TooMuch,
    }

    public void AddTo(WebApplication server)
    {
        server.Use((context, next) => IsCounted(context.Request) && Next(context.Request) is { } fault ? Commit(fault, context, next) : next(context));
        server.MapPost("/faults", Plan);
    }

    private static bool IsCounted(HttpRequest request) => !HttpMethods.IsHead(request.Method) && !HttpMethods.IsPost(request.Method);

    private async Task Plan(HttpContext context)
    {
        try
        {
            var fault = await JsonSerializer.DeserializeAsync<Fault>(context.Request.Body, s_json) ?? throw new JsonException();
            lock (_lock) (_fault, _seen) = (fault, 0);
        }
        catch (JsonException)
        {
            context.Response.StatusCode = StatusCodes.Status400BadRequest;
        }
    }

    private Fault? Next(HttpRequest request)
    {
        lock (_lock) return request.Path.Value!.StartsWith(_fault.Only, StringComparison.Ordinal) && _seen++ - _fault.After is var turn and >= 0 && turn < _fault.Count ? _fault : null;
    }

    private static async Task Commit(Fault fault, HttpContext context, RequestDelegate next)
    {
        var response = context.Response;
        switch (fault.Kind)
        {
            case FaultKind.Fail:
                response.StatusCode = fault.Status;
                break;
            case FaultKind.Late:
                await Task.Delay(TimeSpan.FromSeconds(fault.Seconds), context.RequestAborted);
                await next(context);
                break;
            case FaultKind.BreakOff:
                // Less than promised: the connection is cut when this returns.
                response.ContentLength = 100;
                await response.WriteAsync("{\"id\": ");
                break;
            case FaultKind.Nonsense:
                await response.WriteAsync("<html>{{ nonsense");
                break;
            case FaultKind.TooMuch:
                await Flood(response, context.RequestAborted);
                break;
        }
    }

    /// <summary>Good JSON that does not tell its length beforehand.</summary>
    private static async Task Flood(HttpResponse response, CancellationToken gone)
    {
        var blanks = new string(' ', 50_000);
        for (var sent = 0; sent < FloodBytes; sent += blanks.Length) await response.WriteAsync(blanks, gone);
        await response.WriteAsync("null", gone);
    }

    /// <param name="Kind">What goes wrong.</param>
    /// <param name="After">So many requests are still served well.</param>
    /// <param name="Count">So many go wrong then.</param>
    /// <param name="Status">Of a failure.</param>
    /// <param name="Seconds">How late an answer is.</param>
    /// <param name="Only">Requests whose path begins otherwise are served, and not counted.</param>
    private sealed record Fault(FaultKind Kind, int After = 0, int Count = 1, int Status = 500, double Seconds = 30, string Only = "");
}
