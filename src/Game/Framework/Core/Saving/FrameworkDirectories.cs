namespace Framework.Core;

/// <summary>Finds the folder that the games of a family share.</summary>
public static class FrameworkDirectories
{
    [ThreadStatic]
    private static (Storage Storage, string Path) t_path;

    /// <summary>The family's folder. The first group that is asked for counts for the whole run of the game.</summary>
    public static string GetSharingPath(string groupName)
    {
        var storage = Stage.Current.Storage;
        if (t_path.Storage != storage) t_path = (storage, storage.GroupFolder(groupName));
        return t_path.Path;
    }
}
