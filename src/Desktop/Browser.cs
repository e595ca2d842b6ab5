using System.ComponentModel;
using System.Diagnostics;

namespace Desktop;

/// <summary>Shows a page in the system's browser. The address is one argument, and no shell reads it.</summary>
internal sealed class Browser(Launcher launcher) : IDisposable
{
    // Some openers are the browser themselves, and end with it.
    private static readonly TimeSpan s_longestStart = TimeSpan.FromSeconds(10);

    private Process? _opener;
    private long _start;

    public static void Print(Uri link) => Console.WriteLine($"Link: {link.AbsoluteUri}");

    public void Open(Uri link)
    {
        string[] command = OperatingSystem.IsWindows() ? ["rundll32.exe", "url.dll,FileProtocolHandler"] : OperatingSystem.IsMacOS() ? ["open"] : ["xdg-open"];
        Dispose();
        try
        {
            _opener = Process.Start(command[0], [.. command[1..], link.AbsoluteUri]);
            _start = Stopwatch.GetTimestamp();
        }
        catch (Win32Exception error)
        {
            Fail(error.Message);
        }
    }

    /// <summary>Between two frames: an opener that finds no browser tells it with its end.</summary>
    public void Step()
    {
        if (_opener is not { HasExited: true } opener) return;

        var code = opener.ExitCode;
        Dispose();
        if (code != 0 && Stopwatch.GetElapsedTime(_start) < s_longestStart) Fail($"the system's opener ended with {code}.");
    }

    /// <summary>The browser goes on without this game.</summary>
    public void Dispose()
    {
        _opener?.Dispose();
        _opener = null;
    }

    private void Fail(string reason)
    {
        Log.Warning($"No browser could be opened: {reason}");
        launcher.TellLinkFailed();
    }
}
