/*
 * Checks when the play script builds anew and when it makes do with what is there, by running the
 * real script in a temporary folder against a small bash script in place of dotnet. The
 * constructor lays out that folder and starts the game once, so each test begins with everything
 * built from "old" and "kitchen". A test then changes files through Shell, starts again through
 * Play and compares the printed line. The file "built" logs SDK calls other than --list-sdks, so
 * where it is missing nothing was built.
 */
using System.Diagnostics;

namespace Desktop.Tests;

/// <summary>./play in a game of one line, with an SDK that goes by dates, as the real one does.</summary>
public sealed class StartTests : IDisposable
{
    /// <summary>
    /// An output newer than src/Code.cs counts as finished and is left alone. The code is read
    /// before MEANWHILE runs, so an edit made there misses that publish unless it sets code as
    /// well. With "old" and "kitchen" the builder writes "old kitchen" into the folder of its
    /// fourth argument, and the program prints its own code before that: "old, old kitchen".
    /// </summary>
    private const string Sdk = """
        #!/usr/bin/env bash
        case $1 in
            --list-sdks) echo "10.0.100 [$(dirname "$0")/sdk]"; exit ;;
            publish) made=out/program/roomfolk ;;
            *) made=src/WorldBuilder/bin/Release/net10.0/worldbuilder ;;
        esac
        cd "$GAME"
        echo "$1" >>built
        [[ $made -nt src/Code.cs ]] && exit
        code=$(<src/Code.cs)
        [[ $1 == build ]] || eval "$MEANWHILE"
        mkdir -p "$(dirname "$made")"
        echo 'mkdir -p "$4"; echo "'"$code"' $(<"$2/room.json")" >"$4/room"' >"$made.dll"
        [[ $1 == build ]] || echo 'echo "'"$code"', $(<"$(dirname "$0")/../world/room")"' >"$made.dll"
        { echo '#!/usr/bin/env bash'; cat "$made.dll"; } >"$made"
        chmod +x "$made"
        """;

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-start-").FullName;

    public StartTests()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "The commands are given by hand there.");
        var home = Path.GetFullPath(Path.Combine(WorldFolder.Find(), "..", ".."));
        // The empty npm and sync come first in PATH and are made executable below, so they succeed
        // and do nothing.
        Shell($"""
            mkdir -p sdk game/src game/tests game/bench game/world/node_modules
            cp -r '{home}/play' '{home}/.ci' '{home}/Roomfolk.slnx' '{home}/Directory.Build.props' game
            touch game/world/node_modules/.fetched-lock.json sdk/npm sdk/sync
            echo old >game/src/Code.cs
            echo kitchen >game/world/room.json
            """);
        File.WriteAllText(Path.Combine(_folder, "sdk/dotnet"), Sdk);
        Shell("chmod +x sdk/*");
        Assert.Equal("old, old kitchen", Play());
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>The SDK would need the internet there.</summary>
    [Theory]
    [InlineData("cp -r game copy", "old, old kitchen")]
    [InlineData("cp -a game copy", "old, old kitchen")]
    [InlineData("cp -a game copy; echo garden >copy/world/room.json", "old, old garden")]
    public void A_copy_starts_without_the_sdk(string copy, string shown)
    {
        // The log of the first build has to go, or the copy would take it along. With cp -r files
        // get the time of copying, with cp -a they keep their own. The garden case needs a new
        // world, which the copied builder makes without the SDK.
        Shell($"rm game/built; {copy}");

        Assert.Equal(shown, Play("copy"));
        Assert.False(File.Exists(Path.Combine(_folder, "copy/built")));
    }

    /// <summary>The dates there are those of the copying.</summary>
    [Fact]
    public void What_was_not_built_before_copying_is_built_in_the_copy()
    {
        // Touched last, the outputs look newer than code they do not contain, so the SDK by itself
        // would leave them at "old".
        Shell("echo new >game/src/Code.cs; cp -r game copy; find copy/out copy/src/WorldBuilder -exec touch {} +");

        Assert.Equal("new, new kitchen", Play("copy"));
    }

    /// <summary>A clock that was ahead, a backup in the place of the game, and an update that is older than the last build.</summary>
    [Theory]
    [InlineData("find game/out game/src/WorldBuilder -exec touch -t 209901010000 {} +; echo new >game/src/Code.cs", "new, new kitchen")]
    [InlineData("find game/out game/src/WorldBuilder -exec touch -t 209901010000 {} +; echo garden >game/world/room.json", "old, old garden")]
    [InlineData("echo new >game/src/Code.cs; cp -r game backup; rm -r game; mv backup game; find game/out game/src/WorldBuilder -exec touch {} +", "new, new kitchen")]
    [InlineData("echo new >update; touch -t 200101010000 update; mv update game/src/Code.cs", "new, new kitchen")]
    public void What_has_changed_is_built_whatever_the_dates_say(string change, string shown)
    {
        // All four changes leave the outputs newer than the changed file, so dates alone find
        // nothing to do. Where only the room changes, the code still reads "old".
        Shell(change);

        Assert.Equal(shown, Play());
    }

    [Theory]
    [InlineData("", "newer, newer kitchen")]
    [InlineData("echo new >game/src/Code.cs", "new, new kitchen")]
    [InlineData("echo old >game/src/Code.cs", "old, old kitchen")]
    public void What_changes_while_the_game_is_built_is_in_the_next_one(string afterwards, string shown)
    {
        Shell("echo new >game/src/Code.cs");
        // The publish has read "new" by the time the source becomes "newer". The short sleep makes
        // the output later than that edit, so by date it looks finished.
        Play(meanwhile: "echo newer >src/Code.cs; sleep 0.1");
        Shell(afterwards);

        Assert.Equal(shown, Play());
        // With the log gone, the next start must manage without the SDK, which shows that the one
        // before left everything settled.
        Shell("rm game/built");
        Assert.Equal(shown, Play());
        Assert.False(File.Exists(Path.Combine(_folder, "game/built")));
    }

    /// <summary>It is as a start found it, and older than what was built.</summary>
    [Fact]
    public void What_changed_while_the_game_was_built_and_is_put_back_is_built_again()
    {
        Shell("echo new >game/src/Code.cs; cp -p game/src/Code.cs kept");
        // Setting code puts the late edit into the program itself. The kept file returns with its
        // early date, so the program looks up to date while it holds "newer".
        Play(meanwhile: "echo newer >src/Code.cs; code=newer; sleep 0.1");
        Shell("mv kept game/src/Code.cs");

        Assert.Equal("new, new kitchen", Play());
    }

    [Fact]
    public void What_was_built_from_other_code_is_built_again_when_that_is_taken_back()
    {
        // The code ends as the constructor's start found it, but a build from "new" lies between,
        // so matching that first start is not enough.
        Shell("echo new >game/src/Code.cs; home=$PWD/game; source game/.ci/prepare.sh; need_dotnet; make_ready Roomfolk.slnx; echo old >game/src/Code.cs");

        Assert.Equal("old, old kitchen", Play());
    }

    /// <summary>
    /// The text of meanwhile stands in single quotes, so it must contain none.
    /// </summary>
    private string Play(string game = "game", string meanwhile = "") => Shell($"MEANWHILE='{meanwhile}' bash {game}/play --help", game);

    private string Shell(string command, string game = "game")
    {
        var start = new ProcessStartInfo("bash", ["-c", command]) { WorkingDirectory = _folder, RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment["PATH"] = $"{_folder}/sdk:{start.Environment["PATH"]}";
        start.Environment["GAME"] = $"{_folder}/{game}";
        using var shell = Process.Start(start)!;
        // Read aside and dropped, for a full error pipe would stop the command and ReadToEnd would
        // wait forever. The exit code is not looked at, so a failed command shows only in what it
        // printed or left behind.
        _ = shell.StandardError.ReadToEndAsync();
        var said = shell.StandardOutput.ReadToEnd();
        shell.WaitForExit();
        return said.Trim();
    }
}
