namespace Platform;

/// <summary>
/// What designers leave out is there all the same, empty: a text without letters, a list without items, a record with
/// its first values. So the game need not ask for null wherever it uses something that content may fill.
/// </summary>
internal static class Completed
{
    // A kind that holds itself would never end.
    private const int DeepestRecord = 7;

    public static object New(Type type)
    {
        var record = Activator.CreateInstance(type)!;
        Complete(record);
        return record;
    }

    public static void Complete(object record, int depth = 0)
    {
        if (depth > DeepestRecord) return;

        foreach (var member in TypeMembers.Of(record.GetType()).All)
        {
            if (!member.IsField || member.Type.IsValueType || member.Kind is MemberKind.Reference) continue;

            var value = member.Get(record);
            if (value is null)
            {
                if (member.Kind == MemberKind.Record && depth == DeepestRecord) continue;

                value = Empty(member);
                member.Set(record, value);
            }

            if (member.Kind == MemberKind.Record) Complete(value, depth + 1);
        }
    }

    private static object Empty(Member member)
    {
        if (member.Type == typeof(string)) return "";
        return member.Type.IsArray ? Array.CreateInstance(member.Type.GetElementType()!, 0) : Activator.CreateInstance(member.Type)!;
    }
}
