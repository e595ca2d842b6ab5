/*
 * Plays on the menu with short and long touches and checks what they may change. The settings and
 * the reset each need a finger that stays down long enough, which Hold scripts with a given
 * length. ForGrownUps looks the pop-up up anew at each use, so its state is always the present
 * one. Each test has its own game and folder.
 */
using Content.Common;
using Framework.Core;
using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>The first thing that everybody sees: small hands play there and cannot spoil anything.</summary>
public sealed class MenuTests : IDisposable
{
    /// <summary>
    /// Screen points as they stand in a script, x before y.
    /// </summary>
    private const string Gear = "56 52";
    private const string Reset = "514 614";

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-menu").FullName;
    private readonly PlayedGame _game;

    public MenuTests() => _game = new PlayedGame(_folder, "menu");

    /// <summary>
    /// Fails the test unless the scenes hold exactly one pop-up.
    /// </summary>
    private PopUp ForGrownUps => Assert.Single(_game.Stage.Scenes.GetAll<PopUp>());

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Only_who_holds_on_twice_makes_all_rooms_as_new()
    {
        var home = _game.Find("floor/football").Position;
        _game.Drag("floor/football", -3, 0);
        Assert.NotEqual(home, _game.Find("floor/football").Position);

        for (var i = 0; i < 5; i++) Hold(Gear, 0.3f);
        Assert.False(ForGrownUps.IsOpen);
        Hold(Gear, 1.8f);
        Assert.True(ForGrownUps.IsOpen);

        // Five touches of 0.8 seconds make 4 in all, more than the 3.3 that work below, so touches
        // must not be added up.
        for (var i = 0; i < 5; i++) Hold(Reset, 0.8f);
        Assert.NotEqual(home, _game.Find("floor/football").Position);
        Hold(Reset, 3.3f);
        _game.Run(3);
        Assert.Equal(home, _game.Find("floor/football").Position);
        Assert.False(ForGrownUps.IsOpen);
    }

    [Fact]
    public void Escape_closes_the_settings_first_and_only_then_the_game()
    {
        Hold(Gear, 1.8f);
        Assert.True(ForGrownUps.IsOpen);

        _game.Play("0 key escape");
        Assert.False(ForGrownUps.IsOpen);
        Assert.False(_game.Stage.Device.IsQuitting);

        // A second press is needed to quit, as the first was spent on closing the settings.
        _game.Play("1 key escape");
        Assert.True(_game.Stage.Device.IsQuitting);
    }

    [Fact]
    public void Wavers_laugh_for_a_moment_and_keep_their_clothes_and_their_place()
    {
        var mia = _game.Find<CharacterMannequin>("Mia");
        var face = mia.GetBelow<CharacterFace>()!;
        // Taken before the tap, because the laugh has to give way to this same mood again.
        var (place, mood, things) = (mia.Transform.Position, face.currentEmotion, mia.GetAllBelow<Draggable>().Count);

        _game.Tap("Mia");
        Assert.Equal((int)CharacterEmotionType.Laugh, face.currentEmotion);
        _game.Drag("Mia/Body/Torso/Torso Socket", 2, 1);
        _game.Drag("Mia/Body/Torso/Leg Left/Shoe Left Socket", 2, 1);
        Assert.Equal((place, mood, things), (mia.Transform.Position, face.currentEmotion, mia.GetAllBelow<Draggable>().Count));
        // Neither drag may have pulled a piece of clothing loose into the scenes.
        Assert.Empty(_game.Stage.Scenes.GetAll<Shareable>());
    }

    private void Hold(string point, float seconds) =>
        _game.Play(FormattableString.Invariant($"0 down {point}\n{seconds} up\n{seconds + 0.5f} move 0 0 9"));
}
