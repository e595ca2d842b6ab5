/*
 * Turns the words of the command line into one record that does not change afterwards. Parse goes
 * through them from left to right, and each option replaces the record by a copy with one more
 * property set. Its local functions Value and Plain decide whether an option takes a value and
 * where that stands. Rules between options are checked after the last word, so their order on the
 * command line does not matter. Whatever breaks a rule ends in a FormatException with a message
 * for the player.
 */
namespace Desktop;

/// <summary>What the player, or a test, asked for on the command line.</summary>
internal sealed record Options
{
    /// <summary>
    /// Parse does not read this text: a new option needs a line here and a case in its switch. The
    /// short form -h is understood too, though not listed.
    /// </summary>
    public const string Help =
        """
        Roomfolk - rooms to wander through, and everything stays as you left it.

        roomfolk [options]
          --game NAME      begin with another game of the family
          --room NAME      straight into a room as it is designed; it saves only where --data says
          --tour DIR       go through all doors, and keep pictures of each room there
          --child SEED     watch a wild child try everything in each room; it saves only where --data says
          --data DIR       another place for saves and settings
          --world DIR      another built world
          --script FILE    play a touch script (see below); it saves only where --data says
          --now MOMENT     another day, like "2031-03-01 23:59"; needs --data or --script
          --headless       draw into memory: no window, no sound
          --card           draw as with a graphics card, also where there is none
          --dev            F12 opens a panel of options for developers
          --timings        say how long the start of each game took
          --verbose        say what is going on
          --inspect FILE   print what a saved file holds
          --saved-types    print the saved fields of every type
          --help           this text

        A touch script has one thing to do per line, at a time in seconds from the start, or from the end of
        --room or --tour. When it does not find its thing, the game ends with exit code 1.
        """;

    /// <summary>
    /// Null when not asked for, and never empty, since Value refuses that. The same holds for the
    /// other texts here.
    /// </summary>
    public string? Game { get; private init; }

    public string? Room { get; private init; }

    /// <summary>The folder for the pictures of a tour.</summary>
    public string? Tour { get; private init; }

    /// <summary>The seed of a wild child.</summary>
    public int? Child { get; private init; }

    /// <summary>
    /// Only the text is kept; Parse does not look whether such a folder exists.
    /// </summary>
    public string? Data { get; private init; }

    public string? World { get; private init; }

    public string? Script { get; private init; }

    /// <summary>What the calendar says at the start.</summary>
    public DateTime? Now { get; private init; }

    public bool Headless { get; private init; }

    public bool InsistsOnCard { get; private init; }

    public bool IsForDevelopers { get; private init; }

    public bool Timings { get; private init; }

    public bool Verbose { get; private init; }

    /// <summary>A saved file to print instead of playing.</summary>
    public string? Inspected { get; private init; }

    public bool WantsSavedTypes { get; private init; }

    /// <summary>
    /// Parse reads on after --help, so a senseless word behind it still throws.
    /// </summary>
    public bool WantsHelp { get; private init; }

    /// <exception cref="FormatException">Something on the command line makes no sense; the message says what.</exception>
    public static Options Parse(IReadOnlyList<string> words)
    {
        var options = new Options();
        // Value moves i on as well when it takes the next word, so that word is not read as an
        // option.
        for (var i = 0; i < words.Count; i++)
        {
            // Both "--game NAME" and "--game=NAME".
            var parts = words[i].Split('=', 2);
            // Split cuts at the first equals sign only: "--data=a=b" gives the name --data and the
            // value "a=b".
            var name = parts[0];
            // Only the matching case runs, so no more than one value is taken per option. An
            // option given twice keeps the later value.
            options = name switch
            {
                "--game" => options with { Game = Value("a game's name") },
                "--room" => options with { Room = Value("a room's name") },
                "--tour" => options with { Tour = Value("a folder") },
                "--child" => options with { Child = int.TryParse(Value("a whole number"), out var seed) ? seed : throw new FormatException("--child needs a whole number.") },
                "--data" => options with { Data = Value("a folder") },
                "--world" => options with { World = Value("a folder") },
                "--script" => options with { Script = Value("a file") },
                "--now" => options with { Now = Calendar.Parse(Value("a date and time")) },
                "--headless" => options with { Headless = Plain() },
                "--card" => options with { InsistsOnCard = Plain() },
                "--dev" => options with { IsForDevelopers = Plain() },
                "--verbose" => options with { Verbose = Plain() },
                "--timings" => options with { Timings = Plain() },
                "--inspect" => options with { Inspected = Value("a file") },
                "--saved-types" => options with { WantsSavedTypes = Plain() },
                "--help" or "-h" => options with { WantsHelp = Plain() },
                _ => throw new FormatException($"There is no option {name}. --help lists them."),
            };

            string Value(string what)
            {
                // A value behind an equals sign may be anything but empty. The next word counts
                // only if it does not begin with two dashes: "--child -5" gives -5, while "--game
                // --room" leaves --game with an empty value, which throws below.
                var value = parts.Length == 2 ? parts[1] : i + 1 < words.Count && !words[i + 1].StartsWith("--") ? words[++i] : "";
                return value.Length > 0 ? value : throw new FormatException($"{name} needs {what}.");
            }

            // Even "--headless=" is refused, since the split gives two parts. In "--headless true"
            // the second word is left for the next round, which knows no such option.
            bool Plain() => parts.Length == 1 ? true : throw new FormatException($"{name} takes no value.");
        }

        // A script will do in place of --data, because it saves only where --data says.
        if (options is { Now: not null, Data: null, Script: null }) throw new FormatException("--now needs --data or --script: your own gifts shall not move to another day.");

        // The part in brackets is null only if both are missing, so either one is refused beside
        // --child.
        if (options.Child is not null && (options.Room ?? options.Tour) is not null) throw new FormatException("The child goes its own way: leave out --room and --tour.");

        return options is { Room: not null, Tour: not null } ? throw new FormatException("A tour goes through all rooms: leave out --room.") : options;
    }
}
