namespace Platform;

/// <summary>
/// One place in a tree of JSON. Each request has exactly one outcome, which its handlers hear on the game's thread, in a
/// later frame. The texts of errors may be logged.
/// </summary>
public sealed class TreeNode
{
    private readonly ITreeSource _source;
    private readonly string[] _path;

    internal TreeNode(ITreeSource source, string[] path) => (_source, _path) = (source, path);

    public event Action<TreeNode, TreeSnapshot>? OnGetSuccess;

    public event Action<TreeNode, string>? OnGetFailed;

    public event Action<TreeNode, TreeSnapshot>? OnSetSuccess;

    public event Action<TreeNode, string>? OnSetFailed;

    public event Action<TreeNode, TreeSnapshot>? OnUpdateSuccess;

    public event Action<TreeNode, string>? OnUpdateFailed;

    /// <summary>A node below this one, such as "users/anna". It has none of this one's handlers.</summary>
    /// <exception cref="ArgumentException">A step of the path is empty, "." or "..".</exception>
    public TreeNode Child(string path) => new(_source, [.. _path, .. path.Split('/').Select(Checked)]);

    /// <summary>A direct child for each key, whatever signs it holds.</summary>
    /// <exception cref="ArgumentException">A key is empty, "." or "..".</exception>
    public List<TreeNode> Children(IEnumerable<string> keys) => [.. keys.Select(key => new TreeNode(_source, [.. _path, Checked(key)]))];

    public void Get() => Send(TreeVerb.Get, null);

    /// <summary>Puts the value in the place of what is there.</summary>
    public void Set(string json) => Send(TreeVerb.Set, json);

    /// <summary>Sets the children that the object has, and leaves the others.</summary>
    public void Update(string json) => Send(TreeVerb.Update, json);

    public static bool IsKey(string key) => key is not ("" or "." or "..");

    internal static string Checked(string key) => IsKey(key) ? key : throw new ArgumentException($"\"{key}\" cannot be a step of a path.", nameof(key));

    /// <param name="verb">What is to be done.</param>
    /// <param name="json">What is to be written.</param>
    /// <param name="afterHandlers">Gets the error, or null, also when a handler has failed.</param>
    internal void Send(TreeVerb verb, string? json, Action<string?>? afterHandlers = null)
    {
        var answer = Stage.Current.Outside.Settings.Network == NetworkSetting.Off
            ? Task.FromException<TreeSnapshot>(new IOException("The network is switched off."))
            : _source.Send(new TreeRequest(verb, _path, json));
        Afterwards.Of(answer, () =>
        {
            var error = answer.IsCompletedSuccessfully ? null : answer.Exception?.InnerException?.Message ?? "The request was given up.";
            try
            {
                if (error is null) (verb switch { TreeVerb.Get => OnGetSuccess, TreeVerb.Set => OnSetSuccess, _ => OnUpdateSuccess })?.Invoke(this, answer.Result);
                else (verb switch { TreeVerb.Get => OnGetFailed, TreeVerb.Set => OnSetFailed, _ => OnUpdateFailed })?.Invoke(this, error);
            }
            finally
            {
                afterHandlers?.Invoke(error);
            }
        });
    }
}
