namespace Platform;

/// <summary>
/// Called around every record: before the fields are written or copied, and after they have been read, also when the
/// record was empty. Components, data assets and plain records may have it.
/// </summary>
public interface IStoreHooks
{
    void OnBeforeSerialize();

    void OnAfterDeserialize();
}
