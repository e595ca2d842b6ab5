/*
 * Saves one curve key as four float fields, each under its own tag, and reads them back in a loop
 * that goes by tag and not by position. The tags stand in saved data, so a number that is in use
 * must keep its meaning.
 */
namespace FastSerializer;

/// <summary>One key of a curve.</summary>
public static class KeyframeSerializer
{
    private const int Time = 1;
    private const int Value = 2;
    private const int InTangent = 3;
    private const int OutTangent = 4;

    public static void Serialize(Keyframe key, SerializationTree tree)
    {
        tree.writer.WriteFloatField(Time, key.time);
        tree.writer.WriteFloatField(Value, key.value);
        tree.writer.WriteFloatField(InTangent, key.inTangent);
        tree.writer.WriteFloatField(OutTangent, key.outTangent);
    }

    public static Keyframe Deserialize(DeserializationTree tree, int end)
    {
        // A field that the record leaves out keeps the zero given here.
        Keyframe key = default;
        SerializationReader reader = tree.reader;
        while (reader.InObject(end))
        {
            int tag = reader.ReadInt();
            int next = reader.GetEndOfField(end);
            switch (tag)
            {
                case Time:
                    key.time = reader.ReadFloatField();
                    break;
                case Value:
                    key.value = reader.ReadFloatField();
                    break;
                case InTangent:
                    key.inTangent = reader.ReadFloatField();
                    break;
                case OutTangent:
                    key.outTangent = reader.ReadFloatField();
                    break;
            }

            // The jump to the field's end also carries the loop past a tag that the switch does
            // not know.
            reader.SetPosition(next);
        }

        return key;
    }
}
