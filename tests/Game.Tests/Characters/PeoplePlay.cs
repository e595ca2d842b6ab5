using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Custom;
using Framework.Extensions;
using Game.Tests.Content;

namespace Game.Tests.Characters;

/// <summary>A play with the town's people where they live, or on the garden's free lawn, to which it brings whom and what it needs.</summary>
public abstract class PeoplePlay : IDisposable
{
    protected const string Torso = "/Body/Torso/Torso Socket";
    protected const string RightHand = "/Body/Torso/Arm Right/Hand Right Socket";
    protected const string LeftHand = "/Body/Torso/Arm Left/Hand Left Socket";
    protected const string Mouth = "/Body/Head/Mouth Socket";
    protected const string Head = "/Body/Head/Face Socket";
    protected const string ByTheHead = "/Body/Head/Touch";

    private const float Lawn = -3;

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-people").FullName;

    protected PeoplePlay(string room) => Game = new PlayedGame(_folder, room);

    protected PeoplePlay() : this("garden")
    {
        // Whatever lives there would get under the finger, a butterfly for one.
        foreach (var thing in Rooms.CurrentRoom!.SaveScene!.GetAll<IInput>().Cast<Component>())
        {
            // A rope goes with its handles.
            if (MathF.Abs(thing.Transform.Position.x - Lawn) < 7) Platform.Object.Destroy((thing.GetAbove<Hose>() ?? thing).GameObject);
        }

        Game.Run(0.1f);
    }

    private protected PlayedGame Game { get; private set; }

    protected static RoomManager Rooms => ManagerRunner.FindManager<RoomManager>()!;

    public void Dispose()
    {
        Game.Dispose();
        Directory.Delete(_folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    /// <summary>Makes one, so far right of the lawn's middle, and calls it by the name given or else by its template's.</summary>
    protected GameObject Bring(string template, float right, float up = 0.9f, string? name = null)
    {
        var thing = Platform.Object.Copy(Game.Stage.Resources.Get<GameObject>(template)!, new Vector3(Lawn + right, up), Quaternion.Identity, Rooms.CurrentRoom!.SaveScene!);
        thing.Name = name ?? template;
        Game.Run(0.3f);
        return thing;
    }

    /// <summary>Brings a thing and carries it to a place.</summary>
    protected void Give(string template, string place, string? name = null)
    {
        Bring(template, Game.Find(place).Position.x - Lawn + 2.5f, name: name);
        Game.Carry(name ?? template, place);
    }

    /// <summary>Spares the walk to a door, and holds somebody there until it has led to the next room.</summary>
    protected void CarryThroughDoor(string person, string room)
    {
        var door = "door-to-" + room;
        var way = Game.Find(door).Position;
        Game.Find(person).Position = way + new Vector3(way.x < 0 ? 3 : -3, -1.8f);
        Game.LookAt(door);
        Game.Play($"0 down {Game.At(person + ByTheHead)}\n0.2 move {Game.At(door + "/Way", up: 1)}\n3 up\n4.5 move 0 0 9");
        Assert.Equal(room, Rooms.CurrentRoom!.Name);
    }

    protected void Restart(string game = "roomfolk")
    {
        var room = Rooms.CurrentRoom!.Name;
        Game.Quit();
        Game = new PlayedGame(_folder, room, game: game);
    }

    /// <summary>Opens somebody's ring with a slow tap, and presses a button.</summary>
    protected void Choose(string person, string button)
    {
        OpenRing(person);
        Game.Tap($"{person}/Menu Emotions/{button}");
        Game.Run(0.5f);
    }

    protected void OpenRing(string person)
    {
        Game.Play($"0 down {Game.At(person + ByTheHead, up: 0.2f)}\n0.4 up\n0.9 move 0 0 9");
        Assert.True(Game.Find<ContextMenu>(person + "/Menu Emotions").isOpen);
    }

    /// <summary>All buttons lie wholly in the view, and a finger on one gets it.</summary>
    protected void AssertWithinReach(string menu, int buttons)
    {
        var shown = Game.Find(menu).GetAllBelow<Clickable>();
        Assert.Equal(buttons, shown.Count);
        Assert.All(shown, static button =>
        {
            var area = button.clickableCollider!.WorldBounds;
            Assert.True(Camera.Main!.WorldRect.Contains(area.Min) && Camera.Main.WorldRect.Contains(area.Max), button.Name);
            Assert.Same(button, ManagerRunner.FindManager<InputManager>()!.GetObjectAtPosition(area.center));
        });
    }

    protected CharacterBase Person(string name) => Game.Find<CharacterBase>(name);

    protected CharacterFace FaceOf(string person) => Game.Find<CharacterFace>(person + "/Body/Head/Face");

    protected string Holds(string socket) => string.Join(", ", Game.Find<Socket>(socket).elements.Select(static item => item.Name));

    /// <summary>The pictures that are seen at a path and below it.</summary>
    protected string Shows(string path) => string.Join(", ", Game.Find(path).GetAllBelow<SpriteRenderer>().Select(static picture => picture.Enabled ? picture.Sprite?.Name : null).OfType<string>());
}
