namespace Framework.Core;

/// <summary>What landing on something is like: the sounds it makes, the dust it raises. One of each is chosen by chance.</summary>
public class ColliderMaterial : DataAsset
{
    public ColliderMaterialEntity.TriggerType triggerType;

    /// <summary>Only this material sounds, not the item itself.</summary>
    public bool overrideDropSound;

    public AudioClip[] audioClips = [];

    /// <summary>Whether the effects stay for the next visit.</summary>
    public bool saveSpawnedObjects;

    public GameObject[] gameObjects = [];
}
