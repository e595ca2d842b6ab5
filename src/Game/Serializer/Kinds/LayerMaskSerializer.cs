/*
 * Stores a layer mask as one int field under tag 1 and reads it back by a loop over tags, in which
 * the last field with that tag wins.
 */
namespace FastSerializer;

/// <summary>A set of layers inside the record of its owner.</summary>
public static class LayerMaskSerializer
{
    private const int Layers = 1;

    public static void SerializerForLayerMask(LayerMask mask, SerializationTree tree) =>
        tree.writer.WriteIntField(Layers, mask);

    public static LayerMask DeserializerForLayerMask(DeserializationTree tree, int end)
    {
        // An empty record gives the default mask.
        LayerMask mask = default;
        SerializationReader reader = tree.reader;
        while (reader.InObject(end))
        {
            int tag = reader.ReadInt();
            int next = reader.GetEndOfField(end);
            if (tag == Layers) mask = reader.ReadIntField();
            reader.SetPosition(next);
        }

        return mask;
    }
}
