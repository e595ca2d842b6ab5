namespace Services;

/// <summary>The other games on this machine.</summary>
public static class ApplicationHandler
{
    public static bool IsAppInstalled(string? identifier) => IsApplicationInstalled(identifier);

    /// <summary>Only its whole id will do, as when it is opened.</summary>
    public static bool IsApplicationInstalled(string? bundleIdentifier) => Stage.Current.Device.InstalledGames.Contains(bundleIdentifier);

    /// <inheritdoc cref="OpenApplication"/>
    public static void OpenApp(string? identifier) => OpenApplication(identifier);

    /// <summary>The game pauses after this frame, and the other one takes over. Only its whole id will do.</summary>
    public static void OpenApplication(string? bundleIdentifier) => Stage.Current.Device.Launcher.OpenGame(bundleIdentifier);
}
