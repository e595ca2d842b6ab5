/*
 * Checks how Options.Parse turns a command line into settings, and the exact message of the
 * FormatException that it throws for a mistake.
 */
namespace Desktop.Tests;

public sealed class OptionsTests
{
    [Fact]
    public void Options_are_read_in_both_spellings()
    {
        // The value after the equals sign holds a space and stays whole, as it is one argument.
        var options = Options.Parse(["--game", "zorvi2", "--data=my saves", "--headless", "--script", "a.txt"]);

        Assert.Equal(("zorvi2", "my saves", "a.txt", true, false), (options.Game, options.Data, options.Script, options.Headless, options.WantsHelp));
    }

    /// <summary>
    /// Each text is split at its spaces, so "--script --headless" arrives as two arguments, and the
    /// second must not be taken for the file of the first.
    /// </summary>
    [Theory]
    [InlineData("--gaem", "There is no option --gaem. --help lists them.")]
    [InlineData("kitchen", "There is no option kitchen. --help lists them.")]
    [InlineData("--game", "--game needs a game's name.")]
    [InlineData("--data=", "--data needs a folder.")]
    [InlineData("--script --headless", "--script needs a file.")]
    [InlineData("--headless=yes", "--headless takes no value.")]
    [InlineData("--now 2031-03-01", "--now needs --data or --script: your own gifts shall not move to another day.")]
    [InlineData("--data here --now 2031-02-30", "\"2031-02-30\" is no date and time like 2031-03-01 23:59.")]
    [InlineData("--tour here --room kitchen", "A tour goes through all rooms: leave out --room.")]
    public void Mistakes_are_explained(string words, string message) =>
        Assert.Equal(message, Assert.Throws<FormatException>(() => Options.Parse(words.Split(' '))).Message);
}
