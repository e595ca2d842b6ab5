/*
 * Checks that sprites survive a move into a game that may not know their room, and that the atlas
 * builder and its packer place rectangles as expected. Save writes a thing with the sprite,
 * Restart stands for a new run of the game, and Load reads the file against the database it is
 * given. The runs share one identifier file in a temporary folder, so each database has to release
 * it before the next one locks it. The builder sits in the static SpriteProvider and is removed
 * after each test.
 */
using FastSerializer;

namespace Game.Tests.Serializer;

/// <summary>Pictures on things that are carried into a room, or a game, which does not know them.</summary>
public sealed class SavedPictureTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-pictures").FullName;
    private readonly ResourcesContainer _room = DataAsset.Create<ResourcesContainer>();
    private readonly Texture2D _food;
    private readonly Sprite _apple;
    /// <summary>
    /// Replaced by each Restart; _food and _apple come from the first stage and go on being used
    /// after it is disposed.
    /// </summary>
    private Stage _stage = new();

    public SavedPictureTests()
    {
        SerializationMappings.Initialize();
        var food = new Texture2D(60, 40) { Name = "food" };
        // Each of the 2400 pixels gets a colour of its own from its index, so a shifted or flipped
        // cut shows: pixel 300 is (44, 1, 7, 255).
        for (int i = 0; i < food.Pixels.Length; i++) food.Pixels[i] = new Color32((byte)i, (byte)(i >> 8), 7, 255);
        _food = Texture2D.FromPng("food", food.Png);
        _apple = Sprite.Create(_food, new Rect(10, 20, 24, 12), new Vector2(0.25f, 0.5f), 50, new Vector4(1, 2, 3, 4), "apple");
        _room.Entries = [new() { Asset = _food, Hash = 1 }, new() { Asset = _apple, Hash = 2 }];
    }

    public void Dispose()
    {
        // The provider is shared by the whole process, so a builder or cached sprite left here
        // would change how later tests load pictures.
        SpriteProvider.UniqueInstance.AtlassBuilder = null;
        SpriteProvider.ClearCache();
        _stage.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>
    /// The cases are a strange game without an atlas, one with an atlas, and a game that has loaded
    /// the room.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void ASpriteCutFromALargerPictureComesBackAsItWas(bool knowsRoom, bool hasAtlas)
    {
        byte[] file = Save(_apple, _room);
        RuntimeAssetDatabase database = Restart();
        if (knowsRoom) database.LoadContainerDatas(_room);
        // A game that was ended at a door has left one behind.
        SpriteProvider.UniqueInstance.AtlassBuilder = hasAtlas ? new AtlassBuilder(128, 128) : null;

        Sprite loaded = Load(file, database);
        // A second load tells reuse from rebuilding: a known room or an atlas gives the same
        // sprite again, while without either a new one is made.
        Sprite again = Load(file, database);
        // Completed before the textures are looked at, as the pixels are compared below.
        SpriteProvider.UniqueInstance.AtlassBuilder?.Complete();

        Assert.Equal(knowsRoom, ReferenceEquals(_apple, loaded));
        Assert.Equal(hasAtlas || knowsRoom, ReferenceEquals(loaded, again));
        Assert.Equal(hasAtlas ? "RuntimeGeneratedAtlass" : "food", loaded.Texture.Name);
        Assert.Equal(("apple", 50f, _apple.Pivot, _apple.Border), (loaded.Name, loaded.PixelsPerUnit, loaded.Pivot, loaded.Border));
        // Only the size is compared, since a place in an atlas differs from the one in the old
        // picture; Cut then compares the pixels themselves.
        Assert.Equal(_apple.Rect.Size, loaded.Rect.Size);
        Assert.Equal(Cut(_apple), Cut(loaded));

        // Saved once more, it is the same picture for the next room.
        Assert.Equal(Header(file), Header(Save(loaded, null, database)));
        database.UnlockDatabaseFile();
    }

    /// <summary>The asset file keeps the picture as it was first.</summary>
    [Theory]
    [InlineData(true, 90)]
    [InlineData(false, 60)]
    public void APictureThatWasRedrawnLargerIsNotLost(bool isShipped, int width)
    {
        // Done for what it leaves in the identifier file, where the 60 x 40 picture is noted; the
        // bytes are not needed.
        Save(_apple, _room);
        var larger = Texture2D.FromPng("food", new Texture2D(90, 70).Png);
        var whole = Sprite.Create(larger, new Rect(0, 0, 90, 70), new Vector2(0.5f, 0.5f), 50, default, "apple");
        _room.Entries = [new() { Asset = larger, Hash = 1 }, new() { Asset = whole, Hash = 2 }];
        byte[] file = Save(whole, _room);

        RuntimeAssetDatabase database = Restart();
        if (isShipped) database.LoadContainerDatas(_room);
        // With the room loaded the redrawn sprite is found, 90 wide. Without it only the first
        // picture is at hand, so the width comes back as 60.
        Assert.Equal(width, Load(file, database).Rect.width);
        database.UnlockDatabaseFile();
    }

    [Fact]
    public void PagesFillFromTheFirstAndLargePicturesStayAlone()
    {
        var builder = new AtlassBuilder(256, 128);
        // Each picture takes 2 pixels more on every side, so 100 needs 104. Two fill 208 of the
        // 256 and the third opens a new page; 300 is wider than a page and stays alone; 20 needs
        // 24 and still fits into the 48 left on the first.
        Sprite[] sprites = [.. new[] { 100, 100, 100, 300, 20 }.Select(width => builder.CreateSprite(new Texture2D(width, 100), "", 0, 0, 100, default))];

        Assert.Equal(new Rect(2, 2, 100, 100), sprites[0].Rect);
        Assert.Equal(new Rect(106, 2, 100, 100), sprites[1].Rect);
        Assert.Same(sprites[0].Texture, sprites[1].Texture);
        Assert.NotSame(sprites[0].Texture, sprites[2].Texture);
        Assert.Equal(300, sprites[3].Texture.Width);
        Assert.Same(sprites[0].Texture, sprites[4].Texture);
    }

    [Fact]
    public void FreeSpaceIsCutByStraightLines()
    {
        var packer = new GuillotinePacker(2048, 2048);
        for (int i = 0; i < 2; i++)
        {
            packer.Insert(104, 54, GuillotinePacker.FreeRectChoiceHeuristic.RectBestAreaFit, GuillotinePacker.GuillotineSplitHeuristic.SplitMinimizeArea);
        }

        // The first piece leaves a strip of 1944 x 54 beside it and 2048 x 1994 below. The second
        // takes the strip, the smaller fit, and as it fills the height of 54 only a rest of 2048 -
        // 208 = 1840 remains. The order of both lists is compared too.
        Assert.Equal([new(0, 0, 104, 54), new(104, 0, 104, 54)], packer.UsedRectangles);
        Assert.Equal([new(0, 54, 2048, 1994), new(208, 0, 1840, 54)], packer.FreeRectangles);
    }

    /// <summary>
    /// Reads the pixels inside the sprite's rectangle row by row, so two sprites can be compared
    /// wherever they lie on their textures.
    /// </summary>
    private static Color32[] Cut(Sprite sprite)
    {
        var rect = sprite.Rect;
        return [.. from y in Enumerable.Range((int)rect.y, (int)rect.height)
                   from x in Enumerable.Range((int)rect.x, (int)rect.width)
                   select sprite.Texture.GetPixel(x, y)];
    }

    private static byte[] Header(byte[] file)
    {
        // Two records: the renderer's object comes before the sprite's, which is the last.
        int name = file.AsSpan().LastIndexOf("apple"u8);
        // Takes the end of the file from 8 bytes before the last "apple", leaving what comes
        // earlier out of the comparison. Without that name the index is -1 and the range throws.
        return file[(name - 8)..];
    }

    /// <summary>
    /// Without a database it restarts the game, which disposes the current stage, and unlocks the
    /// file afterwards. A database that is passed in stays locked, and its caller has to release
    /// it.
    /// </summary>
    private byte[] Save(Sprite sprite, ResourcesContainer? room, RuntimeAssetDatabase? database = null)
    {
        RuntimeAssetDatabase own = database ?? Restart();
        if (room is not null) own.LoadContainerDatas(room);
        var thing = new GameObject("thing");
        thing.Add<SpriteRenderer>().Sprite = sprite;
        RuntimePrefab.SerializeGameObjects(out SerializationWriter writer, own, [thing]);
        if (database is null) own.UnlockDatabaseFile();
        // The buffer can be longer than what was written, so only the first Length bytes are
        // copied.
        return writer.GetBuffer().AsSpan(0, writer.Length).ToArray();
    }

    private static Sprite Load(byte[] file, RuntimeAssetDatabase database) =>
        RuntimePrefab.DeserializeGameObjects(new SerializationReader(file, file.Length), database, out _, null)[0]!.Get<SpriteRenderer>()!.Sprite!;

    /// <summary>
    /// The new database opens the same file as the one before, which is how a later run learns what
    /// an earlier one kept.
    /// </summary>
    private RuntimeAssetDatabase Restart()
    {
        _stage.Dispose();
        _stage = new Stage();
        var database = new RuntimeAssetDatabase();
        database.LockDatabaseFile(Path.Combine(_folder, "IdentifierManager.bin"));
        return database;
    }
}
