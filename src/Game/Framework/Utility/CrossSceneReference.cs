namespace Framework.Utility;

/// <summary>Names an object with an <see cref="ObjectIdentity"/>, in whichever loaded scene it is.</summary>
[Serializable]
public class CrossSceneReference : IStoreHooks
{
    private Guid _id;
    private GameObject? _target;

    [Saved] private byte[] serializedGuid = [];

    public Guid Id
    {
        get => _id;
        set
        {
            _id = value;
            _target = null;
        }
    }

    /// <summary>Null while the object's scene is not loaded.</summary>
    public GameObject? Target => _target.OrNull() ?? (_target = ObjectIdentity.Find(_id));

    public void OnBeforeSerialize() => serializedGuid = _id.ToByteArray();

    public void OnAfterDeserialize() => Id = serializedGuid is { Length: 16 } ? new Guid(serializedGuid) : Guid.Empty;
}
