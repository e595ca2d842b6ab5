namespace FastSerializer;

/// <summary>All assets that the objects of a room can refer to. The build step writes one for every room.</summary>
[NotSaved]
public class ResourcesContainer : DataAsset
{
    public ContainerEntry[] Entries = [];

    [Serializable]
    [NotSaved]
    public class ContainerEntry
    {
        public Object? Asset;

        /// <summary>The hash of the asset's path: its name in every run and in all games of the family.</summary>
        public int Hash;
    }
}
