/*
 * Plays the same save folder twice, first under en-US and then under another culture, and checks
 * that a person left in the street is still found there. The first game must be disposed before
 * the second opens, since disposing pauses its device and a process has room for one game. Dispose
 * puts the former culture back after each case.
 */
using System.Globalization;
using Framework.Extensions;

namespace Desktop.Tests;

/// <summary>The family changes the language of its system between two starts.</summary>
public sealed class LanguageTests : IDisposable
{
    private const string Neighbour = "mia";

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-language-").FullName;
    private readonly CultureInfo _before = CultureInfo.CurrentCulture;

    public void Dispose()
    {
        Culture.Fix(_before);
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>The street has a negative number, which is the name of its file.</summary>
    [Theory]
    [InlineData("sv-SE")]
    [InlineData("ar-SA")]
    [InlineData("fa-IR")]
    public void A_room_is_found_as_it_was_left(string region)
    {
        Culture.Fix(CultureInfo.GetCultureInfo("en-US"));
        using (var game = new OpenGame(_folder, "roomfolk"))
        {
            game.GoTo("kitchen");
            game.GoTo("street");
            game.TakeOutOfDrawer(Neighbour);
        }

        // Such cultures can write the minus sign with other characters than en-US does, so a file
        // name formatted by culture would not match.
        Culture.Fix(CultureInfo.GetCultureInfo(region));
        using (var game = new OpenGame(_folder, "roomfolk"))
        {
            Assert.Contains(game.GoTo("street").SaveScene!.GetAll<CharacterController>(), static person => person.Name == Neighbour);
        }
    }
}
