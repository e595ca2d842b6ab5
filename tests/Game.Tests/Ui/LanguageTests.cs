using LanguageLocalization;
using LanguageLocalization.Core;

namespace Game.Tests.Ui;

public sealed class LanguageTests : MenuPlay
{
    [Fact]
    public void The_chosen_language_lasts_in_all_games_and_through_a_reset()
    {
        Start("menu");
        Game.Play("0 down For Grown-ups/Opener\n1.8 up\n2.4 tap Languages/German\n3 move 0 0 9");
        Assert.Equal(Language.German, Localization.Instance.SelectedLanguage);

        Start("sea-title", game: "merfolk");
        Assert.Equal(Language.German, Localization.Instance.SelectedLanguage);
        Rooms.ResetAllRooms();
        Start("menu");
        Assert.Equal(Language.German, Localization.Instance.SelectedLanguage);

        // As the sister would, while this game rests.
        Game.Stage.Device.Pause();
        var choices = Game.Stage.Storage.ReadChoices();
        choices.Set("language", "Arabic");
        choices.Flush();
        Game.Stage.Device.Resume();
        Assert.Equal(Language.Arabic, Localization.Instance.SelectedLanguage);

        // What the disk did not take counts until the end all the same.
        Localization.Instance.SelectLanguage(Language.English);
        Game.Stage.Device.Pause();
        Game.Stage.Device.Resume();
        Assert.Equal(Language.English, Localization.Instance.SelectedLanguage);
    }
}
