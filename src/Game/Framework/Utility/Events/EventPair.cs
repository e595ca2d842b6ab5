namespace Framework.Utility;

/// <summary>Moments that are told twice: to code, and to the listeners that designers have wired.</summary>
internal static class EventPair
{
    public static void Raise(Action? inCode, FrameworkEvent? wired)
    {
        inCode?.Invoke();
        wired?.Invoke();
    }

    public static void RaiseWiredFirst(FrameworkEvent? wired, Action? inCode)
    {
        wired?.Invoke();
        inCode?.Invoke();
    }
}
