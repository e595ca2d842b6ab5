/*
 * Plays scripts of timed touches, with a number for each finger, against menus that open or act
 * only after a hold. Counted resets and the last overlay then show whether a press outlived its
 * menu.
 */
using Framework.Core;
using Services.CrossPromo.UI;

namespace Game.Tests.Ui;

/// <summary>Menus that are closed, covered or changed while a finger is still on them.</summary>
public sealed class HeldMenuTests : MenuPlay
{
    /// <summary>
    /// Screen points as text, constant so that the attributes below can splice them into their
    /// scripts.
    /// </summary>
    private const string Gear = "60 56", Games = "1220 56", Closer = "1039 71";

    /// <summary>Up to the very end of the three seconds.</summary>
    [Theory]
    [InlineData("menu", "4.9 key escape")]
    [InlineData("menu", "2.5 move 510 690\n4.9 key escape")]
    [InlineData("menu", $"4.8 down {Closer} 2\n4.9 up 2")]
    [InlineData("sea-title", "3 key escape")]
    public void A_reset_is_over_as_soon_as_its_sheet_folds_away(string room, string closing)
    {
        Start(room, game: room == "menu" ? "roomfolk" : "merfolk");
        var resets = 0;
        Menus.ResetEnded += () => resets++;
        // The hold on Reset starts at 2.1 and would be complete at 5.1, so closing at 4.9 comes
        // just before. The finger stays down until 8 to show that nothing goes on counting.
        Game.Play($"0 down {Gear}\n1.6 up\n2.1 down Sheet/Reset\n{closing}\n8 up");
        Assert.Equal((0, null), (resets, Overlays.Last));

        Game.Play($"0 down {Gear}\n1.6 up\n2.1 down Sheet/Reset\n5.3 up");
        Assert.Equal(1, resets);
    }

    /// <summary>Whichever of the two is opened first.</summary>
    [Theory]
    [InlineData($"0 down {Gear} 1\n0.8 down {Games} 2\n1 up 2\n3 up 1")]
    [InlineData($"0 down {Gear} 1\n1.2 down {Games} 2\n2 up 2\n3 up 1")]
    [InlineData($"0 down {Gear} 1\n1.2 down {Games} 2\n1.42 up 2\n3 up 1")]
    public void Two_fingers_open_either_the_settings_or_the_page_of_games(string touches)
    {
        Start("menu");
        Game.Await(static () => UIScreenManager.Instance!.MainScreen!.IsInitialized);
        Game.Run(0.1f);
        Game.Play(touches);
        Assert.NotNull(Overlays.Last);
        // One Escape must leave nothing open, so two overlays on top of each other would fail
        // here.
        Game.Play("0 key escape\n1 move 0 0 9");
        Assert.Null(Overlays.Last);
    }

    [Fact]
    public void Cards_come_in_the_same_order_each_time()
    {
        Start("street");
        foreach (var room in (string[])["kitchen", "square", "cafe", "park", "salon"]) Game.GoTo(room);
        Choose("Women", wait: 3);
        var women = Cards;
        // With fewer cards, an equal order would prove little.
        Assert.True(women.Length > 2);

        Choose("Men", wait: 3);
        Choose("Women", wait: 3);
        Assert.Equal(women, Cards);
    }
}
