/*
 * Gives one measure of the ball a number that no room could hold and checks what is found in the
 * hall afterwards. One test patches the number into the saved room file, the other sets it in the
 * running game before the hall is saved. The constructor starts a game in a temporary folder and
 * notes the ball as "mine", the name by which Set finds it. Set turns a word from Cases into the
 * property to change, and both tests run through the same Cases.
 */
using Framework.Core;

namespace Game.Tests.Rooms;

/// <summary>Well-formed numbers that no room could hold.</summary>
public sealed class ImpossibleMeasureTests : IDisposable
{
    /// <summary>Easy to find in a file.</summary>
    private const float Marked = 1.2345f;

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-test-").FullName;
    private readonly SmallGame _game;

    public ImpossibleMeasureTests()
    {
        _game = new SmallGame(_folder);
        _game.WaitFor(_game.Hall);
        _game.Thing("ball").note = "mine";
    }

    public static TheoryData<string, float> Cases => new()
    {
        { "place", 3e38f }, { "place", float.NaN }, { "scale", -1e9f }, { "radius", float.PositiveInfinity }, { "corner", 3e38f },
        { "speed", 3e38f }, { "setting", 3e38f }, { "setting", float.NaN },
    };

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Theory]
    [MemberData(nameof(Cases))]
    public void One_in_a_file_has_it_set_aside(string what, float number)
    {
        Set(what, Marked);
        _game.GoTo(_game.Attic);
        var path = _game.Saves.GetRoomFilePath(_game.Hall.RoomIdentifier);
        var file = File.ReadAllBytes(path);
        // Going to the attic has saved the hall, so the four bytes of Marked lie in its file and
        // are overwritten in place. If they were not found, IndexOf would give -1 and CopyTo would
        // throw.
        BitConverter.GetBytes(number).CopyTo(file, file.AsSpan().IndexOf(BitConverter.GetBytes(Marked)));
        File.WriteAllBytes(path, file);

        Complaints.Expect("A place, size or speed that no room could hold");
        Complaints.Expect("could not be read and is now");
        _game.GoTo(_game.Hall);
        // The note "mine" is gone: the hall was built afresh.
        Assert.Equal("ball chair", _game.Things);
        Assert.Equal(file, File.ReadAllBytes(path + ".unreadable-1"));
    }

    [Theory]
    [MemberData(nameof(Cases))]
    public void One_that_the_game_makes_itself_does_not_cost_the_room(string what, float number)
    {
        if (what is "radius" or "corner") Complaints.Expect("of ball has no size");
        Set(what, number);
        _game.GoTo(_game.Attic);
        _game.GoTo(_game.Hall);
        // The note has survived, so the hall was saved and read again despite the number.
        Assert.Equal("chair mine", _game.Things);
    }

    private void Set(string what, float number)
    {
        var ball = _game.Thing("mine").GameObject;
        switch (what)
        {
            case "place": ball.Transform.LocalPosition = new Vector3(number, 0); break;
            case "scale": ball.Transform.LocalScale = new Vector3(1, number, 1); break;
            case "radius": ball.Add<CircleCollider2D>().Radius = number; break;
            case "corner": ball.Add<PolygonCollider2D>().Points = [new(0, 0), new(number, 0), new(0, 1)]; break;
            case "speed": ball.Add<SurfaceEffector2D>().Speed = number; break;
            default:
                ball.Add<Clickable>();
                ball.Add<RoomNavigator>().startLocation = number;
                break;
        }
    }
}
