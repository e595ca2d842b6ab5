using System.Net;
using System.Security.Cryptography;
using System.Text;
using Microsoft.AspNetCore.Hosting;
using Microsoft.Extensions.DependencyInjection;

namespace Server;

/// <param name="Folder">Takes its files.</param>
public sealed record ServerOptions(string Folder)
{
    /// <summary>0 for a free one.</summary>
    public int Port { get; init; }

    /// <summary>Without one, everybody is served.</summary>
    public string? Token { get; init; }

    /// <summary>The folder of the shipped catalogue, which a new server starts from.</summary>
    public string? Catalogue { get; init; }

    public bool TakesFaults { get; init; }

    public string File => Path.GetFullPath(Path.Combine(Folder, "tree.json"));

    public string Users => Path.GetFullPath(Path.Combine(Folder, "users"));

    public string Pictures => Path.GetFullPath(Path.Combine(Folder, PictureStore.FolderName));
}

/// <summary>Puts the server together.</summary>
public static class FamilyServer
{
    /// <exception cref="FormatException">No game could send this token.</exception>
    public static async Task<WebApplication> Start(ServerOptions options)
    {
        if (options.Token is { } shown && !Settings.CanBeToken(shown)) throw new FormatException("the token may only have plain letters, digits and signs.");

        // An empty builder reads no configuration that could open another address, and logs no path with an id in it.
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.Services.AddRoutingCore();
        builder.WebHost.UseKestrelCore().ConfigureKestrel(web =>
        {
            web.Listen(IPAddress.Loopback, options.Port);
            web.Limits.MaxRequestBodySize = TreeFile.LargestValue;
        });

        var server = builder.Build();
        if (options.Token?.Trim() is { Length: > 0 } token) server.Use((context, next) => Store.IsPage(context.Request) || Shows(context.Request, token) ? next(context) : Results.Unauthorized().ExecuteAsync(context));
        if (options.TakesFaults) new Faults().AddTo(server);
        var trees = new Trees(new TreeFile(options.File), options.Users);
        trees.MoveUsers();
        trees.AddTo(server);
        var store = new Store(options);
        if (options.Catalogue is { } shipped) store.StartFrom(new ShippedCatalogue(shipped));
        store.AddTo(server);

        await server.StartAsync();
        return server;
    }

    private static bool Shows(HttpRequest request, string token) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(request.Headers.Authorization.ToString()), Encoding.UTF8.GetBytes($"Bearer {token}"));
}
