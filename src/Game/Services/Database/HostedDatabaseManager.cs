using Services;

namespace HostedDatabaseREST;

/// <summary>Holds the roots of the two databases. Where they lie, and the token for them, are matters of the settings.</summary>
public class HostedDatabaseManager : BaseManager<HostedDatabaseManager>
{
    private TreeNode? _databaseClient;
    private TreeNode? _streetHostedDatabaseClient;

    /// <summary>Users and the catalogue.</summary>
    public static TreeNode HostedDatabaseClient => Instance!._databaseClient ??= Stage.Current.Outside.Tree("main");

    public static TreeNode StreetHostedDatabaseClient => Instance!._streetHostedDatabaseClient ??= Stage.Current.Outside.Tree("street");
}
