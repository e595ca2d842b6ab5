/*
 * Keeps one static dictionary from GUID to component, shared by all scenes. An object enters
 * itself when created and leaves when destroyed, and Find looks it up in between. The GUID is
 * saved as bytes, which must be turned back before WhenCreated, since that registers under
 * whatever key is set then.
 */
using System.Diagnostics.CodeAnalysis;

namespace Framework.Core;

/// <summary>Makes its object known under a GUID to everybody, in whatever scene they are.</summary>
public class StaticReference : Behaviour, IStoreHooks
{
    private static readonly Dictionary<Guid, StaticReference> references = [];

    private Guid guid;

    [Saved]
    private byte[]? serializedGuid;

    public static bool Find(Guid guid, [NotNullWhen(true)] out StaticReference? result) => references.TryGetValue(guid, out result);

    public void OnBeforeSerialize()
    {
        if (guid != Guid.Empty) serializedGuid = guid.ToByteArray();
    }

    public void OnAfterDeserialize()
    {
        // The Guid constructor throws on any other length; missing or odd bytes leave the key as
        // it was.
        if (serializedGuid is { Length: 16 }) guid = new Guid(serializedGuid);
    }

    protected override void WhenCreated()
    {
        if (references.ContainsKey(guid))
        {
            Log.Error($"StaticReference already contains a reference with the key of <b>{Name}</b>. It will be overvritten!", this);
        }

        references[guid] = this;
    }

    protected override void WhenDestroyed()
    {
        if (!references.TryGetValue(guid, out var known))
        {
            Log.Error($"StaticReference doesn't contain a reference with the key of <b>{Name}</b>. Still someone tries to unassign it!", this);
            return;
        }

        // A later one with the same key keeps its place.
        if (ReferenceEquals(known, this)) references.Remove(guid);
    }
}
