namespace Services;

/// <summary>The other games on this machine.</summary>
public static class ApplicationHandler
{
    public static bool IsAppInstalled(string? identifier) => IsApplicationInstalled(identifier);

    /// <summary>A part of an id will do, but not an empty one.</summary>
    public static bool IsApplicationInstalled(string? bundleIdentifier) =>
        !string.IsNullOrEmpty(bundleIdentifier) &&
        Stage.Current.Device.InstalledGames.Any(game => game.Contains(bundleIdentifier, StringComparison.Ordinal));
}
