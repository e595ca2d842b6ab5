using System.Diagnostics;

namespace WorldBuilder.Cache;

/// <summary>
/// The picture set and the fonts, which world/package.json names. They are fetched into
/// world/node_modules and never committed. Without npm or a network the build goes on with stand-ins.
/// </summary>
public sealed class WorldPackages
{
    private readonly string _folder;

    private WorldPackages(string world) => _folder = Path.Combine(world, "node_modules");

    public static WorldPackages Fetch(string world, TextWriter log)
    {
        var packages = new WorldPackages(world);
        var wanted = Path.Combine(world, "package-lock.json");
        if (!File.Exists(wanted)) return packages;

        var fetched = Path.Combine(packages._folder, ".fetched-lock.json");
        if (File.Exists(fetched) && File.ReadAllText(fetched) == File.ReadAllText(wanted)) return packages;

        log.WriteLine("Fetching the picture set and fonts (once) …");
        if (RunNpm(world) is { } problem)
            log.WriteLine($"Pictures and fonts are plain stand-ins, as npm could not fetch the real ones: {problem}");
        else
            File.Copy(wanted, fetched, overwrite: true);
        return packages;
    }

    /// <summary>The path of a file inside a package, or null when it was not fetched.</summary>
    public string? Find(string package, string file)
    {
        var path = Path.Combine(_folder, package, file);
        return File.Exists(path) ? path : null;
    }

    private static string? RunNpm(string world)
    {
        // No scripts: packages bring data here, nothing that may run. Without a network, npm would try for more than a minute, at each start.
        const string Command = "npm ci --ignore-scripts --no-audit --no-fund --fetch-retries=1 --fetch-retry-mintimeout=1000";
        var start = OperatingSystem.IsWindows()
            ? new ProcessStartInfo("cmd", $"/c {Command}")
            : new ProcessStartInfo("npm", Command["npm ".Length..]);
        start.WorkingDirectory = world;
        start.RedirectStandardOutput = true;
        start.RedirectStandardError = true;
        try
        {
            using var npm = Process.Start(start)!;
            var output = npm.StandardOutput.ReadToEndAsync();
            var errors = npm.StandardError.ReadToEnd();
            npm.WaitForExit();
            output.Wait();
            if (npm.ExitCode == 0) return null;
            return errors.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
                .FirstOrDefault() ?? $"npm ended with code {npm.ExitCode}";
        }
        catch (System.ComponentModel.Win32Exception)
        {
            return "npm is not installed";
        }
    }
}
