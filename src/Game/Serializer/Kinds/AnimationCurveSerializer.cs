/*
 * Writes the keys and the two wrap modes of a curve as tagged fields and reads them back into a
 * new curve. The bounds of the curve's data are the caller's business: reading is given the end,
 * and writing adds only the fields.
 */
using FastSerializer;

/// <summary>A curve inside the record of its owner.</summary>
public static class AnimationCurveSerializer
{
    private const int Keys = 1;
    private const int WrapBefore = 2;
    private const int WrapAfter = 3;

    public static void SerializerForAnimationCurve(AnimationCurve curve, SerializationTree tree)
    {
        StructSerialization<Keyframe>.SerializeArray(Keys, curve.Keys, tree, KeyframeSerializer.Serialize);
        tree.writer.WriteIntField(WrapBefore, (int)curve.WrapBefore);
        tree.writer.WriteIntField(WrapAfter, (int)curve.WrapAfter);
    }

    public static AnimationCurve DeserializerForAnimationCurve(DeserializationTree tree, int end)
    {
        var curve = new AnimationCurve();
        SerializationReader reader = tree.reader;
        while (reader.InObject(end))
        {
            int tag = reader.ReadInt();
            int next = reader.GetEndOfField(end);
            switch (tag)
            {
                case Keys:
                    // A null array becomes an empty one, so Keys is not set to null.
                    curve.Keys = StructSerialization<Keyframe>.DeserializeArray(tree, KeyframeSerializer.Deserialize) ?? [];
                    break;
                case WrapBefore:
                    curve.WrapBefore = (CurveWrap)reader.ReadIntField();
                    break;
                case WrapAfter:
                    curve.WrapAfter = (CurveWrap)reader.ReadIntField();
                    break;
            }

            // Steps over a field whose tag has no case; its payload would otherwise be taken for
            // the next tag.
            reader.SetPosition(next);
        }

        return curve;
    }
}
