namespace Framework.Custom;

/// <summary>Keeps a mirror's live picture only on a machine with memory to spare, and else its still glass.</summary>
public class MirrorHandler : Behaviour
{
    private const int LeastMegabytes = 600;

    public GameObject? reflection;
    public GameObject? dummyObject;

    protected override void WhenStarted()
    {
        var isLive = Stage.Current.Device.MemoryMegabytes >= LeastMegabytes;
        Destroy(isLive ? dummyObject : reflection);
        if (!isLive) dummyObject.OrNull()?.SetActive(true);
    }
}
