namespace Platform;

/// <summary>Where the trees of JSON are kept. Whoever uses a <see cref="TreeNode"/> cannot tell one source from another.</summary>
internal interface ITreeSource
{
    /// <summary>Returns at once and works on another thread. The result is the value that was read or written.</summary>
    Task<TreeSnapshot> Send(TreeRequest request);
}

/// <param name="Verb">What is to be done.</param>
/// <param name="Path">Keys from the root on; the first one names the tree.</param>
/// <param name="Json">What is to be written.</param>
internal sealed record TreeRequest(TreeVerb Verb, string[] Path, string? Json = null);

internal enum TreeVerb
{
    Get,
    Set,
    Update,
}
