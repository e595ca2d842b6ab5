using System.Buffers.Binary;

namespace FastSerializer;

/// <summary>
/// The file behind the identifiers: the last object and the last asset that got a number, then an entry per asset. The
/// place of an entry is its asset's number, which stands in the files of rooms, so entries are only ever appended.
/// </summary>
/// <remarks>
/// The games of the family share the file, and whoever has it open has it alone. A copy of all but the data lies beside
/// it: with that, no number is ever given twice, whatever happens to the file itself.
/// </remarks>
internal sealed class AssetFile : IDisposable
{
    private const int CountersSize = 2 * sizeof(int);

    /// <summary>So far ahead of the last number the copy is, so that it need not be written with every save.</summary>
    private const int NumbersAhead = 10_000;

    /// <summary>Behind all numbers that a family of games will ever have given.</summary>
    private const int FarBehindAll = int.MaxValue / 2;

    private readonly string _path;
    private readonly TimeSpan _patience;
    private readonly List<AssetMetadata> _entries = [];
    private FileStream _stream;
    private long _end = CountersSize;
    private int _objectsInCopy;
    private int _entriesInCopy;
    private int _writtenEntries = -1;

    private AssetFile(string path, TimeSpan patience, FileStream stream)
    {
        _path = path;
        _patience = patience;
        _stream = stream;
    }

    /// <summary>The entry at place n belongs to the asset with the identifier ~n.</summary>
    public IReadOnlyList<AssetMetadata> Entries => _entries;

    /// <summary>The last object that got a number, as far as the file knows.</summary>
    public int ObjectCounter { get; private set; }

    public bool CanWrite => _stream.CanWrite;

    public bool IsInPlace => ExclusiveFile.IsInPlace(_stream);

    private string CopyPath => _path + ".copy";

    /// <summary>Opens or creates the file, and mends it when the last game that had it did not get to its end.</summary>
    /// <exception cref="FileHeldException">Another game of the family has it.</exception>
    public static AssetFile Open(string path, TimeSpan patience)
    {
        var file = new AssetFile(path, patience, ExclusiveFile.Open(path, patience));
        try
        {
            file.Read();
            return file;
        }
        catch
        {
            file._stream.Dispose();
            throw;
        }
    }

    /// <summary>Opens a file that may not be written, and takes it as it is; null when it cannot even be read.</summary>
    public static AssetFile? OpenToRead(string path)
    {
        FileStream? stream = null;
        try
        {
            stream = File.OpenRead(path);
            var file = new AssetFile(path, TimeSpan.Zero, stream);
            file.TryReadCounters(stream.Length, out int objects, out int counted);
            file.FindEntries(stream.Length, counted, known: []);
            file.ObjectCounter = objects;
            return file;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            stream?.Dispose();
            return null;
        }
    }

    /// <summary>Appends an entry. It counts from the next <see cref="WriteCounters"/> on.</summary>
    public void Append(AssetKind kind, int hash, ReadOnlySpan<byte> data)
    {
        var entry = AssetMetadata.At(_end, kind, hash, data.Length);
        WriteEntry(_stream, entry, data);
        _entries.Add(entry);
        _end = entry.End;
    }

    /// <summary>The data of an entry.</summary>
    public byte[] ReadData(AssetMetadata entry)
    {
        byte[] data = new byte[entry.DataSize];
        _stream.Position = entry.StreamPosition;
        _stream.ReadExactly(data);
        return data;
    }

    /// <summary>Returns when the disk knows of all numbers given so far.</summary>
    public void WriteCounters(int objectCounter)
    {
        if (objectCounter == ObjectCounter && _entries.Count == _writtenEntries) return;

        // The entries must be there before they are counted.
        if (_entries.Count != _writtenEntries) _stream.Flush(flushToDisk: true);
        WriteCounters(_stream, objectCounter, _entries.Count);
        _stream.Flush(flushToDisk: true);
        ObjectCounter = objectCounter;
        _writtenEntries = _entries.Count;
        RefreshCopy();
    }

    /// <summary>Forgets all assets. The numbers of objects go on, since things of old may still turn up.</summary>
    public void Empty(int objectCounter)
    {
        SafeFile.Insist(() => File.Delete(CopyPath));
        _entries.Clear();
        _end = CountersSize;
        WriteCounters(objectCounter);
        _stream.SetLength(_end);
    }

    public void Dispose() => _stream.Dispose();

    private void Read()
    {
        long length = _stream.Length;
        List<AssetMetadata> copy = ReadCopy(out int copiedObjects);
        bool isNew = length < CountersSize && copiedObjects == 0;
        bool hasCounters = TryReadCounters(length, out int objects, out int counted);
        bool areWhole = FindEntries(length, Math.Max(counted, copy.Count), known: []);
        if (isNew || (hasCounters && areWhole))
        {
            if (_end < length) _stream.SetLength(_end);
            _writtenEntries = hasCounters ? counted : -1;
            ObjectCounter = objects;
            WriteCounters(objects);
            RefreshCopy();
            return;
        }

        FindEntries(length, Math.Max(counted, copy.Count), copy);
        Rebuild(hasCounters || copiedObjects > 0 ? Math.Max(objects, copiedObjects) : FarBehindAll);
    }

    private bool TryReadCounters(long length, out int objects, out int assets)
    {
        (objects, assets) = (0, 0);
        if (length < CountersSize) return false;

        Span<byte> counters = stackalloc byte[CountersSize];
        _stream.Position = 0;
        _stream.ReadExactly(counters);
        int lastObject = BinaryPrimitives.ReadInt32LittleEndian(counters);
        int lastAsset = BinaryPrimitives.ReadInt32LittleEndian(counters[sizeof(int)..]);
        if (lastObject < 0 || lastAsset > 0 || lastAsset < -length / AssetMetadata.ReferenceSize) return false;

        (objects, assets) = (lastObject, -lastAsset);
        return true;
    }

    /// <summary>
    /// Finds the entries, also whole ones that nobody came to count. A counted one that cannot be read stays as a mere
    /// reference; what is torn behind them is left out.
    /// </summary>
    /// <param name="length">Of the file.</param>
    /// <param name="counted">So many entries there must be.</param>
    /// <param name="known">What the entries were, to find the way past damaged ones.</param>
    /// <returns>Whether all counted ones are whole.</returns>
    private bool FindEntries(long length, int counted, List<AssetMetadata> known)
    {
        bool areWhole = true;
        _entries.Clear();
        _end = CountersSize;
        while (_entries.Count < counted || _end < length)
        {
            int place = _entries.Count;
            bool isWhole = TryReadEntry(_end, length, out AssetMetadata entry) && (place >= known.Count || entry == known[place]);
            if (!isWhole || (place >= counted && entry is { TypeId: AssetKind.Reference, AssetHashCode: 0 }))
            {
                if (place >= counted) break;

                areWhole = false;
                entry = place < known.Count ? known[place] : new AssetMetadata(length, 0, 0, AssetKind.Reference);
                _end = entry.End;
                _entries.Add(new AssetMetadata(0, 0, entry.AssetHashCode, AssetKind.Reference));
                continue;
            }

            _entries.Add(entry);
            _end = entry.End;
        }

        return areWhole;
    }

    private bool TryReadEntry(long start, long length, out AssetMetadata entry)
    {
        entry = default;
        if (start > length - AssetMetadata.ReferenceSize) return false;

        Span<byte> header = stackalloc byte[AssetMetadata.HeaderSize];
        _stream.Position = start;
        int read = _stream.ReadAtLeast(header, header.Length, throwOnEndOfStream: false);
        var kind = (AssetKind)header[0];
        int size = kind == AssetKind.Reference ? 0 : BinaryPrimitives.ReadInt32LittleEndian(header[AssetMetadata.ReferenceSize..]);
        if (kind > AssetKind.AudioClip || size < 0 || (kind != AssetKind.Reference && read < header.Length)) return false;

        entry = AssetMetadata.At(start, kind, BinaryPrimitives.ReadInt32LittleEndian(header[1..]), size);
        return entry.End <= length;
    }

    /// <summary>Writes the file anew with what was found, and keeps the old one for whoever may rescue more.</summary>
    private void Rebuild(int objects)
    {
        string rebuilt = _path + ".rebuilt";
        using (FileStream target = File.Create(rebuilt))
        {
            WriteCounters(target, objects, _entries.Count);
            long end = CountersSize;
            for (int i = 0; i < _entries.Count; i++)
            {
                byte[] data = ReadData(_entries[i]);
                _entries[i] = AssetMetadata.At(end, _entries[i].TypeId, _entries[i].AssetHashCode, data.Length);
                WriteEntry(target, _entries[i], data);
                end = _entries[i].End;
            }

            _end = end;
            target.Flush(flushToDisk: true);
        }

        bool isEmpty = _stream.Length == 0;
        _stream.Dispose();
        if (!isEmpty) SafeFile.SetAside(_path);
        SafeFile.Insist(() => File.Move(rebuilt, _path, overwrite: true));
        _stream = ExclusiveFile.Open(_path, _patience);
        Log.Warning($"{Path.GetFileName(_path)} was damaged or missing and has been rebuilt.");
        ObjectCounter = objects;
        _writtenEntries = _entries.Count;
        WriteCopy();
    }

    private static void WriteCounters(Stream file, int objects, int assets)
    {
        Span<byte> counters = stackalloc byte[CountersSize];
        BinaryPrimitives.WriteInt32LittleEndian(counters, objects);
        BinaryPrimitives.WriteInt32LittleEndian(counters[sizeof(int)..], -assets);
        file.Position = 0;
        file.Write(counters);
    }

    private static void WriteEntry(Stream file, AssetMetadata entry, ReadOnlySpan<byte> data)
    {
        Span<byte> header = stackalloc byte[AssetMetadata.HeaderSize];
        header[0] = (byte)entry.TypeId;
        BinaryPrimitives.WriteInt32LittleEndian(header[1..], entry.AssetHashCode);
        BinaryPrimitives.WriteInt32LittleEndian(header[AssetMetadata.ReferenceSize..], data.Length);
        if (entry.TypeId == AssetKind.Reference) header = header[..AssetMetadata.ReferenceSize];
        file.Position = entry.StreamPosition - header.Length;
        file.Write(header);
        file.Write(data);
    }

    private void RefreshCopy()
    {
        if (ObjectCounter <= _objectsInCopy && _entries.Count == _entriesInCopy) return;

        try
        {
            WriteCopy();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Nobody needs it while the file itself is whole, so a full disk must not stop a save here. The next one tries again.
            Log.Warning($"{Path.GetFileName(CopyPath)} could not be written. {error.Message}");
            _entriesInCopy = -1;
        }
    }

    private void WriteCopy()
    {
        var writer = new SerializationWriter(CountersSize + _entries.Count * AssetMetadata.HeaderSize);
        _objectsInCopy = ObjectCounter + NumbersAhead;
        _entriesInCopy = _entries.Count;
        writer.WriteInt(_objectsInCopy);
        writer.WriteInt(-_entries.Count);
        foreach (AssetMetadata entry in _entries)
        {
            writer.WriteByte((byte)entry.TypeId);
            writer.WriteInt(entry.AssetHashCode);
            writer.WriteInt(entry.DataSize);
        }

        SafeFile.Write(CopyPath, writer.GetBuffer().AsSpan(0, writer.Length));
    }

    /// <summary>What the entries were when the copy was made; none when there is no copy or it is damaged too.</summary>
    private List<AssetMetadata> ReadCopy(out int objects)
    {
        objects = 0;
        var entries = new List<AssetMetadata>();
        if (!File.Exists(CopyPath)) return entries;

        byte[] bytes = File.ReadAllBytes(CopyPath);
        var reader = new SerializationReader(bytes, bytes.Length);
        if (bytes.Length < CountersSize) return entries;

        int lastObject = reader.ReadInt();
        int count = -reader.ReadInt();
        if (lastObject < 0 || bytes.Length != CountersSize + (long)count * AssetMetadata.HeaderSize) return entries;

        long end = CountersSize;
        for (int i = 0; i < count; i++)
        {
            entries.Add(AssetMetadata.At(end, (AssetKind)reader.ReadByte(), reader.ReadInt(), reader.ReadInt()));
            end = entries[i].End;
        }

        objects = _objectsInCopy = lastObject;
        _entriesInCopy = count;
        return entries;
    }
}
