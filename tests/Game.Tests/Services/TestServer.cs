/*
 * Runs the real server inside the test process and speaks to it over HTTP. The constructor starts
 * it and only then knows its address; GoWrong plans a fault through Ask, which sends one request
 * and gives back the status alone. The paths and the address stay readable after Dispose, so a
 * test can start another server on the same folder or port.
 */
using System.Net;
using System.Text.Json.Nodes;
using Desktop;
using Microsoft.AspNetCore.Builder;
using Server;

namespace Game.Tests.ServicesOfTheGame;

/// <summary>The real server on a free port.</summary>
internal sealed class TestServer : IDisposable
{
    private readonly WebApplication _server;
    private readonly HttpClient _client = new(new SocketsHttpHandler { UseProxy = false });

    public TestServer(string folder, string? token = null, int port = 0)
    {
        var options = new ServerOptions(Path.Combine(folder, "server")) { Token = token, Port = port, TakesFaults = true, Catalogue = Path.Combine(WorldFolder.Find(), ShippedCatalogue.FolderName) };
        (File, Users, Pictures) = (options.File, options.Users, options.Pictures);
        // Port 0 lets the system choose, so the address can only be read after the start. A start
        // that fails comes out of Result as an AggregateException.
        _server = Task.Run(() => FamilyServer.Start(options)).Result;
        Address = _server.Urls.Single();
    }

    public string Address { get; }

    /// <summary>Holds its trees, but for the users.</summary>
    public string File { get; }

    public string Users { get; }

    public string Pictures { get; }

    /// <param name="fault">As the server takes it.</param>
    /// <param name="only">The beginning of the paths that it concerns.</param>
    public void GoWrong(string fault, string only = "/main/users")
    {
        var plan = JsonNode.Parse(fault)!;
        plan["only"] = only;
        Assert.Equal(HttpStatusCode.OK, Ask("POST", "/faults", plan.ToJsonString()));
    }

    /// <summary>With the path exactly as it is written.</summary>
    public HttpStatusCode Ask(string method, string path, string? body = null)
    {
        // Without this option Uri would tidy the path before it is sent, and "/main/users/anna/.."
        // would never reach the server as written.
        var address = new Uri(Address + path, new UriCreationOptions { DangerousDisablePathAndQueryCanonicalization = true });
        using var response = _client.Send(new HttpRequestMessage(new HttpMethod(method), address) { Content = body is null ? null : new StringContent(body) });
        return response.StatusCode;
    }

    public void Dispose()
    {
        _client.Dispose();
        Task.Run(() => _server.DisposeAsync().AsTask()).Wait();
    }
}
