/*
 * Tests how characters are kept in files of their own, so that whichever room is open can fetch
 * them. Each test begins in the hall of a fresh game; Character makes a thing there, GoTo leaves
 * the room and thereby writes the .share files, and Saver, which belongs to the room then open,
 * loads them again. Tests that let a loaded character stay move it into the scene of the room.
 * Results are read from the notes of the things present and from the files, so a room has to be
 * left before its files are checked.
 */
using FastSerializer;
using Framework.Core;
using Framework.Core.Sharing;

namespace Game.Tests.Rooms;

/// <summary>Characters and other things that have files of their own.</summary>
public sealed class ShareableTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test case, so no two cases share a folder.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-test-").FullName;
    private readonly SmallGame _game;

    public ShareableTests()
    {
        _game = new SmallGame(_folder);
        _game.WaitFor(_game.Hall);
    }

    /// <summary>
    /// Reads the directory anew at each use. Files set aside under another ending are not counted.
    /// </summary>
    private string[] Files => Directory.GetFiles(_game.Saves.GetSharablesPath(), "*.share");

    /// <summary>
    /// After a GoTo this is another saver, so it has to be asked for again; without an open room it
    /// throws.
    /// </summary>
    private RoomSaver Saver => _game.Rooms.CurrentRoom!.RoomSaver;

    public void Dispose()
    {
        // The game goes first, as it may still have files open in the folder.
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Only_outermost_things_that_are_shared_get_a_file()
    {
        // Three things make one file: the baby goes into its mother's, and the parcel is shared,
        // but not as a character.
        var mother = Character("mother", 1);
        Character("baby", 2).Transform.SetParent(mother.Transform);
        Character("parcel", 0).Get<Shareable>()!.ShareOptions = ShareableFlags.ItemToTransfer;
        _game.GoTo(_game.Attic);
        Assert.Single(Files);

        _game.GoTo(_game.Hall);
        // The mother is back in the hall by now. Once she is destroyed, leaving the room takes her
        // file away as well.
        Object.DestroyNow(_game.Thing("mother").GameObject);
        _game.GoTo(_game.Attic);
        Assert.Empty(Files);
    }

    [Theory]
    [InlineData(1, false, "cook")]
    [InlineData(2, false, "baker king")]
    [InlineData(0, true, "king")]
    [InlineData(5, false, "")]
    public void Characters_come_by_their_page_or_as_favourites(int category, bool favourites, string found)
    {
        Character("cook", 1);
        Character("king", 2).Get<Shareable>()!.Favorite = 1;
        Character("baker", 2);
        _game.GoTo(_game.Attic);
        // Favourites are found whatever their category: the king has 2 and comes up with 0.
        // Sorting makes the result independent of the order of the files, and for category 5
        // joining no names gives an empty string.
        var names = Saver.LoadCharactersForCategory(category, favourites).Select(character => character.Name).Order();
        Assert.Equal(found, string.Join(' ', names));
    }

    [Fact]
    public void Who_stays_in_another_room_belongs_to_it()
    {
        Character("cook", 1);
        _game.GoTo(_game.Attic);
        var cook = Assert.Single(Saver.LoadCharacters());
        // A second call brings nobody, since the cook is already loaded.
        Assert.Empty(Saver.LoadCharacters());
        cook.MoveToScene(_game.Attic.SaveScene!);

        _game.GoTo(_game.Hall);
        Assert.Equal("ball chair", _game.Things);
        // The file begins with the identifier of the room its character belongs to, in four bytes.
        // It names the attic, although the cook was made in the hall.
        Assert.Equal(_game.Attic.RoomIdentifier, BitConverter.ToInt32(File.ReadAllBytes(Assert.Single(Files))));
        _game.GoTo(_game.Attic);
        Assert.Equal("chest cook", _game.Things);
    }

    /// <summary>The menu has not been visited: what is sent there waits in a file of its own kind.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_is_sent_on_belongs_to_the_new_room_at_once(bool isLoadedFromFile)
    {
        var cook = Character("cook", 1);
        _game.Welcome(_game.Menu);
        if (isLoadedFromFile)
        {
            _game.GoTo(_game.Attic);
            cook = Assert.Single(Saver.LoadCharacters());
        }

        Assert.True(Saver.MoveGameObjectToRoom(cook, _game.Menu));
        // The room the player is not in: a cook from the file was sent from the attic, so the hall
        // is next, and the other way round.
        var next = isLoadedFromFile ? _game.Hall : _game.Attic;
        _game.GoTo(next);
        Assert.Equal(_game.Menu.RoomIdentifier, BitConverter.ToInt32(File.ReadAllBytes(Assert.Single(Files))));

        // Fetched before the menu is ever opened, the cook must not come out there as well; a
        // second one would show up twice in the list.
        Assert.Single(Saver.LoadCharacters()).MoveToScene(next.SaveScene!);
        Assert.Equal("ball chair chest cook sign", ThingsOfAllRooms());
    }

    [Fact]
    public void What_is_taken_from_a_guest_and_sent_on_leaves_the_guests_file()
    {
        _game.Add("spoon").Transform.SetParent(Character("cook", 1).Transform);
        _game.Welcome(_game.Menu);
        _game.GoTo(_game.Attic);
        // The spoon is taken out of a cook that was only loaded and never put into the attic's
        // scene, so its file has to be rewritten without the spoon.
        Assert.True(Saver.MoveGameObjectToRoom(Assert.Single(Saver.LoadCharacters()).Transform.GetChild(0).GameObject, _game.Menu));
        _game.GoTo(_game.Menu);
        Assert.Equal("sign spoon", _game.Things);
        Assert.Equal(0, Assert.Single(Saver.LoadCharacters()).Transform.ChildCount);
    }

    [Fact]
    public void Of_a_file_with_records_that_only_a_sister_knows_one_copy_is_kept()
    {
        Complaints.Expect("share.damaged could not be read");
        Character("cook", 1).Add<Wobbly>();
        _game.GoTo(_game.Attic);
        var file = File.ReadAllBytes(Files[0]);
        // Changes the first byte of the type's identifier, so that no known type fits the record.
        // If the bytes were not in the file, the index of -1 would throw here.
        file[file.AsSpan().IndexOf(BitConverter.GetBytes(SerializationMappings.GetObjectSerializer(typeof(Wobbly))!.TypeId))]++;
        File.WriteAllBytes(Files[0], file);

        // The cook comes in spite of the strange record. The file is read twice, here and in the
        // menu, yet one copy with the changed bytes is expected at the end.
        Assert.Single(Saver.LoadCharacters());
        _game.GoTo(_game.Menu);
        Assert.Single(Saver.LoadCharacters()).MoveToScene(_game.Menu.SaveScene!);
        _game.GoTo(_game.Attic);
        Assert.Equal(file, File.ReadAllBytes(Assert.Single(Directory.GetFiles(_game.Saves.GetSharablesPath(), "*.unreadable-*"))));
    }

    [Fact]
    public void A_crowd_can_come_one_by_one_until_the_room_is_left()
    {
        foreach (var name in (string[])["cook", "king", "baker"]) Character(name, 1);
        _game.GoTo(_game.Attic);
        // The enumerator stays with the attic's saver, even after the player has moved on.
        using var crowd = Saver.LoadCharactersOneByOne().GetEnumerator();
        Assert.True(crowd.MoveNext());
        _game.Run(1);
        Assert.True(crowd.MoveNext());
        // Two of three are there after two steps, so each is loaded only when its turn comes.
        Assert.Equal(2, _game.Stage.Scenes.GetAll<Shareable>().Count);

        _game.GoTo(_game.Menu);
        Assert.False(crowd.MoveNext());
    }

    [Fact]
    public void A_damaged_file_does_not_keep_the_others_away()
    {
        Character("cook", 1);
        Character("king", 1);
        _game.GoTo(_game.Attic);
        // Which character loses its data depends on the order of the directory, so only numbers
        // are checked: one comes, and one file still ends in .share.
        File.WriteAllBytes(Files[0], File.ReadAllBytes(Files[0])[..30]);
        Complaints.Expect(Path.GetFileName(Files[0]));
        Assert.Single(Saver.LoadCharacters());
        Assert.Single(Files);
    }

    [Fact]
    public void Headers_are_read_only_where_they_stand()
    {
        using var stream = new MemoryStream();
        BinaryHeader.Write(stream, new ShareableObjectBinaryHeader { CurrentRoomIdentifier = 5 });
        stream.Position = 0;
        var read = new ShareableObjectBinaryHeader();
        Assert.True(BinaryHeader.Read(stream, read));
        Assert.Equal(5, read.CurrentRoomIdentifier);
        // The first read has used up the stream, and at its end there is no header to find.
        Assert.False(BinaryHeader.Read(stream, read));
    }

    [Fact]
    public void A_reference_outlives_its_component()
    {
        var holder = new RComponent { StoredComponent = _game.Thing("ball") };
        var writer = new SerializationWriter(0);
        RComponent.SerializeRComponent(holder, new SerializationTree(writer, _game.Rooms.AssetDatabase));
        // The tree reads without the ball, so the component stays null while its identifier
        // survives.
        var tree = new DeserializationTree(writer.GetReader(), _game.Rooms.AssetDatabase);
        var read = RComponent.DeserializeRComponent(tree, writer.Length);
        Assert.Null(read.StoredComponent);
        Assert.True(read.HasIdentifier);
        Assert.Equal(holder.RuntimeIdentifier, read.RuntimeIdentifier);
    }

    /// <summary>
    /// Leaves each room for the next, which saves it, and ends in the attic. Doubles are kept, so a
    /// thing in two rooms is seen.
    /// </summary>
    private string ThingsOfAllRooms() => string.Join(' ', new[] { _game.Menu, _game.Hall, _game.Attic }.SelectMany(room =>
    {
        _game.GoTo(room);
        return _game.Things.Split(' ');
    }).Order());

    private GameObject Character(string name, int category)
    {
        // Made by Add in the room that is open, so it also counts among Things.
        var thing = _game.Add(name).GameObject;
        var shareable = thing.Add<Shareable>();
        (shareable.ShareOptions, shareable.CharacterCategory) = (ShareableFlags.Character, category);
        return thing;
    }
}
