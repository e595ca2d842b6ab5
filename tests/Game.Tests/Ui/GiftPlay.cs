using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Skins;
using Game.Tests.Content;

namespace Game.Tests.Ui;

/// <summary>Plays about gifts, over several days and starts of the real games.</summary>
public abstract class GiftPlay() : RoomPlay("menu")
{
    protected const string Sister = "merfolk";

    protected static DailyGiftManager Gifts => ManagerRunner.FindManager<DailyGiftManager>()!;

    protected static SkinsManager Skins => ManagerRunner.FindManager<SkinsManager>()!;

    protected static Preferences Preferences => Stage.Current.Storage.Preferences;

    protected static bool IsOffered => Stage.Current.Scenes.Get<DailyGiftMenu>() is { isShown: true };

    protected static bool HasSkinsButton => Shown("skins-button") is not null;

    protected static Transform? Shown(string name) => Stage.Current.Scenes.GetAll<Transform>().Find(thing => thing.Name == name);

    /// <summary>Spares a play the wait for the very first gift, and offers it again on entering the room.</summary>
    protected void Hurry(string room)
    {
        Gifts.data!.primalDelay = Gifts.data.secondaryDelay = 0;
        Game.GoTo(Rooms.StartRoom!.Name);
        Game.GoTo(room);
    }

    /// <summary>Sits through the show-off, and says yes.</summary>
    protected void Accept()
    {
        Until(() => IsOffered && Shown("Accept")!.Get<Button>()!.IsInteractable);
        TapInView("Accept");
    }

    /// <summary>Also what is no part of the room: buttons of the canvas and of the picker.</summary>
    protected void TapInView(string thing) => Game.Play($"0 tap {thing}\n0.3 move 0 0 9");

    protected void Until(Func<bool> isReached, float seconds = 20)
    {
        for (; seconds > 0 && !isReached(); seconds -= Game.Frame) Game.Run(Game.Frame);
        Assert.True(isReached());
    }

    protected string[] LooksOf(string thing) => [.. Game.Find<Skin>(thing).SkinsReceived.Select(static look => look.Name)];

    protected string[] PicturesOf(string thing) => [.. Game.Find<Skin>(thing).spriteRenderers.Select(static part => part!.Sprite!.Name)];
}
