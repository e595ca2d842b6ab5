namespace Platform;

/// <summary>Calls the hooks around a record, so that one failing record cannot spoil a whole load.</summary>
public static class StoreHooks
{
    public static void Before(object record)
    {
        if (record is IStoreHooks hooks) Call(hooks, static hooks => hooks.OnBeforeSerialize());
    }

    public static void After(object record)
    {
        if (record is IStoreHooks hooks) Call(hooks, static hooks => hooks.OnAfterDeserialize());
    }

    private static void Call(IStoreHooks record, Action<IStoreHooks> hook)
    {
        try
        {
            hook(record);
        }
        catch (Exception error)
        {
            Log.Error(error, record as Object);
        }
    }
}
