namespace FastSerializer;

/// <summary>Something to do once everything of a load has been read.</summary>
public abstract class DeserializeComplete
{
    public abstract void CompletedDeserialize();
}
