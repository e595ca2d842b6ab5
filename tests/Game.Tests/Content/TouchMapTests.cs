using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;

namespace Game.Tests.Content;

/// <summary>Wherever a finger comes down, it gets the thing that shows there.</summary>
public sealed class TouchMapTests : IDisposable
{
    /// <summary>Fewer differing places than this are the rim of something thin.</summary>
    private const int Rim = 4;

    private const float Frame = 1 / 30f;

    private static readonly string[] s_meant =
    [
        "blackboard", // chalk does not write on its frame
        "glasses", // a finger on the clear lenses takes them
    ];

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-map").FullName;

    private static Scene Scene => ManagerRunner.FindManager<RoomManager>()!.CurrentRoom!.SaveScene!;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>With things let go all along its floor: under, behind and before the furniture.</summary>
    [Fact]
    public void A_finger_gets_what_it_points_at_all_over_every_room()
    {
        var differences = new List<string>();
        foreach (var name in (string[])["roomfolk", "merfolk"])
        {
            using var game = new PlayedGame(_folder, name == "roomfolk" ? "menu" : "sea-title", game: name);
            foreach (var room in ManagerRunner.FindManager<RoomManager>()!.Rooms)
            {
                if (room!.RoomType is Room.RoomTypes.MainMenu or Room.RoomTypes.MiniGame) continue;

                game.GoTo(room.Name);
                StrewThings(game, room);
                differences.AddRange(Describe(TouchMap.OfRoom()).Select(line => $"{room.Name}: {line}"));
            }
        }

        Assert.True(differences.Count == 0, string.Join('\n', differences));
    }

    [Theory]
    [InlineData("otto", null)]
    [InlineData("mia", null)]
    [InlineData("mannequin", null)]
    [InlineData("otto", "chair")]
    [InlineData("mia", "bed")]
    public void Whatever_somebody_wears_is_taken_where_it_shows(string who, string? furniture)
    {
        using var game = new PlayedGame(_folder, "garden");
        foreach (var thing in Scene.GetAll<IInput>().Cast<Component>())
        {
            if (MathF.Abs(thing.Transform.Position.x + 3) < 7) Platform.Object.Destroy(thing.GameObject);
        }

        var person = Bring(game, who, new Vector3(-3, 0.9f));
        if (furniture is not null)
        {
            var place = Bring(game, furniture, new Vector3(-3, 1.4f));
            place.GetAllBelow<Socket>().Find(socket => socket.CanHold(person))!.HoldMe(person);
        }

        game.Run(0.5f);
        string[][] clothes =
        [
            ["sun-hat", "cap", "woolly-hat", "chef-hat", "party-hat", "pirate-hat", "cat-ears", "rabbit-ears", "crown", "tall-hat"],
            ["clown-wig", "mermaid-wig", "powdered-wig", "headscarf"], ["glasses", "moustache", "clown-nose"], ["cape", "wings", "warm-scarf"],
        ];
        var differences = new List<string>();
        for (var i = 0; i < clothes.Length; i++)
        {
            foreach (var first in clothes[i])
            {
                // Each with one of every other kind, and all hats with all wigs.
                foreach (var second in clothes[(i + 1)..].SelectMany(kind => i == 0 && kind == clothes[1] ? kind : kind[..1]))
                {
                    GameObject[] worn = [Wear(game, person, first), Wear(game, person, second)];
                    game.Run(Frame);
                    differences.AddRange(Describe(new TouchMap(new Rect(-5, 0, 4, 5))).Select(line => $"{first}, {second}: {line}"));
                    foreach (var item in worn) Platform.Object.DestroyNow(item);
                }
            }
        }

        Assert.True(differences.Count == 0, string.Join('\n', differences));
    }

    private static void StrewThings(PlayedGame game, Room room)
    {
        string[] kinds = ["crown", "watering-can", "apple", "torch"];
        var things = new List<Draggable>();
        for (var x = room.LeftLimit + 1; x < room.RightLimit - 1; x += 1.3f)
        {
            foreach (var height in (float[])[0.5f, 1.1f, 1.7f]) things.Add(Bring(game, kinds[things.Count % kinds.Length], new Vector3(x, height)).Get<Draggable>()!);
        }

        game.Run(Frame);
        foreach (var thing in things)
        {
            Vector2 place = thing.Transform.Position;
            thing.PointerDown(place, pointerID: 9, pointerIndex: 0);
            thing.PointerHold(place + new Vector2(0, 0.5f), 9, 0);
            thing.PointerHold(place, 9, 0);
            thing.PointerUp(place, 9, 0, discarded: false);
        }

        game.Run(1);
    }

    private static GameObject Bring(PlayedGame game, string template, Vector3 place)
    {
        var thing = Platform.Object.Copy(game.Stage.Resources.Get<GameObject>(template)!, place, Quaternion.Identity, Scene);
        thing.Name = template;
        return thing;
    }

    private static GameObject Wear(PlayedGame game, GameObject person, string template)
    {
        var item = Bring(game, template, person.Transform.Position);
        var body = person.Get<CharacterBase>()!.socketData;
        new[] { body.hat, body.wig, body.face, body.neck }.First(socket => socket!.CanHold(item))!.HoldMe(item);
        return item;
    }

    private static IEnumerable<string> Describe(TouchMap map) =>
        from difference in map.Differences()
        where !s_meant.Contains(difference.Seen.Name) && !s_meant.Contains(difference.Touched?.Name)
        group difference.Place by $"{difference.Seen} shows, {difference.Touched?.ToString() ?? "nothing"} answers" into places
        where places.Count() >= Rim
        select $"{places.Key} in {places.Count()} places, as at {places.First()}";
}
