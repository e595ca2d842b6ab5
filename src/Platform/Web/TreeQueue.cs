namespace Platform;

/// <summary>Sends requests one after the other, and tries those again that fail. The handlers of their nodes hear of every try.</summary>
/// <param name="startsAtOnce">Otherwise it waits for <see cref="Start"/>.</param>
/// <param name="retries">How often a request is sent again.</param>
/// <param name="secondsBetween">The pause before that.</param>
public sealed class TreeQueue(bool startsAtOnce, int retries, float secondsBetween)
{
    private readonly Queue<(TreeNode Node, TreeVerb Verb, string? Json)> _requests = new();
    private bool _isStarted = startsAtOnce;
    private bool _isBusy;

    /// <summary>All requests are done.</summary>
    public event Action? OnCompleted;

    /// <summary>One has failed at its last try, with this error. Those behind it are not sent.</summary>
    public event Action<string>? OnInterrupted;

    public void AddGet(TreeNode node) => Add(node, TreeVerb.Get, null);

    public void AddSet(TreeNode node, string json) => Add(node, TreeVerb.Set, json);

    public void AddUpdate(TreeNode node, string json) => Add(node, TreeVerb.Update, json);

    public void Start()
    {
        _isStarted = true;
        if (_isBusy || _requests.Count == 0) return;

        _isBusy = true;
        Try(retries);
    }

    private void Add(TreeNode node, TreeVerb verb, string? json)
    {
        _requests.Enqueue((node, verb, json));
        if (_isStarted) Start();
    }

    private void Try(int retriesLeft)
    {
        var (node, verb, json) = _requests.Peek();
        node.Send(verb, json, error =>
        {
            if (error is null) GoOn();
            else if (retriesLeft > 0) Afterwards.Of(secondsBetween, () => Try(retriesLeft - 1));
            else GiveUp(error);
        });
    }

    private void GoOn()
    {
        _requests.Dequeue();
        _isBusy = _requests.Count > 0;
        if (_isBusy) Try(retries);
        else OnCompleted?.Invoke();
    }

    private void GiveUp(string error)
    {
        _requests.Clear();
        _isBusy = false;
        OnInterrupted?.Invoke(error);
    }
}
