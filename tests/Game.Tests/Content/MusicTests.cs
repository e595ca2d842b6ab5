/*
 * Collects the names of the looping tunes that can be heard at a moment, through Heard, to check
 * that no room of either game plays two together and that the menu's radio takes the place of its
 * music.
 */
using Framework.Core;

namespace Game.Tests.Content;

public sealed class MusicTests() : RoomPlay("menu")
{
    // Water, fans and snores go on as well, but begin anew sooner.
    private const float ShortestTune = 5;

    [Theory]
    [InlineData("roomfolk", "menu")]
    [InlineData("merfolk", "sea-title")]
    public void No_room_plays_two_tunes_at_once(string game, string firstRoom)
    {
        Start(firstRoom, game: game);
        var tunes = new Dictionary<string, string>();
        foreach (var room in Rooms.Rooms.OfType<Room>().ToList())
        {
            if (room.Name != firstRoom) Game.GoTo(room.Name);
            // The last room's tune has faded.
            Game.Run(2);
            tunes[room.Name] = Heard();
        }

        // Heard joins names with " and ", so that text betrays a second tune. A silent room gives
        // an empty string and passes, except for the first one.
        Assert.DoesNotContain(tunes, static room => room.Value.Contains(" and "));
        Assert.NotEmpty(tunes[firstRoom]);
    }

    [Fact]
    public void The_radio_of_the_main_menu_plays_instead_of_its_music()
    {
        Game.Run(2);
        List<string> tunes = [Heard()];
        // The first press turns the radio on, the second off, so the list ends as it began.
        for (var i = 0; i < 2; i++)
        {
            Press("Radio");
            Game.Run(1);
            tunes.Add(Heard());
        }

        Assert.Equal(["music-box", "radio-tune-1", "music-box"], tunes);
    }

    private string Heard()
    {
        var heard = Game.Stage.Scenes.GetAll<AudioSource>().Where(static source => source is { IsPlaying: true, Loops: true, Volume: > 0, Clip.Length: > ShortestTune });
        return string.Join(" and ", heard.Select(static source => source.Clip!.Name));
    }
}
