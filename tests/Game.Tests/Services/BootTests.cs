using Framework.Core.Managers;
using LanguageLocalization.Core;
using Services;
using Services.Permissions;

namespace Game.Tests.ServicesOfTheGame;

/// <summary>The way through the title picture, with its settings and its permission, and the developers' panel.</summary>
public sealed class BootTests : ServicesPlay
{
    private const string Ok = "Permission/Buttons/Ok";

    private static PermissionHandler Handler => PermissionHandler.Instance!;

    /// <summary>The key of what the pop-up says; null while it is hidden.</summary>
    private static string? Says => Handler.PermissionUi!.IsHidden ? null : Handler.PermissionUi.Message!.Get<LocalizedText>()!.Key;

    [Fact]
    public void Who_denies_is_told_why_and_may_still_allow()
    {
        Set("""{ "permission": "ask" }""");
        Start();
        Game.Run(1);
        Assert.Equal("permission_popup_msg_2", Says);

        Tap(Ok);
        Tap("Deny");
        Assert.Equal("permission_popup_msg_1", Says);
        Assert.False(ServicesManager.Instance!.IsInitialized);
        Assert.Null(ManagerRunner.FindManagerRunner());

        Tap(Ok);
        Tap("Allow");
        Game.WaitForRoom();
        Assert.Null(Says);

        Start();
        Assert.Null(Says);
        var hasHeard = false;
        Handler.OnRequestCompleted += _ => hasHeard = true;
        Assert.True(hasHeard);
    }

    [Fact]
    public void Escape_denies_first_and_then_leaves()
    {
        Set("""{ "permission": "ask" }""");
        Start();
        Game.Run(1);
        Tap(Ok);
        Game.Play("0 key escape\n0.5 move 0 0 9");
        Assert.Equal(("permission_popup_msg_1", false), (Says, Game.Stage.Device.IsQuitting));

        Game.Play("0 key escape\n0.5 move 0 0 9");
        Assert.True(Game.Stage.Device.IsQuitting);
    }

    [Fact]
    public void A_blocked_permission_leaves_only_the_way_out()
    {
        Set("""{ "permission": "blocked" }""");
        Start();
        Tap(Ok);
        Assert.Equal("permission_popup_msg_0", Says);
        Assert.Null(ThingInSight.Find("Ok"));
        Tap("Exit");
        Assert.True(Game.Stage.Device.IsQuitting);

        Start();
        Assert.Equal("permission_popup_msg_0", Says);
        Assert.Null(ThingInSight.Find("Ok"));
        Assert.Equal("pop-up-cancel", Handler.PermissionUi!.Exit!.Get<Image>()!.Sprite!.Name);
    }

    [Theory]
    [InlineData("""{ "permission": "blocked", "token": secret }""")]
    [InlineData("""{ "permission": "blocked", "network": "sometimes" }""")]
    [InlineData("""{ "permission": "blocked", "server": "http://example.org" }""")]
    [InlineData("""{ "permission": "blocked", "server": "https://me:secret@example.org" }""")]
    [InlineData("""{ "permission": "blocked", "server": "localhost" }""")]
    [InlineData("[]")]
    public void Broken_settings_count_as_none_and_cost_one_line(string settings)
    {
        var told = Complaints.Expect("settings.json is passed over");
        Set(settings);
        Start();

        Assert.Null(Says);
        Assert.Null(Game.Stage.Outside.Settings.Server);
        Assert.Single(told);
        Assert.False(WasLogged("secret"));
    }

    [Fact]
    public void The_panel_of_options_is_for_developers_and_changes_only_what_is_tapped()
    {
        Start();
        Game.WaitForRoom();
        Game.GoTo("bedroom");
        Localization.Instance.SelectLanguage(Language.German);
        Game.Play("0 key f12\n0.1 move 0 0 9");
        Assert.Null(ThingInSight.Find("Options panel"));

        Game.Stage.Options.IsAllowed = true;
        Game.Play("0 key f12\n0.1 move 0 0 9");
        Assert.Equal("Name: bedroom", ThingInSight.Find("Options panel/Sheet/Name/Words")!.Get<TextLabel>()!.Text);
        Assert.Equal(Language.German, Localization.Instance.SelectedLanguage);

        Tap("TargetLanguage");
        Assert.Equal(Localization.Instance.SupportedLanguages.Where(static one => one > Language.German).Min(), Localization.Instance.SelectedLanguage);

        var wasReset = false;
        ManagerRunner.FindManager<RoomManager>()!.OnAfterReset += () => wasReset = true;
        Tap("Clear");
        Await(() => ManagerRunner.FindManager<RoomManager>()!.CurrentRoom?.Name == "menu");
        Assert.True(wasReset);
    }

    [Fact]
    public void Cleaning_the_cache_takes_pictures_and_records_and_nothing_else()
    {
        Start();
        var (services, cache) = (ServicesManager.Instance!, Path.Combine(Folder, "data", "family", "1559588889"));
        File.WriteAllText(Path.Combine(cache, "last_update.json"), "soon");
        Assert.Equal(0, services.GetCrossPromoVersionValue());

        services.SaveCrossPromoVersionValue(2.5);
        File.WriteAllText(Path.Combine(cache, "3001_icon.png"), "");
        Directory.CreateDirectory(Path.Combine(cache, "1"));
        Directory.CreateDirectory(Path.Combine(cache, "2620942", "deep"));
        services.DeleteSaveCrossPromoData();
        services.DeleteSaveCrossPromoData();

        Assert.Equal(["1", "last_update.json"], Directory.GetFileSystemEntries(cache).Select(Path.GetFileName).Order());
        Assert.Equal(2.5, services.GetCrossPromoVersionValue());
    }
}
