using Framework;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;
using Framework.UI;

namespace Desktop.Tests;

/// <summary>A game that runs in the test's own process, which has room for one at a time.</summary>
internal sealed class OpenGame : IDisposable
{
    public const float Frame = 1 / 30f;

    public static readonly string[] Family = ["roomfolk", "merfolk"];

    /// <param name="saves">As the program is given it with --data.</param>
    /// <param name="game">Which of the family.</param>
    public OpenGame(string saves, string game)
    {
        GameSetup.Apply();
        Stage.Screen.Resize(640, 360);
        Stage.Resources.Open(WorldFolder.Find());
        Stage.Scenes.StartGame(game);
        Stage.Storage = new Storage(saves, game);
    }

    public Stage Stage { get; } = new() { WaitsForLoads = true };

    /// <summary>It will end without a last save.</summary>
    public bool IsKilled { get; set; }

    public static RoomManager Rooms => ManagerRunner.FindManager<RoomManager>()!;

    /// <summary>What a thing is known by in all files.</summary>
    public static int NumberOf(GameObject thing) => Rooms.AssetDatabase.GetIdentifier(thing.InstanceId);

    /// <summary>Those of the present room too, who have a card as soon as they are out of sight.</summary>
    public IEnumerable<GameObject> PeopleInDrawer() => Stage.Scenes.GetAll<ICharacterDrawer>(includeInactive: true).Single().GetLoadedCharacters()!;

    /// <summary>Goes into each room that is saved, and lets its things come to rest. No gift is offered meanwhile.</summary>
    public IEnumerable<Room> Walk()
    {
        WaitForRoom();
        foreach (var room in Rooms.Rooms.OfType<Room>().Where(static room => room.SaveHierarchy.IsAssigned)) yield return GoTo(room.Name);
    }

    public Room GoTo(string room)
    {
        WaitForRoom();
        DailyGiftManager.SkipToday();
        Rooms.GoToRoom(room);
        RunUntil(() => Rooms.CurrentRoom?.Name == room && !Rooms.IsChangingRoom);
        Run(2);
        return Rooms.CurrentRoom!;
    }

    public void Run(float seconds)
    {
        for (; seconds > 0; seconds -= Frame) Stage.RunFrame(Frame);
    }

    /// <summary>Plays a touch script, with a window of 640 by 360.</summary>
    public void Play(string script)
    {
        using var display = new MemoryDisplay();
        var touches = TouchScript.Parse(script);
        var screen = new GameLoop(Stage, display, script: null);
        for (var time = 0.0; !touches.IsOver; time += Frame)
        {
            touches.Play(time, Stage, screen);
            Stage.RunFrame(Frame, () => display.DrawFrame(Stage));
        }
    }

    /// <summary>Somebody who is out of sight lands in the middle of the view.</summary>
    public void TakeOutOfDrawer(string person)
    {
        var page = PeopleInDrawer().Single(one => one.Name == person).Get<Shareable>()!.CharacterCategory;
        Stage.Scenes.Get<MenuCharacter>()!.Open(page, force: true);
        Play($"2 down Element: {person}\n2.3 move 320 100\n2.6 up\n4 tap 5 180\n5 move 0 0");
    }

    public void Dispose()
    {
        Stage.Device.Quit();
        if (!IsKilled) Stage.Device.Pause();
        Stage.Dispose();
    }

    private void WaitForRoom() => RunUntil(static () => Rooms is { CurrentRoom: not null, IsChangingRoom: false });

    private void RunUntil(Func<bool> condition)
    {
        for (var frame = 0; frame < 1000 && !condition(); frame++) Stage.RunFrame(Frame);
        Assert.True(condition(), "A room did not open.");
    }
}
