using System.Net;
using System.Net.Http.Headers;
using System.Net.Security;
using System.Security.Cryptography.X509Certificates;
using System.Text;

namespace Platform;

/// <summary>
/// The one door to the network. It doubts all that comes back, and its errors tell neither path nor token, so that they
/// may be logged. Not for the game's thread: the first request takes long to prepare.
/// </summary>
internal sealed class ServerConnection(Uri address, string? token, CancellationToken end) : IDisposable
{
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(10);

    private HttpClient? _client;
    private string? _refusal;

    private HttpClient Client => LazyInitializer.EnsureInitialized(ref _client, () => new HttpClient(new SocketsHttpHandler
    {
        AllowAutoRedirect = false, UseCookies = false, UseProxy = !address.IsLoopback,
        SslOptions = { RemoteCertificateValidationCallback = (_, _, chain, mistakes) => mistakes == SslPolicyErrors.None || Refuse(chain, mistakes) },
    }));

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
        _client?.Dispose();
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
        if (token?.Trim() is { Length: > 0 } shown) request.Headers.Authorization = Settings.CanBeToken(shown) ? new AuthenticationHeaderValue("Bearer", shown) : throw new FormatException("The token cannot be sent.");
        try
        {
            var response = await Client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, limit);
            if (response.StatusCode is HttpStatusCode.Unauthorized or HttpStatusCode.Forbidden) Complain("refuses this game. Have both the same token?");
            return response;
        }
        catch (Exception error) when (error is HttpRequestException or OperationCanceledException && !end.IsCancellationRequested)
        {
            Complain(_refusal is null ? "cannot be reached. The game goes on without it." : $"is not trusted: {_refusal}. The game goes on without it.");
            throw;
        }
    }

    /// <summary>Notes why, for people: the system's own words are numbers and parts of speech.</summary>
    private bool Refuse(X509Chain? chain, SslPolicyErrors mistakes)
    {
        var isOutOfDate = chain?.ChainStatus.Any(static status => status.Status.HasFlag(X509ChainStatusFlags.NotTimeValid)) == true;
        _refusal = isOutOfDate ? "its certificate has expired, or this computer's clock is wrong"
            : mistakes.HasFlag(SslPolicyErrors.RemoteCertificateNameMismatch) ? "its certificate is for another name"
            : mistakes.HasFlag(SslPolicyErrors.RemoteCertificateNotAvailable) ? "it shows no certificate"
            : "this computer does not know who has issued its certificate";
        return false;
    }

    /// <summary>Once in a run, for whoever has named the server.</summary>
    private void Complain(string what) => Log.WarningOnce($"The server {address.GetLeftPart(UriPartial.Authority)} {what}");
}
