using Framework.Core.Managers;
using Framework.Extensions;
using Framework.UI;
using Game.Tests.Content;

namespace Game.Tests.Ui;

/// <summary>A play in the real rooms with the ring, the drawer and the book.</summary>
public abstract class MenuPlay() : RoomPlay("menu")
{
    protected static MenuManager Menus => ManagerRunner.FindManager<MenuManager>()!;

    protected static MenuCharacter Drawer => Menus.menuCharacter!;

    protected static Vector3 View => Camera.Main!.Transform.Position;

    /// <summary>Whose photographs show, from left to right.</summary>
    protected static string[] Cards => [.. Drawer.GetAllBelow<MenuCharacterElement>().Where(static card => card.selectable).Select(static card => card.character!.Name)];

    /// <summary>Taps a button of the ring, which is unfolded first.</summary>
    protected void Choose(string button, float wait = 1.5f)
    {
        if (!Menus.menuMain!.menu!.isOpen) Click("Ring/Middle");
        Click("Menu Button " + button, wait);
    }

    protected void Click(string control, float wait = 0.6f)
    {
        // The canvas follows a view that has jumped only with the next frame.
        Game.Play($"0.03 tap {control}");
        Game.Run(wait);
    }

    /// <summary>Lifts somebody off a card; the finger stays down.</summary>
    protected void Lift(string who, int x = 640, int y = 300) => Game.Play($"0 down Element: {who}\n0.3 move {x} {y}");

    protected void PullOut(string who, int x = 640)
    {
        Lift(who, x, 200);
        Game.Play("0.3 up");
        Game.Run(1.2f);
    }

    /// <summary>Carries somebody of the room onto the open drawer.</summary>
    protected void PutAway(string who)
    {
        Game.Play($"0 down {Game.At(who)}\n0.4 move 640 640\n0.6 up");
        Game.Run(0.6f);
    }

    protected static CharacterController Person(string name) =>
        Assert.Single(Stage.Current.Scenes.GetAll<CharacterController>(includeInactive: true), person => person.Name == name);

    protected static bool IsHere(string name) => Person(name).GameObject is { IsActiveInHierarchy: true } person && person.Scene == Rooms.CurrentRoom!.SaveScene;
}
