/*
 * Saves and loads a GameObject's own fields through a pair of methods that Register hands to the
 * mappings. Saving writes a tag only for values that differ from the defaults, then the transform,
 * and passes the components to the tree. Loading reads tag by tag up to the end and may leave a
 * GameObjectEnabler behind, which switches the object on after the whole load.
 */
namespace FastSerializer;

/// <summary>The fields of a scene object. Only what differs from a plain one is written; its components follow in the stream.</summary>
public static class GameObjectSerialization
{
    /// <summary>
    /// These numbers are in the saved data, so each must keep its meaning.
    /// </summary>
    private const int Label = 2;
    private const int Inactive = 3;
    private const int Hidden = 4;
    private const int Layer = 5;
    private const int Static = 6;
    private const int Place = 7;

    public static void Register() =>
        SerializationMappings.RegisterObjectSerializeDeserializeMethods(SerializeGameObject, DeserializeGameObject, typeof(GameObject));

    private static void SerializeGameObject(Object instance, SerializationTree tree)
    {
        var thing = (GameObject)instance;
        SerializationWriter writer = tree.writer;
        if (thing.Label != "Untagged") writer.WriteStringField(Label, thing.Label);
        // The tag alone tells that the object is inactive; loading does not read the value.
        if (!thing.IsActive) writer.WriteBoolField(Inactive, false);
        if (thing.HideFlags != HideFlags.None) writer.WriteIntField(Hidden, (int)thing.HideFlags);
        if (thing.Layer != 0) writer.WriteByteField(Layer, (byte)thing.Layer);
        if (thing.IsStatic) writer.WriteBoolField(Static, true);
        tree.SerializeObject(Place, thing.Transform);
        tree.AddComponents(thing);
    }

    private static void DeserializeGameObject(Object instance, DeserializationTree tree, int end)
    {
        var thing = (GameObject)instance;
        SerializationReader reader = tree.reader;

        // The roots of a load are made inactive; those that were saved active are switched on when it is complete.
        bool waitsForLoad = !thing.IsActive;
        // waitsForLoad is taken before the loop, since the Inactive field calls SetActive(false)
        // and the two cases would look alike afterwards.
        while (reader.InObject(end))
        {
            int tag = reader.ReadInt();
            int next = reader.GetEndOfField(end);
            switch (tag)
            {
                case Label:
                    thing.Label = reader.ReadStringField() ?? "";
                    break;
                case Inactive:
                    thing.SetActive(false);
                    waitsForLoad = false;
                    break;
                case Hidden:
                    thing.HideFlags = (HideFlags)reader.ReadIntField();
                    break;
                case Layer:
                    thing.Layer = reader.ReadByteField();
                    break;
                case Static:
                    thing.IsStatic = reader.ReadBoolField();
                    break;
                case Place:
                    // The result is not used; the call is there to have the transform loaded along
                    // with its object.
                    tree.DeserializeObject(DeserializeLoadFlags.DependencyLoad | DeserializeLoadFlags.ForceLoad);
                    break;
            }

            reader.SetPosition(next);
        }

        if (waitsForLoad) tree.WhenCompletedDeserialization(new GameObjectEnabler(thing));
    }

    private sealed class GameObjectEnabler(GameObject gameObject) : DeserializeComplete
    {
        public override void CompletedDeserialize()
        {
            // The object may have been destroyed between its own load and the end of the whole
            // one.
            if (gameObject != null) gameObject.SetActive(true);
        }
    }
}
