/*
 * Follows a chosen language through restarts, a reset, another game and a pause, then measures
 * each keyed text in every supported language against its rectangle. The first play goes through
 * the settings sheet and the stored choices; the second sets keys and languages directly on the
 * labels and gathers all misfits before it fails.
 */
using LanguageLocalization;
using LanguageLocalization.Core;
using Services.CrossPromo.UI;

namespace Game.Tests.Ui;

public sealed class LanguageTests : MenuPlay
{
    [Fact]
    public void The_chosen_language_lasts_in_all_games_and_through_a_reset()
    {
        Start("menu");
        Open();
        Game.Play("0 tap Languages/German\n1 move 0 0 9");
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
        // The flush must come before Resume, which is when the game picks up the choice stored
        // meanwhile.
        choices.Flush();
        Game.Stage.Device.Resume();
        Assert.Equal(Language.Arabic, Localization.Instance.SelectedLanguage);

        // It stands far from the first ones, and is in view with its neighbours.
        Open();
        Game.Play("0 tap Languages/Hebrew\n1 move 0 0 9");
        Assert.Equal(Language.Hebrew, Localization.Instance.SelectedLanguage);

        // What the disk did not take counts until the end all the same.
        Localization.Instance.SelectLanguage(Language.English);
        Game.Stage.Device.Pause();
        Game.Stage.Device.Resume();
        Assert.Equal(Language.English, Localization.Instance.SelectedLanguage);

        // The opener needs a long press, and the languages can be tapped only once the sheet is
        // open, so this runs before each tap on one.
        void Open() => Game.Play("0 down For Grown-ups/Opener\n1.8 up\n2.4 move 0 0 9");
    }

    [Fact]
    public void No_text_of_any_language_leaves_its_place()
    {
        Start("square");
        Game.Await(static () => UIScreenManager.Instance!.MainScreen!.IsInitialized);
        // These are copied in before the texts are collected, so that theirs are measured too.
        foreach (var other in (string[])["language-sign", "permission-pop-up", "permission-question"]) Object.Copy(Game.Stage.Resources.Get<GameObject>(other)!);

        var texts = Localization.Instance;
        var keys = Json.Read<LanguageObject>(texts.FileOf(Language.English)!.Text).entries!.Select(static entry => entry.key!).ToList();
        List<string> told = [];
        foreach (var text in Game.Stage.Scenes.GetAll<LocalizedText>(includeInactive: true))
        {
            if (text.Key is not { } key) continue;

            // What else the game writes there: "permission_popup_msg_1".
            var kind = key[..(key.LastIndexOf('_') + 1)];
            // "permission_popup_msg_1" gives the kind "permission_popup_msg_", and each English
            // key starting with it is tried in this label. A key without an underscore gives an
            // empty kind, which every key would match, so it is tried alone.
            foreach (var shown in kind == "" ? [key] : keys.Where(other => other.StartsWith(kind, StringComparison.Ordinal)))
            {
                foreach (var language in texts.SupportedLanguages)
                {
                    text.Key = shown;
                    text.SayIn(language);
                    var (label, place) = (text.Get<TextLabel>()!, ((RectTransform)text.Transform).Rect);
                    var area = label.TextArea;
                    var words = label.Text;
                    // Cutting the text to one character gives the height of a single line. Three
                    // lines of 30 at font size 24 count as 90 - 30 + 24 = 84, which leaves out the
                    // spacing around the first line. The words must not be empty, or the slice
                    // throws; the next SayIn writes the label anew.
                    label.Text = words[..1];
                    var height = area.height - label.TextArea.height + label.FontSize;
                    if (area.width > place.width + 0.5f || height > place.height) told.Add($"{text.Transform.Parent?.Name}/{text.Name}: {language} \"{words}\" takes {area.width:0} x {height:0} of {place.width:0} x {place.height:0}");
                }
            }
        }

        Assert.True(told.Count == 0, string.Join('\n', told));
    }
}
