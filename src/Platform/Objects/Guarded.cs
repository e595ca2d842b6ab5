namespace Platform;

/// <summary>Runs hooks so that one failing thing cannot stop the frame for all others.</summary>
internal static class Guarded
{
    public static void Call<T>(T target, Action<T> hook) where T : Object
    {
        try
        {
            hook(target);
        }
        catch (Exception error)
        {
            Log.Error(error, target);
        }
    }
}
