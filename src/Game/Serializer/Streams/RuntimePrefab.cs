namespace FastSerializer;

/// <summary>
/// Saves and restores a group of root objects with all below them: the body of a room file. It is the list of the
/// roots' identifiers, then one object stream, then the records of things that were sent here later.
/// </summary>
public static class RuntimePrefab
{
    /// <summary>Writes the group into a new writer.</summary>
    public static void SerializeGameObjects(out SerializationWriter writer, RuntimeAssetDatabase assetDatabase, GameObject?[] gameObjects)
    {
        writer = new SerializationWriter(512);
        SerializeGameObjects(writer, assetDatabase, gameObjects);
    }

    /// <summary>
    /// Writes the group at the writer's position. Rooms are large: whoever keeps a writer and clears it before each save
    /// spares the game megabytes of garbage.
    /// </summary>
    public static void SerializeGameObjects(SerializationWriter writer, RuntimeAssetDatabase assetDatabase, GameObject?[] gameObjects)
    {
        // Roots that get no record keep their place in the list.
        writer.WriteIntArray(Array.ConvertAll(gameObjects, root => root is null ? 0 : assetDatabase.GetIdentifier(root.InstanceId)));
        new SerializationTree(writer, assetDatabase).WriteObjects(gameObjects, gameObjects.Length, writeObjectCount: true);
    }

    /// <summary>Loads the group and returns its roots, null for those that did not load.</summary>
    /// <param name="reader">Stands at the first byte of the group.</param>
    /// <param name="assetDatabase">Gets to know the identifiers of what is loaded.</param>
    /// <param name="loaded">All records, with the objects made from them.</param>
    /// <param name="unlinkedGameObjects">Takes the objects that no root reached; null leaves them unloaded.</param>
    /// <exception cref="DamagedDataException">The file is damaged as a whole. Lesser damage shows in <see cref="SerializationReader.HasSkipped"/>.</exception>
    public static GameObject?[] DeserializeGameObjects(
        SerializationReader reader,
        RuntimeAssetDatabase assetDatabase,
        out IntDictionary<ObjectDeserializeData> loaded,
        SimpleList<GameObject>? unlinkedGameObjects)
    {
        var tree = new DeserializationTree(reader, assetDatabase);
        int[] roots = reader.ReadIntArrayField() ?? [];
        var components = new ComponentLoader(unlinkedGameObjects, loadComponentsInitially: true);
        return tree.LoadObjects<GameObject>(out loaded, components.LoadComponents, roots);
    }

    /// <summary>Loads only the given objects of the group, with what they refer to and their components.</summary>
    public static GameObject?[] DeserializePartGameObjects(
        SerializationReader reader, RuntimeAssetDatabase assetDatabase, out IntDictionary<ObjectDeserializeData> loaded, int[] runtimeIdentifiers)
    {
        var tree = new DeserializationTree(reader, assetDatabase);
        reader.IgnoreField();
        return tree.LoadObjects<GameObject>(out loaded, LoadComponentsWithoutUnlinked, runtimeIdentifiers);
    }

    /// <summary>Marks records as removed in the reader's buffer; true when there were any. The list of roots stays.</summary>
    public static bool RemoveIdentifiersFromGameObjects(
        SerializationReader reader, int[] runtimeIdentifiers, int identifiersOffset, int identifiersCount)
    {
        reader.IgnoreField();
        return DeserializationTree.RemoveObjects(reader, runtimeIdentifiers, identifiersOffset, identifiersCount);
    }

    /// <summary>Loads every component not loaded yet.</summary>
    public static void LoadComponentsWithoutUnlinked(DeserializationTree tree, IntDictionary<ObjectDeserializeData> loaded) =>
        tree.LoadAllObjectsOfType(typeof(Component));

    /// <summary>The step of a load that follows its roots.</summary>
    /// <param name="unlinkedGameObjects">Takes the objects that no root reached, or null.</param>
    /// <param name="loadComponentsInitially">Whether the components of the stream load before those objects.</param>
    public sealed class ComponentLoader(SimpleList<GameObject>? unlinkedGameObjects, bool loadComponentsInitially)
    {
        public void LoadComponents(DeserializationTree tree, IntDictionary<ObjectDeserializeData> loaded)
        {
            if (loadComponentsInitially) LoadComponentsWithoutUnlinked(tree, loaded);
            if (unlinkedGameObjects is not null) LoadUnlinkedGameObjects(unlinkedGameObjects, loaded, tree);
        }

        /// <summary>Loads the objects that no root reached, appended ones too, and hands out the topmost of them.</summary>
        public static void LoadUnlinkedGameObjects(
            SimpleList<GameObject> output, IntDictionary<ObjectDeserializeData> loaded, DeserializationTree tree)
        {
            int count = loaded.GetValues(out ObjectDeserializeData[] records);
            foreach (ObjectDeserializeData record in records.AsSpan(0, count))
            {
                record.LoadOverflow = true;
            }

            var found = new List<GameObject>();
            foreach (ObjectDeserializeData record in records.AsSpan(0, count))
            {
                if (record.GetObjectType != typeof(GameObject) || (record.WasDeserialized && !record.IsOverflow)) continue;

                var thing = record.GetObject(tree, DeserializeLoadFlags.RootObjectLoad) as GameObject;
                if (thing != null) found.Add(thing);
            }

            var all = new HashSet<GameObject>(found);
            foreach (GameObject thing in found)
            {
                if (thing.Scene.IsValid && !HangsBelowOneOf(all, thing)) output.Add(thing);
            }

            LoadComponentsWithoutUnlinked(tree, loaded);
        }

        private static bool HangsBelowOneOf(HashSet<GameObject> things, GameObject thing)
        {
            for (Transform? at = thing.Transform.Parent; at is not null; at = at.Parent)
            {
                if (things.Contains(at.GameObject)) return true;
            }

            return false;
        }
    }
}
