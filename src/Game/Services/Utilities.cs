/// <summary>What the services ask of the device.</summary>
public static class Utilities
{
    /// <summary>Whoever knows it can read the user's record, so it is never logged.</summary>
    public static string GetDeviceUniqueIdentifier() => Stage.Current.Device.Id;

    public static int GetAndroidSDKVersion() => Device.SdkLevel;
}
