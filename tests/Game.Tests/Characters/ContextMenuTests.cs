/*
 * Tests when a ContextMenu opens, folds, flips and passes on taps, using rings of two buttons on a
 * Playground. Ring builds a menu and records button taps in the ground's list of heard events,
 * which Hear then reports. StaysOpen brings the menu fully out, performs an action and tells
 * whether the menu is still open afterwards. Most tests are built on that pair, with the mode set
 * between the two calls.
 */
using Framework.Core;
using Framework.Extensions;
using Framework.Utility;
using Game.Tests.Interaction;
using static Framework.Extensions.ContextMenu;

namespace Game.Tests.Characters;

public sealed class ContextMenuTests : IDisposable
{
    private readonly Playground _ground = new();

    public void Dispose() => _ground.Dispose();

    [Theory]
    [InlineData(CloseMode.Always, false, true, false)]
    [InlineData(CloseMode.OnButton, false, false, true)]
    [InlineData(CloseMode.Toggle, true, false, true)]
    [InlineData(CloseMode.Never, true, true, true)]
    public void EachModeIsClosedInItsOwnWays(CloseMode mode, bool staysAfterButton, bool staysAfterOpen, bool staysAfterTouch)
    {
        // The ring stands at (0, 5) with its first button 2 to the right, so a tap at (2, 5) hits
        // button 0 and one at (-4, 1) hits neither button.
        var menu = Ring();
        menu.closeMode = mode;

        Assert.Equal(staysAfterButton, StaysOpen(menu, () => Tap(2, 5)));
        Assert.Equal("button 0", _ground.Hear());
        // Opening a menu that is already out counts as a request to close it in the Toggle and
        // OnButton modes, while the other two ignore it.
        Assert.Equal(staysAfterOpen, StaysOpen(menu, menu.Open));
        Assert.Equal(staysAfterTouch, StaysOpen(menu, () => Tap(-4, 1)));

        // Another ring folds whatever makes way, and no mode keeps touches from the room.
        Assert.Equal(mode == CloseMode.Never, StaysOpen(menu, Ring().Open));
        Assert.False(Overlays.IsRoomCovered);
    }

    [Fact]
    public void OnlyForceCutsAnOpeningShortAndThenItNeverEnds()
    {
        var menu = Ring();
        menu.Open();
        // Comes while the menu is still opening and is ignored, so the menu is open in the end.
        // The same call further down, on a menu that is fully out, does close it.
        menu.Close();
        _ground.Run(20);
        Assert.True(menu.isOpen);

        menu.Close();
        _ground.Run(20);
        menu.Open();
        _ground.Run(2);
        // Only two steps into the opening, force gets through where a plain close would not. The
        // later run shows that the abandoned opening does not carry on and bring the buttons back.
        menu.Close(-1, force: true, silent: true);
        _ground.Run(20);
        Assert.False(menu.isOpen);
        Assert.Empty(menu.GetAllBelow<ContextMenuBase>());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OneThatStaysShutIsNotOpenedByTheSecondTapOfAHandThatHasClosedIt(bool staysShut)
    {
        var menu = Ring();
        (menu.closeMode, menu.interruptable, menu.staysShut) = (CloseMode.Toggle, true, staysShut);
        // StaysOpen has already opened the ring, so the first call here closes it and the second
        // arrives while it is folding. An interruptable menu turns round and opens again unless
        // staysShut is set.
        StaysOpen(menu, () =>
        {
            menu.Open();
            _ground.Run(10);
            menu.Open();
        });
        Assert.Equal(!staysShut, menu.isOpen);
    }

    [Fact]
    public void AGreyedButtonTakesTapsAndOneThatIsOffNeverShows()
    {
        var menu = Ring();
        (menu.disabledTint, menu.modules[1].active) = (Color.Red, false);
        menu.ChangeButtonState(0, enabled: false, active: false);
        menu.ChangeButtonState(1, enabled: false, active: false);
        // There are only two buttons, so index 7 matches none and has to be passed over without an
        // exception.
        menu.ChangeButtonState(7, enabled: false, active: false);

        StaysOpen(menu, () =>
        {
            // Button 1 is inactive through its module and shows nothing, so the one renderer left
            // is button 0, tinted as disabled. It still reports the tap that follows.
            Assert.Equal(Color.Red, Assert.Single(menu.GetAllBelow<SpriteRenderer>()).Color);
            Tap(2, 5);
        });
        Assert.Equal("button 0", _ground.Hear());
    }

    [Theory]
    [InlineData(FlipMode.IfOutsideScreen, 0, 2)]
    [InlineData(FlipMode.IfOutsideScreen, 6.6f, -2)]
    [InlineData(FlipMode.IfOnRightSide, 1, -2)]
    [InlineData(FlipMode.IfOnLeftSide, 1, 2)]
    [InlineData(FlipMode.Never, 6.6f, 2)]
    public void OneButtonWithoutRoomSendsAllToTheOtherSide(FlipMode mode, float x, float side)
    {
        var menu = Ring();
        menu.flipMode = mode;
        menu.SetXPosition(x);

        // The buttons sit at 2 and 1, so a flip gives -2 and -1. At x 6.6 they would reach 8.6 and
        // 7.6; the side is chosen for the whole ring, never button by button.
        StaysOpen(menu, () => Assert.Equal([side, side / 2], menu.modules.Select(module => module.interactionBase!.GetLocalXPosition().Simplify())));
    }

    [Fact]
    public void ItClosesByItselfOnceNobodyUsesIt()
    {
        var menu = Ring();
        (menu.closeMode, menu.autoClose) = (CloseMode.Never, 1.5f);

        // StaysOpen runs 20 after the tap and the next line another 20, so the menu is still out
        // at 40 and shut at 50. The time limit thus counts from the last use and not from the
        // opening.
        Assert.True(StaysOpen(menu, () => Tap(2, 5)));
        _ground.Run(20);
        Assert.True(menu.isOpen);
        _ground.Run(10);
        Assert.False(menu.isOpen);
    }

    [Fact]
    public void ButtonsOnTheScreenClickOnlyWhileTheyAreOut()
    {
        var menu = Ring(button => button.Add<ContextMenuUIButton>());
        var button = menu.modules[1].interactionBase!.Get<Button>()!;
        Assert.False(button.IsInteractable);

        // The click itself closes the menu, and with that the button stops being interactable
        // again.
        Assert.False(StaysOpen(menu, button.Click));
        Assert.Equal("button 1", _ground.Hear());
        Assert.False(button.IsInteractable);
    }

    [Theory]
    [InlineData(true, "button 0")]
    [InlineData(false, "")]
    public void ARingThatStandsAloneIsTouchedBeforeWhatHidesItsOwner(bool standsAlone, string heard)
    {
        var menu = Ring();
        menu.Transform.SetParent(_ground.Item("owner", 0, 5, floats: true).Transform);
        // The table has order 100 and covers the owner. A group that stands alone is compared by
        // its own 200 and gets the tap; otherwise it is sorted within the owner, and the table is
        // in the way.
        var group = menu.GameObject.Add<SortingGroup>();
        (group.SortingOrder, group.StandsAlone) = (200, standsAlone);
        _ground.Item("table", 2, 5, floats: true).sortingGroup!.SortingOrder = 100;

        StaysOpen(menu, () => Tap(2, 5));
        Assert.Equal(heard, _ground.Hear());
    }

    /// <summary>Two buttons, which the menu has to find and number by itself.</summary>
    private ContextMenu Ring(Func<GameObject, ContextMenuBase>? makeButton = null)
    {
        // Built inactive, so that the menu first wakes with its modules and buttons in place and
        // can match them to each other.
        var ring = new GameObject("ring") { IsActive = false };
        ring.Transform.Position = new Vector3(0, 5);
        var menu = ring.Add<ContextMenu>();
        menu.modules = [new() { position = new Vector3(2, 0) }, new() { position = new Vector3(1, 2) }];
        // One button is made for each module. The index in the recorded text is the one the menu
        // hands out, which is how the tests notice wrong numbering.
        foreach (var _ in menu.modules) (makeButton ?? MakeClickable)(new GameObject("button", ring.Transform)).OnTap += (_, index) => _ground.Heard.Add($"button {index}");
        ring.SetActive(true);
        _ground.Run(10);
        return menu;
    }

    private static ContextMenuBase MakeClickable(GameObject button)
    {
        button.Add<SpriteRenderer>();
        var clickable = button.Add<Clickable>();
        (clickable.clickableCollider, clickable.sortingGroup) = (button.Add<CircleCollider2D>(), button.Add<SortingGroup>());
        clickable.clickableCollider.IsTrigger = true;
        return button.Add<ContextMenuClickable>();
    }

    /// <summary>
    /// Opens only a menu that is shut, since a second Open would close some modes. The 35 steps let
    /// the opening finish and the assertion makes sure of it, so a false result can only come from
    /// the action or the 20 steps after it.
    /// </summary>
    private bool StaysOpen(ContextMenu menu, Action act)
    {
        if (!menu.isOpen) menu.Open();
        _ground.Run(35);
        Assert.True(menu.isOpen);
        act();
        _ground.Run(20);
        return menu.isOpen;
    }

    private void Tap(float x, float y)
    {
        _ground.Down(x, y);
        _ground.Up(x, y);
    }
}
