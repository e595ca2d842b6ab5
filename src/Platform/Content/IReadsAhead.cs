namespace Platform;

/// <summary>Takes first values from something that its entry in a world file names. The entry's own members count more.</summary>
public interface IReadsAhead
{
    void ReadAhead(WorldNode members, ValueReader reader);
}
