namespace Platform;

/// <summary>Small jobs on files, done one after the other on another thread, so that no frame waits for the disk.</summary>
internal sealed class DiskWork
{
    private readonly Lock _lock = new();
    private Task _last = Task.CompletedTask;

    public Task<T> Add<T>(Func<T> job)
    {
        lock (_lock)
        {
            var task = _last.ContinueWith(_ => job(), TaskScheduler.Default);
            _last = task;
            return task;
        }
    }

    /// <summary>Waits for all that was added so far, however it ends.</summary>
    public void Finish() => Task.WaitAny(_last);
}
