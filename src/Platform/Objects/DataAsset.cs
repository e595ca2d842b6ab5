namespace Platform;

/// <summary>Named data that designers fill in and many things share: a room, a tag, a manager's settings.</summary>
public abstract class DataAsset : Object
{
    /// <summary>Makes a nameless instance, as content and saves ask for by type.</summary>
    public static DataAsset Create(Type type) =>
        (DataAsset)(Activator.CreateInstance(type) ?? throw new ArgumentException($"{type} cannot be created.", nameof(type)));

    public static T Create<T>() where T : DataAsset => (T)Create(typeof(T));

    /// <summary>The asset is about to go.</summary>
    protected internal virtual void WhenDestroyed()
    {
    }

    private protected override void Dismantle()
    {
        Guarded.Call(this, static asset => asset.WhenDestroyed());
        MarkDestroyed();
    }
}
