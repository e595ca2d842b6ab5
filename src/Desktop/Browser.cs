using System.ComponentModel;
using System.Diagnostics;

namespace Desktop;

/// <summary>Shows a page in the system's browser. The address is one argument, and no shell reads it.</summary>
internal static class Browser
{
    public static void Open(Uri link)
    {
        string[] command = OperatingSystem.IsWindows() ? ["rundll32.exe", "url.dll,FileProtocolHandler"] : OperatingSystem.IsMacOS() ? ["open"] : ["xdg-open"];
        try
        {
            Process.Start(command[0], [.. command[1..], link.AbsoluteUri]).Dispose();
        }
        catch (Win32Exception error)
        {
            Log.Warning($"No browser could be opened: {error.Message}");
        }
    }

    public static void Print(Uri link) => Console.WriteLine($"Link: {link.AbsoluteUri}");
}
