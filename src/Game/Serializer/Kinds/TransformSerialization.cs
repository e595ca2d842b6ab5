/*
 * Saves and restores a transform as tagged fields: its children, local position, local scale and
 * local rotation. Register hands both methods to SerializationMappings for the Transform type.
 * SerializeTransform writes each value under its tag and then names the transform's object as a
 * dependency. DeserializeTransform reads tags until the end of the record and lets Attach hang the
 * children under the transform.
 */
namespace FastSerializer;

/// <summary>Place, size and turn of an object, and the children that hang under it.</summary>
public static class TransformSerialization
{
    /// <summary>
    /// These numbers are the tags in the stream, shared by writer and reader. Changing one makes
    /// records that were saved with the old number lose that field on reading.
    /// </summary>
    private const int Children = 2;
    private const int Position = 3;
    private const int Scale = 4;
    private const int Rotation = 5;

    public static void Register() =>
        SerializationMappings.RegisterObjectSerializeDeserializeMethods(SerializeTransform, DeserializeTransform, typeof(Transform));

    private static void SerializeTransform(Object instance, SerializationTree tree)
    {
        var transform = (Transform)instance;
        var children = new Transform[transform.ChildCount];
        for (int i = 0; i < children.Length; i++)
        {
            children[i] = transform.GetChild(i);
        }

        // The array is filled in child order and Attach goes through it in the same order. A
        // transform without children still writes the field, with an empty array.
        tree.SerializeArrayObject(Children, children);
        tree.writer.WriteVector3Field(Position, transform.LocalPosition);
        tree.writer.WriteVector3Field(Scale, transform.LocalScale);
        tree.writer.WriteQuaternionField(Rotation, transform.LocalRotation);
        tree.AddObjectDependency(transform.GameObject);
    }

    private static void DeserializeTransform(Object instance, DeserializationTree tree, int end)
    {
        var transform = (Transform)instance;
        SerializationReader reader = tree.reader;
        while (reader.InObject(end))
        {
            int tag = reader.ReadInt();
            // The end is taken while the reader still stands right behind the tag, before any of
            // the value is read.
            int next = reader.GetEndOfField(end);
            switch (tag)
            {
                case Children:
                    // With ForceLoad, ComponentProvider also force-loads the object that a child
                    // belongs to; without it, the owner would be asked for with DoNotLoad.
                    Attach(transform, tree.DeserializeArrayObject<Transform>(DeserializeLoadFlags.DependencyLoad | DeserializeLoadFlags.ForceLoad));
                    break;
                case Position:
                    transform.LocalPosition = reader.ReadVector3Field();
                    break;
                case Scale:
                    transform.LocalScale = reader.ReadVector3Field();
                    break;
                case Rotation:
                    transform.LocalRotation = reader.ReadQuaternionField();
                    break;
            }

            // Jumping to the end of the field skips tags that the switch does not know, and keeps
            // the next tag aligned however much a case has read.
            reader.SetPosition(next);
        }
    }

    /// <summary>The children keep their local values: those are what their own records hold, read already or not.</summary>
    private static void Attach(Transform transform, Transform[]? children)
    {
        foreach (Transform? child in children ?? [])
        {
            // A child that the transform already hangs below is passed over, since taking it as a
            // child would close a loop in the hierarchy.
            if (child != null && !transform.IsChildOf(child)) child.SetParent(transform, keepWorld: false);
        }
    }
}
