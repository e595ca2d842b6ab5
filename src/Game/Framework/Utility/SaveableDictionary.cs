namespace Framework.Utility;

/// <summary>
/// A dictionary that saves keep as two arrays. Derive a class from it for the kinds of keys and values, and mark that as
/// serializable.
/// </summary>
public abstract class SaveableDictionary<TKey, TValue> : Dictionary<TKey, TValue>, IStoreHooks where TKey : notnull
{
    public TKey[]? m_keys;
    public TValue[]? m_values;

    public void OnBeforeSerialize() => this.Serialize(out m_keys, out m_values);

    /// <summary>Arrays that don't belong together change nothing. Of two equal keys the later counts.</summary>
    public void OnAfterDeserialize()
    {
        if (m_keys is null || m_values is null || m_keys.Length != m_values.Length) return;

        Clear();
        foreach (var (key, value) in m_keys.Zip(m_values))
        {
            // What a key named may be gone.
            if (key.IsAlive()) this[key] = value;
        }

        (m_keys, m_values) = (null, null);
    }
}
