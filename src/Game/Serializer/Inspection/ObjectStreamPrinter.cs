/*
 * Reads the stream once into a flat list, links the entries into a tree and then prints that tree.
 * FindRecords notes where each record's fields lie, HangUnderParents puts components under their
 * objects and child objects under their parents, and PrintRecord goes down from the roots. The
 * three steps must run in that order, since linking looks records up by identifier and titles name
 * their owners. FieldPrinter shares the reader and calls back TitleOf to name a referenced object.
 */
namespace FastSerializer;

/// <summary>Prints an object stream as the tree it was on the stage: each object with its components and what hangs below it.</summary>
internal sealed class ObjectStreamPrinter
{
    private const string Step = "    ";

    private readonly SerializationReader _reader;
    private readonly TextWriter _output;
    private readonly FieldPrinter _fields;
    private readonly List<Record> _records = [];
    private readonly Dictionary<int, Record> _byIdentifier = [];
    private readonly HashSet<Record> _printed = [];

    public ObjectStreamPrinter(SerializationReader reader, TextWriter output)
    {
        _reader = reader;
        _output = output;
        _fields = new FieldPrinter(reader, output, TitleOf);
    }

    /// <summary>Prints the stream that starts at the reader's position.</summary>
    public void Print()
    {
        // Must come first, since FindRecords asks the mappings about the type of each record.
        SerializationMappings.Initialize();
        int count = _reader.ReadInt();
        _output.WriteLine($"Objects, components and assets: {count}");
        FindRecords(count);
        HangUnderParents();

        foreach (Record record in _records.Where(record => record.Parent is null))
        {
            PrintRecord(record, "");
        }

        // Only a damaged file has things that hang under each other.
        foreach (Record record in _records)
        {
            PrintRecord(record, "");
        }
    }

    private void FindRecords(int count)
    {
        // Reads on to the end of the data, past the announced count: with a count of 3, the fourth
        // and fifth records are marked as later.
        while (_reader.InObject(_reader.Length))
        {
            int identifier = _reader.ReadInt();
            long typeId = _reader.ReadLong();
            int end = _reader.GetEndOfObject();
            var record = new Record(identifier, typeId, SerializationMappings.GetObjectDeserializer(typeId), end, IsLater: _records.Count >= count);
            if (record.Data is { } data)
            {
                int start = _reader.GetPosition();
                record.Header = data.InstanceProvider.DescribeHeader(_reader, out bool hasFields);
                record.FieldsStart = hasFields ? _reader.GetPosition() : end;

                // Behind the mark of local assets a component names its object.
                if (hasFields && data.InstanceProvider is ComponentProvider) record.Owner = BitConverter.ToInt32(_reader.GetBuffer(), start + 1);
            }

            _records.Add(record);
            // The first record with an identifier keeps it; a later one with the same is printed
            // but not found by references. 0 is left out, so an Owner of 0 finds nothing.
            if (identifier != 0) _byIdentifier.TryAdd(identifier, record);
            _reader.SetPosition(end);
        }
    }

    private void HangUnderParents()
    {
        foreach (Record record in _records)
        {
            if (!_byIdentifier.TryGetValue(record.Owner, out Record? owner)) continue;

            record.Parent = owner;
            owner.Below.Add(record);
            if (!typeof(Transform).IsAssignableFrom(record.Data!.Type)) continue;

            foreach (int child in _fields.FindNumbers("Children", record))
            {
                // Children holds identifiers of transforms, not of objects. If the transform of #4
                // lists #9, and #9 belongs to #8, then #8 hangs under #4. An object that already
                // has a parent keeps it.
                if (_byIdentifier.TryGetValue(child, out Record? transform) && _byIdentifier.TryGetValue(transform.Owner, out Record? thing) && thing.Parent is null)
                {
                    thing.Parent = owner;
                    owner.Below.Add(thing);
                }
            }
        }
    }

    private void PrintRecord(Record record, string indent)
    {
        // Lets the second loop in Print pass over what the first has shown. Record hashes by its
        // values, so Parent, Header and the like must be final before printing starts.
        if (!_printed.Add(record)) return;

        _output.WriteLine($"{indent}{(record.Identifier == 0 ? "removed: " : $"#{record.Identifier} ")}{record.Title}{(record.IsLater ? ", sent here later" : "")}");
        if (record.Data is not null) _fields.PrintRecord(record, indent + Step);
        // False sorts first, so components come before child objects, each group in the order it
        // was hung.
        foreach (Record below in record.Below.OrderBy(below => below.Owner == 0))
        {
            PrintRecord(below, indent + Step);
        }
    }

    private string TitleOf(int identifier)
    {
        if (identifier == 0) return "none";
        if (!_byIdentifier.TryGetValue(identifier, out Record? record)) return $"#{identifier} (not in this file)";

        string owner = _byIdentifier.TryGetValue(record.Owner, out Record? thing) ? $" of {thing.Header}" : "";
        return $"#{identifier} {record.Title}{owner}";
    }

    /// <summary>One record of the stream and its place in the tree.</summary>
    internal sealed record Record(int Identifier, long TypeId, SerializationMappings.DeserializeData? Data, int End, bool IsLater)
    {
        public string Header { get; set; } = "";

        public int FieldsStart { get; set; }

        /// <summary>For a component, the identifier of its object; 0 for all else.</summary>
        public int Owner { get; set; }

        public Record? Parent { get; set; }

        public List<Record> Below { get; } = [];

        public string Title => Data is null ? $"unknown type {TypeId}" : $"{Data.Type.Name} {(Owner == 0 ? Header : "")}".TrimEnd();
    }
}
