using System.Net;
using System.Net.Http.Headers;
using System.Text;

namespace Platform;

/// <summary>
/// The one door to the network. It doubts all that comes back, and its errors tell neither path nor token, so that they
/// may be logged. Not for the game's thread: the first request takes long to prepare.
/// </summary>
internal sealed class ServerConnection(Uri address, string? token, CancellationToken end) : IDisposable
{
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(10);

    private readonly Lazy<HttpClient> _client = new(() =>
        new HttpClient(new SocketsHttpHandler { AllowAutoRedirect = false, UseCookies = false, UseProxy = !address.IsLoopback }));

    /// <summary>Nobody on the way can listen, and the address holds no secret.</summary>
    public static bool IsSafe(Uri address) =>
        address is { IsAbsoluteUri: true, UserInfo: "", Query: "", Fragment: "" }
        && (address.Scheme == Uri.UriSchemeHttps || (address.Scheme == Uri.UriSchemeHttp && address.IsLoopback));

    /// <param name="method">What is asked.</param>
    /// <param name="path">Its steps, not yet escaped.</param>
    /// <param name="json">What goes along.</param>
    /// <param name="mostBytes">A longer answer is a failure.</param>
    public async Task<byte[]> Send(HttpMethod method, string[] path, string? json, int mostBytes)
    {
        using var limit = StartClock();
        try
        {
            using var response = await Ask(method, path, json, limit.Token);
            if (!response.IsSuccessStatusCode) throw new HttpRequestException($"The server answered {(int)response.StatusCode}.");

            await response.Content.LoadIntoBufferAsync(mostBytes, limit.Token);
            return await response.Content.ReadAsByteArrayAsync(limit.Token);
        }
        catch (OperationCanceledException)
        {
            throw new TimeoutException("The server did not answer in time.");
        }
    }

    /// <summary>Whether it says anything at all; a refusal is an answer too.</summary>
    public async Task<bool> Answers()
    {
        using var limit = StartClock();
        try
        {
            using var response = await Ask(HttpMethod.Head, [], null, limit.Token);
            return true;
        }
        catch (Exception error) when (error is HttpRequestException or OperationCanceledException or FormatException)
        {
            return false;
        }
    }

    public void Dispose()
    {
        if (_client.IsValueCreated) _client.Value.Dispose();
    }

    private CancellationTokenSource StartClock()
    {
        var limit = CancellationTokenSource.CreateLinkedTokenSource(end);
        limit.CancelAfter(s_patience);
        return limit;
    }

    private async Task<HttpResponseMessage> Ask(HttpMethod method, string[] path, string? json, CancellationToken limit)
    {
        var steps = path.Select(static key => Uri.EscapeDataString(TreeNode.Checked(key)));
        using var request = new HttpRequestMessage(method, $"{address.AbsoluteUri.TrimEnd('/')}/{string.Join('/', steps)}");
        if (json is not null) request.Content = new StringContent(json, Encoding.UTF8, "application/json");
        if (token?.Trim() is { Length: > 0 } shown) request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", shown);
        try
        {
            var response = await _client.Value.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, limit);
            if (response.StatusCode is HttpStatusCode.Unauthorized or HttpStatusCode.Forbidden) Complain("refuses this game. Have both the same token?");
            return response;
        }
        catch (Exception error) when (error is HttpRequestException or OperationCanceledException && !end.IsCancellationRequested)
        {
            Complain("cannot be reached. The game goes on without it.");
            throw;
        }
    }

    /// <summary>Once in a run, for whoever has named the server.</summary>
    private void Complain(string what) => Log.WarningOnce($"The server {address.GetLeftPart(UriPartial.Authority)} {what}");
}
