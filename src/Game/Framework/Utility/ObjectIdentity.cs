using System.Runtime.CompilerServices;

namespace Framework.Utility;

/// <summary>
/// Gives its object an identifier for life, by which <see cref="CrossSceneReference"/> finds it from any scene. It is known
/// from the moment it is loaded or copied, whether it is active or not.
/// </summary>
public class ObjectIdentity : Behaviour, IStoreHooks
{
    // Entries of things that are gone are dropped when somebody comes across them, or with the stage.
    private static readonly ConditionalWeakTable<Stage, Dictionary<Guid, ObjectIdentity>> s_known = [];

    private Guid _id;

    [Saved] private byte[]? serializedGuid;

    /// <summary>Empty for none.</summary>
    public Guid Id
    {
        get => _id;
        set
        {
            if (_id == value) return;

            if (Known.TryGetValue(_id, out var owner) && ReferenceEquals(owner, this)) Known.Remove(_id);
            _id = value;
            Register();
        }
    }

    private static Dictionary<Guid, ObjectIdentity> Known => s_known.GetOrCreateValue(Stage.Current);

    /// <summary>The object with that identifier, or null while its scene is not loaded.</summary>
    public static GameObject? Find(Guid id)
    {
        if (!Known.TryGetValue(id, out var identity)) return null;
        if (identity.IsAlive()) return identity.GameObject;

        Known.Remove(id);
        return null;
    }

    public virtual void OnBeforeSerialize()
    {
        if (_id != Guid.Empty) serializedGuid = _id.ToByteArray();
    }

    public virtual void OnAfterDeserialize()
    {
        if (serializedGuid is { Length: 16 }) _id = new Guid(serializedGuid);
        Register();
    }

    private void Register()
    {
        // Templates have the identifier that their copies will go by.
        if (_id == Guid.Empty || !GameObject.Scene.IsLive) return;

        if (Known.TryGetValue(_id, out var other) && other.IsAlive() && !ReferenceEquals(other, this))
        {
            if (Name == other.Name + CopyMark) _id = Guid.NewGuid(); // The copy of a thing in play is another thing.
            else Log.Error($"{Name} has the same identifier as {other.Name} and takes its place.", this);
        }

        Known[_id] = this;
    }
}
