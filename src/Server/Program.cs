using Microsoft.Extensions.Hosting;

namespace Server;

internal static class Program
{
    private const int UsualPort = 7420;

    private static readonly string s_usage =
        $"""
        The server of the family of games. It listens on this computer alone.

        roomfolk-server [options]
          --port N          where it listens, else {UsualPort}; 0 takes a free one
          --data DIR        where it keeps its trees and pictures
          --catalogue DIR   the built catalogue that it starts from while it has none
          --faults          for tests: POST /faults tells it how to go wrong

        When {Settings.TokenVariable} is set, only requests with that token are served.
        """;

    private static async Task<int> Main(string[] words)
    {
        if (words.Contains("--help"))
        {
            Console.WriteLine(s_usage);
            return 0;
        }

        if (Read(words) is not { } options)
        {
            Console.Error.WriteLine(s_usage);
            return 2;
        }

        try
        {
            await using var server = await FamilyServer.Start(options);
            Console.WriteLine($"Listening on {server.Urls.Single()}. The records are kept in {Path.GetDirectoryName(options.File)}.");
            await server.WaitForShutdownAsync();
            return 0;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or FormatException)
        {
            Console.Error.WriteLine($"The server cannot start: {error.Message}");
            return 1;
        }
    }

    private static ServerOptions? Read(string[] words)
    {
        var options = new ServerOptions(Path.Combine(Storage.UserRoot, "server")) { Port = UsualPort, Token = Environment.GetEnvironmentVariable(Settings.TokenVariable) };
        for (var i = 0; i < words.Length; i++)
        {
            var hasValue = i + 1 < words.Length;
            if (words[i] == "--faults") options = options with { TakesFaults = true };
            else if (words[i] == "--data" && hasValue) options = options with { Folder = words[++i] };
            else if (words[i] == "--catalogue" && hasValue) options = options with { Catalogue = words[++i] };
            else if (words[i] == "--port" && hasValue && ushort.TryParse(words[++i], out var port)) options = options with { Port = port };
            else return null;
        }

        return options;
    }
}
