using System.Collections;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;

namespace Desktop;

/// <summary>
/// A small child that tries everything. It comes to each room of the game in any order, and then closes the game in the
/// middle of whatever it is doing. With the same seed and the same saves it does the same again.
/// </summary>
internal sealed partial class WildChild(int seed) : Guide
{
    public const string TakesGift = "takes a gift";
    public const string TakesOut = "takes somebody out of the drawer";
    public const string PutsAway = "puts somebody into the drawer";
    public const string Carries = "carries something through a door";
    public const string Leaves = "leaves the room";
    public const string ComesTo = "comes to ";

    /// <summary>In seconds: a gift is offered only after a while.</summary>
    private const float WaitForGift = 25;

    private static readonly (int Width, int Height)[] s_windows = [(640, 360), (960, 400), (512, 384), (640, 400), (360, 640)];

    private readonly Random _dice = new(seed);
    private readonly Fidgets _fidgets = new(new Random(~seed));

    /// <summary>Tells what is worth knowing of its play, as it begins.</summary>
    public event Action<string>? OnDeed;

    /// <summary>So many seconds it plays in a room, give or take a half.</summary>
    public float Stay { get; init; } = 12;

    /// <summary>Somebody else may want to go on with the game.</summary>
    public bool LeavesItOpen { get; init; }

    /// <summary>It goes over to a sister game now and then, and for good.</summary>
    public bool GoesOver { get; init; }

    /// <summary>What goes with it unless another script is given.</summary>
    public static string Script(int seed) => FormattableString.Invariant($"window 640 360\nseed {seed}\n0 quit");

    private static Stage Stage => Stage.Current;

    private static bool IsGiftDue => ManagerRunner.FindManager<DailyGiftManager>() is { isInRoomWithGifts: true, GiftIndex: < DailyGiftManagerData.Days - 1 } gifts && gifts.CheckPassedDay();

    protected override IEnumerator Lead(IScriptedScreen screen)
    {
        while (Rooms is not { CurrentRoom: not null, IsChangingRoom: false }) yield return null;

        Rooms.OnRoomLeaving += _ => OnDeed?.Invoke(Leaves);
        Rooms.OnRoomLoaded += room => OnDeed?.Invoke(ComesTo + room.Name);
        ManagerRunner.FindManager<DailyGiftManager>()?.OnCollectTry += () => OnDeed?.Invoke(TakesGift);
        Drawer?.OnCharacterAdded += _ => OnDeed?.Invoke(PutsAway);
        Room[] rooms = [.. Rooms.Rooms.OfType<Room>()];
        _dice.Shuffle(rooms);
        foreach (var room in rooms)
        {
            // No child finds all doors by chance.
            while (Rooms.CurrentRoom != room || Rooms.IsChangingRoom)
            {
                if (!Rooms.IsChangingRoom && Rooms.NextRoom != room) Rooms.GoToRoom(room);
                yield return Fidget(0.2f);
            }

            var end = Stage.Clock.Seconds + Stay * (0.5f + _dice.NextSingle()) + (IsGiftDue ? WaitForGift : 0);
            while (Stage.Clock.Seconds < end) yield return Rooms.IsChangingRoom ? Fidget(0.2f) : Anything(screen);
            if (_dice.Next(3) > 0) yield return CarryThroughDoor(screen);
            if (GoesOver && _dice.Next(2) == 0) Stage.Device.Launcher.OpenGame(Pick([.. Stage.Device.InstalledGames.Where(static game => game != Stage.Device.PackageId)]));
        }

        if (!LeavesItOpen) Stage.Device.Quit();
    }

    private IEnumerator Anything(IScriptedScreen screen) => _dice.Next(40) switch
    {
        _ when Stage.Scenes.Get<DailyGiftMenu>() is { isShown: true } offer => Tap(offer.GetBelow<Button>()),
        _ when Stage.Scenes.Get<GiftMenu>() is { isOpen: true } book => Tap(Pick(book.GetAllBelow<Button>())),
        < 14 => CarrySomewhere(),
        < 22 => LookElsewhere(screen),
        < 26 => UseDrawer(),
        < 28 => Tap(Pick(Stage.Scenes.GetAll<Button>())),
        28 => UseRing(_dice.Next(8, 12)),
        < 32 => Interrupt(screen),
        < 35 => Fidget(2, fingers: 10),
        _ => Fidget(1, fingers: 2),
    };

    private IEnumerator LookElsewhere(IScriptedScreen screen)
    {
        if (Rooms.CurrentRoom is { disableSlide: false } && Pick(Stage.Scenes.GetAll<Draggable>()) is { } thing) screen.LookAt(thing.Transform.Position);
        yield return Fidget(0.5f);
    }

    /// <summary>What happens to a game besides being played.</summary>
    private IEnumerator Interrupt(IScriptedScreen screen)
    {
        yield return Fidget(0.5f, fingers: 2);
        switch (_dice.Next(8))
        {
            // In the main menu that key ends the game.
            case 0 when Rooms.CurrentRoom?.RoomType != Room.RoomTypes.MainMenu:
                Stage.Input.Post(InputEvent.Back);
                break;
            case 1:
                var (width, height) = s_windows[_dice.Next(s_windows.Length)];
                screen.Resize(width, height);
                break;
            case 2 or 3:
                // Now and then somebody puts the clock back.
                Stage.Calendar.Now = Stage.Calendar.Now.AddHours(_dice.Next(-12, 60));
                break;
            default:
                // Long enough for a sister who waits to take the files.
                Stage.Device.Pause();
                Thread.Sleep(50);
                Stage.Device.Resume();
                break;
        }
    }

    /// <summary>Lets time pass, in which the other fingers go their own ways.</summary>
    private IEnumerator Fidget(float seconds, int fingers = 0)
    {
        for (; seconds > 0; seconds -= Stage.Clock.Delta)
        {
            _fidgets.Step(fingers);
            yield return null;
        }
    }

    private T? Pick<T>(List<T> things) where T : class => things.Count == 0 ? null : things[_dice.Next(things.Count)];
}
