using FastSerializer;
using Framework.Core;
using Framework.Core.Sharing;

namespace Game.Tests.Rooms;

/// <summary>Characters and other things that have files of their own.</summary>
public sealed class ShareableTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-test-").FullName;
    private readonly SmallGame _game;

    public ShareableTests()
    {
        _game = new SmallGame(_folder);
        _game.RunUntil(() => _game.Rooms.CurrentRoom == _game.Hall && !_game.Rooms.IsChangingRoom);
    }

    private string[] Files => Directory.GetFiles(_game.Saves.GetSharablesPath(), "*.share");

    private RoomSaver Saver => _game.Rooms.CurrentRoom!.RoomSaver;

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Only_outermost_things_that_are_shared_get_a_file()
    {
        var mother = Character("mother", 1);
        Character("baby", 2).Transform.SetParent(mother.Transform);
        Character("parcel", 0).Get<Shareable>()!.ShareOptions = ShareableFlags.ItemToTransfer;
        _game.GoTo(_game.Attic);
        Assert.Single(Files);

        _game.GoTo(_game.Hall);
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
        var names = Saver.LoadCharactersForCategory(category, favourites).Select(character => character.Name).Order();
        Assert.Equal(found, string.Join(' ', names));
    }

    [Fact]
    public void Who_stays_in_another_room_belongs_to_it()
    {
        Character("cook", 1);
        _game.GoTo(_game.Attic);
        var cook = Assert.Single(Saver.LoadCharacters());
        Assert.Empty(Saver.LoadCharacters());
        cook.MoveToScene(_game.Attic.SaveScene!);

        _game.GoTo(_game.Hall);
        Assert.Equal("ball chair", _game.Things);
        Assert.Equal(_game.Attic.RoomIdentifier, BitConverter.ToInt32(File.ReadAllBytes(Assert.Single(Files))));
        _game.GoTo(_game.Attic);
        Assert.Equal("chest cook", _game.Things);
    }

    [Fact]
    public void A_damaged_file_does_not_keep_the_others_away()
    {
        Character("cook", 1);
        Character("king", 1);
        _game.GoTo(_game.Attic);
        File.WriteAllBytes(Files[0], File.ReadAllBytes(Files[0])[..30]);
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
        Assert.False(BinaryHeader.Read(stream, read));
    }

    [Fact]
    public void A_reference_outlives_its_component()
    {
        var holder = new RComponent { StoredComponent = _game.Thing("ball") };
        var writer = new SerializationWriter(0);
        RComponent.SerializeRComponent(holder, new SerializationTree(writer, _game.Rooms.AssetDatabase));
        var tree = new DeserializationTree(writer.GetReader(), _game.Rooms.AssetDatabase);
        var read = RComponent.DeserializeRComponent(tree, writer.Length);
        Assert.Null(read.StoredComponent);
        Assert.True(read.HasIdentifier);
        Assert.Equal(holder.RuntimeIdentifier, read.RuntimeIdentifier);
    }

    private GameObject Character(string name, int category)
    {
        var thing = _game.Add(name).GameObject;
        var shareable = thing.Add<Shareable>();
        (shareable.ShareOptions, shareable.CharacterCategory) = (ShareableFlags.Character, category);
        return thing;
    }
}
