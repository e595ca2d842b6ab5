/*
 * Writes, damages and reopens the database file in a temporary folder, to show which numbers and
 * which data outlast a game. Each RuntimeAssetDatabase stands for one game: Open locks the file,
 * containers or objects get their numbers, and UnlockDatabaseFile lets the test read the bytes or
 * open the next one. Objects count upwards from 1 and assets downwards from -1, so the sign tells
 * them apart. The byte offsets in the helpers follow the layout that the first test pins down.
 */
using System.Runtime.CompilerServices;
using FastSerializer;

namespace Game.Tests.Serializer;

/// <summary>The database file as one game after the other finds it.</summary>
public sealed class AssetDatabaseTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-assets").FullName;
    private readonly Texture2D _apple = MakePicture("apple", new Color32(200, 30, 30, 255));
    private readonly AudioClip _pop = new("pop", 4, 2, 22050);
    private readonly Font _font;

    public AssetDatabaseTests()
    {
        SerializationMappings.Initialize();
        // The complaint has to be expected before the font is read from no bytes at all. That is
        // why the font is made here and not in a field initialiser, which would run earlier.
        Complaints.Expect("The font letters is broken.");
        _font = Font.FromFile("letters", []);
    }

    private string FilePath => Path.Combine(_folder, "IdentifierManager.bin");

    public void Dispose()
    {
        _stage.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void TheFileHoldsTwoCountersAndAnEntryForEachAsset()
    {
        // Opening and unlocking is enough to create the file: two counters of four bytes, both
        // zero.
        Open().UnlockDatabaseFile();
        Assert.Equal(new byte[8], ReadFile());

        RuntimeAssetDatabase database = Open();

        // A number is given at the first question and repeated at the next, so -7 gets 1 both
        // times. The asset that is null below gets neither a number nor an entry.
        Assert.Equal([1, 2, 1], new[] { -7, -8, -7 }.Select(database.GetIdentifier));
        database.LoadContainerDatas(Container((_font, 5), (null, 6), (_pop, 7)));
        database.UnlockDatabaseFile();

        byte[] file = ReadFile();
        Assert.Equal([2, -2], new[] { BitConverter.ToInt32(file), BitConverter.ToInt32(file, 4) });
        // An entry starts with a byte for its kind and four for the hash. The font has kind 0 and
        // ends there after 5 bytes, so the sound's entry begins at 13 and its length stands at 18.
        Assert.Equal([0, 5, 0, 0, 0, 2, 7, 0, 0, 0], file[8..18]);

        // Header length, "pop", 8 values, 2 channels, 22050 a second, and the values.
        Assert.Equal(23 + 16, BitConverter.ToInt32(file, 18));
        // The header counts its own length: 4 + 4 + 3 for the name + 12 for three numbers = 23.
        // The eight values follow with two bytes each, which makes 39.
        Assert.Equal([23, 3], new[] { BitConverter.ToInt32(file, 22), BitConverter.ToInt32(file, 26) });
        Assert.Equal([8, 2, 22050], new[] { BitConverter.ToInt32(file, 33), BitConverter.ToInt32(file, 37), BitConverter.ToInt32(file, 41) });
        Assert.Equal(22 + 39, file.Length);
    }

    [Fact]
    public void AssetsKeepTheirNumberInAllGames()
    {
        RuntimeAssetDatabase first = Open();
        // Numbers follow the order of first loading. The apple comes again in the second container
        // with the same hash and keeps -2, so the sound gets -3.
        first.LoadContainerDatas(Container((_font, 5), (_apple, 6)));
        first.LoadContainerDatas(Container((_pop, 7), (_apple, 6)));
        Assert.Equal([-1, -2, -3], new Object[] { _font, _apple, _pop }.Select(asset => first.GetIdentifier(asset.InstanceId)));
        first.UnlockDatabaseFile();
        byte[] file = ReadFile();

        RuntimeAssetDatabase second = Open();
        second.LoadContainerDatas(Container((_apple, 6)));
        second.ResetInstancesCache();

        Assert.Equal(-2, second.GetIdentifier(_apple.InstanceId));
        Assert.Same(_apple, second.GetLocalAsset(-2));
        // Only the apple was loaded in this game. The font has a number but no data in the file,
        // -4 was never given, and the sound can be read from the file.
        Assert.Equal([false, true, false], new[] { -1, -2, 1 }.Select(second.IsLocalAsset));
        Assert.Null(second.GetDiskAsset(-1));
        Assert.Null(second.GetDiskAsset(-4));
        var pop = Assert.IsType<AudioClip>(second.GetDiskAsset(-3));
        // A second question must return the same object, and that object answers to the old
        // number.
        Assert.Same(pop, second.GetDiskAsset(-3));
        Assert.Equal(-3, second.GetIdentifier(pop.InstanceId));
        second.UnlockDatabaseFile();
        // Nothing new was loaded, so not a byte may differ.
        Assert.Equal(file, ReadFile());
    }

    [Fact]
    public void PicturesAndSoundsComeBackFromTheFile()
    {
        _apple.WrapU = TextureWrap.Repeat;
        _apple.WrapV = TextureWrap.Mirror;
        _apple.AnisotropicLevel = 4;
        _pop.Write([1, -1, 0.5f, 0, 0.25f, -0.25f, 0, 1]);
        byte[] shipped = _apple.Png;
        RuntimeAssetDatabase database = Open();
        database.LoadContainerDatas(Container((_apple, 6), (_pop, 7)));

        var apple = Assert.IsType<Texture2D>(database.GetDiskAsset(-1));
        var pop = Assert.IsType<AudioClip>(database.GetDiskAsset(-2));

        Assert.Equal(("apple", 20, 10, 4), (apple.Name, apple.Width, apple.Height, apple.AnisotropicLevel));
        Assert.Equal((TextureWrap.Repeat, TextureWrap.Mirror, _apple.MipCount), (apple.WrapU, apple.WrapV, apple.MipCount));
        Assert.Equal(shipped, apple.Png);
        Assert.Equal(("pop", 4, 2, 22050), (pop.Name, pop.Frames, pop.Channels, pop.Frequency));
        float[] samples = new float[8];
        pop.Read(samples);
        // Values are stored as 16-bit numbers and cut towards zero: 0.5 * 32767 = 16383.5 becomes
        // 16383, and -0.25 becomes -8191.
        Assert.Equal([1, -1, 16383 / 32767f, 0, 8191 / 32767f, -8191 / 32767f, 0, 1], samples);
        database.UnlockDatabaseFile();
    }

    [Fact]
    public void NumbersInFilesAreNeverGivenAgain()
    {
        int last = SaveAndBreakOff();
        // The database in SaveAndBreakOff was never unlocked. Collecting it and waiting for
        // finalizers releases a file handle it may still hold, so that the file can be opened
        // again.
        GC.Collect();
        GC.WaitForPendingFinalizers();

        RuntimeAssetDatabase next = Open();

        Assert.Equal(last + 1, next.GetIdentifier(-12345));
        next.UnlockDatabaseFile();
    }

    /// <summary>What can happen to the file, and what is left of the three assets then.</summary>
    public static TheoryData<string, Func<byte[], byte[]?>, bool, bool[]> Mishaps => new()
    {
        { "cut in the last, uncounted entry", file => [.. Counters(file, 2), .. file[8..^3]], true, [true, true] },
        { "an entry was not counted any more", file => [.. Counters(file, 2), .. file[8..]], true, [true, true, true] },
        { "cut in a counted entry", file => file[..^3], true, [true, true, false] },
        { "a header overwritten", file => Overwrite(file, SecondEntry(file), 9), true, [true, false, true] },
        { "a header overwritten, without the copy", file => Overwrite(file, SecondEntry(file), 9), false, [true, false, false] },
        { "counters overwritten", file => Overwrite(file, 0, 8), true, [true, true, true] },
        { "emptied", _ => [], true, [false, false, false] },
        { "begun anew", _ => new byte[8], true, [false, false, false] },
        { "gone", _ => null, true, [false, false, false] },
    };

    /// <summary>
    /// Each mishap gives the damage (null deletes the file), whether the copy is there to help, and
    /// for each counted asset whether its data can still be read. The apple is -1, the pear -2 and
    /// the sound -3.
    /// </summary>
    [Theory]
    [MemberData(nameof(Mishaps))]
    public void ADamagedFileIsMendedAndNumbersStay(string what, Func<byte[], byte[]?> damage, bool hasCopy, bool[] keepData)
    {
        RuntimeAssetDatabase first = Open();
        int lastObject = first.GetIdentifier(-12345);
        first.LoadContainerDatas(Container((_apple, 6), (MakePicture("pear", default), 8), (_pop, 7)));
        first.UnlockDatabaseFile();
        byte[]? damaged = damage(ReadFile());
        if (damaged is null) File.Delete(FilePath);
        else File.WriteAllBytes(FilePath, damaged);
        // The wording of the case decides here, so renaming one can change what is tested. These
        // two must be mended from the file alone and without a complaint; their copy is deleted
        // although hasCopy is true.
        bool isWhole = what.Contains("uncounted") || what.Contains("not counted");
        if (isWhole || !hasCopy) File.Delete(FilePath + ".copy");
        if (!isWhole) Complaints.Expect("IdentifierManager.bin");

        RuntimeAssetDatabase second = Open();

        Assert.True(second.GetIdentifier(-54321) > lastObject);
        // ~place turns 0, 1, 2 into -1, -2, -3.
        Assert.Equal(keepData, Enumerable.Range(0, keepData.Length).Select(place => second.GetDiskAsset(~place) is not null));
        if (hasCopy)
        {
            // Numbers must stay even where the data is lost: after an emptied file the sound is
            // still -3 and the apple -1. The font is new and gets -4.
            second.LoadContainerDatas(Container((_pop, 7), (_apple, 6), (_font, 9)));
            Assert.Equal([-3, -1, -4], new Object[] { _pop, _apple, _font }.Select(asset => second.GetIdentifier(asset.InstanceId)));
        }

        // The mended file is as good as any.
        second.UnlockDatabaseFile();
        // Without the copy, the third game depends on the mended file alone. Lost data stays lost,
        // even for assets that were loaded again in between.
        File.Delete(FilePath + ".copy");
        RuntimeAssetDatabase third = Open();
        Assert.Equal(keepData, Enumerable.Range(0, keepData.Length).Select(place => third.GetDiskAsset(~place) is not null));
        third.UnlockDatabaseFile();
    }

    private static Texture2D MakePicture(string name, Color32 color)
    {
        // This picture only serves to make PNG bytes; the one returned is read from them.
        var picture = new Texture2D(20, 10) { Name = name };
        picture.Clear(color);
        return Texture2D.FromPng(name, picture.Png);
    }

    private static ResourcesContainer Container(params (Object? Asset, int Hash)[] assets)
    {
        var container = DataAsset.Create<ResourcesContainer>();
        container.Entries = [.. assets.Select(entry => new ResourcesContainer.ContainerEntry { Asset = entry.Asset, Hash = entry.Hash })];
        return container;
    }

    /// <summary>
    /// Keeps the object counter and writes the asset counter anew, as a negative number: 2 assets
    /// give -2.
    /// </summary>
    private static byte[] Counters(byte[] file, int assets) => [.. file[..4], .. BitConverter.GetBytes(-assets)];

    private static byte[] Overwrite(byte[] file, int start, int length)
    {
        // Changes the given array itself, so SecondEntry must be worked out before, as the order
        // of arguments ensures.
        file.AsSpan(start, length).Fill(0xEE);
        return file;
    }

    /// <summary>
    /// Skips the counters (8), the first entry's kind, hash and length (1 + 4 + 4) and its data,
    /// whose length stands at 13. With 100 bytes of data the second entry starts at 117. It holds
    /// only if the first asset has data, since a kind 0 entry has no length.
    /// </summary>
    private static int SecondEntry(byte[] file) => 8 + 9 + BitConverter.ToInt32(file, 13);

    private RuntimeAssetDatabase Open()
    {
        var database = new RuntimeAssetDatabase();
        database.LockDatabaseFile(FilePath);
        return database;
    }

    private byte[] ReadFile() => File.ReadAllBytes(FilePath);

    /// <summary>Saves a thing and leaves the file as a game does that is cut off right after.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private int SaveAndBreakOff()
    {
        // Nothing is unlocked here. The method must not be inlined, or the test's own frame could
        // keep the database alive through the collection.
        RuntimeAssetDatabase database = Open();
        var table = new GameObject("table");
        RuntimePrefab.SerializeGameObjects(out _, database, [table]);
        // Both the table and its transform get numbers, and the higher one is the last that was
        // given.
        return Math.Max(database.GetIdentifier(table.InstanceId), database.GetIdentifier(table.Transform.InstanceId));
    }
}
