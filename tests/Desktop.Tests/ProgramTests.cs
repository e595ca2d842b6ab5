/*
 * Runs the program as a separate process with a touch script, then judges it by its exit code and
 * the pictures that the script saved. Most of the tests share the constant script, which Run
 * writes into a subfolder of its own for each run; the others write a short script into the test's
 * folder and start the program there. Dispose deletes the folder with all scripts, saves and
 * pictures.
 */
using SkiaSharp;

namespace Desktop.Tests;

/// <summary>Starts the real program, as a player would, and lets a touch script play.</summary>
public sealed class ProgramTests : IDisposable
{
    /// <summary>
    /// The first picture is taken at 0.3, while the finger is still down, so it shows a drag under
    /// way. The window then shrinks to nothing and comes back at 640 by 360, which small.png must
    /// have. Ten fingers go down at 0.7 and are never lifted, so pause, resume and quit all meet
    /// open touches.
    /// </summary>
    private const string Script =
        """
        window 800 450
        seed 3
        0.0 down 400 300
        0.3 move 500 200
        0.3 picture drag.png
        0.4 up
        0.5 size 0 0
        0.6 size 640 360
        0.7 down 100 100 0
        0.7 down 150 100 1
        0.7 down 200 100 2
        0.7 down 250 100 3
        0.7 down 300 100 4
        0.7 down 350 100 5
        0.7 down 400 100 6
        0.7 down 450 100 7
        0.7 down 500 100 8
        0.7 down 550 100 9
        0.9 pause
        1.0 resume
        1.1 picture small.png
        1.2 quit
        """;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("roomfolk-run-");

    public void Dispose() => _folder.Delete(recursive: true);

    [Theory]
    [InlineData]
    [InlineData("--card")]
    public void It_plays_in_a_window_and_quits_cleanly(params string[] options)
    {
        Assert.SkipUnless(HasScreen, "There is no screen.");

        Run("window", options);

        AssertShowsSomething(Picture("window", "drag.png"), 800, 450);
        AssertShowsSomething(Picture("window", "small.png"), 640, 360);
    }

    /// <summary>As after its update until the next restart, or on an old card.</summary>
    [Theory]
    [InlineData("LIBGL_ALWAYS_INDIRECT=1")]
    [InlineData("LIBGL_DRIVERS_PATH=/nowhere")]
    [InlineData("MESA_EXTENSION_OVERRIDE=-GL_ARB_framebuffer_object")]
    [InlineData("MESA_EXTENSION_OVERRIDE=-GL_ARB_framebuffer_object -GL_EXT_framebuffer_object", "MESA_GL_VERSION_OVERRIDE=2.1")]
    public void A_spoilt_graphics_driver_keeps_nobody_from_playing(params string[] faults)
    {
        Assert.SkipUnless(HasScreen && OperatingSystem.IsLinux(), "There is no screen, or no such driver.");
        // The driver complains as well.
        Complaints.Expect("");
        var settings = Array.ConvertAll(faults, static fault => fault.Split('=', 2));
        // The program inherits the variables of this process, so they must be set before it
        // starts.
        foreach (var setting in settings) Environment.SetEnvironmentVariable(setting[0], setting[1]);
        try
        {
            Run("window", "--card");
        }
        finally
        {
            // Null removes a variable. This has to happen after a failure too, or later tests
            // would start their programs with the spoilt driver.
            foreach (var setting in settings) Environment.SetEnvironmentVariable(setting[0], null);
        }

        AssertShowsSomething(Picture("window", "drag.png"), 800, 450);
    }

    [Fact]
    public void Without_a_window_every_run_shows_the_same()
    {
        // Each run has its own data folder, so the second cannot start from what the first has
        // saved.
        Run("one", "--headless");
        Run("two", "--headless");

        AssertShowsSomething(Picture("one", "drag.png"), 800, 450);
        Assert.Equal(File.ReadAllBytes(Picture("one", "drag.png")), File.ReadAllBytes(Picture("two", "drag.png")));
        Assert.Equal(File.ReadAllBytes(Picture("one", "small.png")), File.ReadAllBytes(Picture("two", "small.png")));
    }

    /// <summary>
    /// At 30 frames a second, 0.21 and 0.23 are frames 6.3 and 6.9, both between the sixth and the
    /// seventh, so the pictures are equal. At 120 they are 25.2 and 27.6, with two new frames
    /// between them.
    /// </summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("rate 120", false)]
    public void A_script_has_30_frames_a_second_unless_it_names_its_rate(string rate, bool areOneFrame)
    {
        // The view slides, and the two moments lie within a thirtieth of a second.
        File.WriteAllText(Path.Combine(_folder.FullName, "script.txt"), $"window 320 180\n{rate}\n0 look fridge\n0.21 picture a.png\n0.23 picture b.png\n0.3 quit");

        RealProgram.Play(_folder.FullName, "--headless", "--room", "kitchen", "--script", "script.txt");

        Assert.Equal(areOneFrame, File.ReadAllBytes(Picture("", "a.png")).SequenceEqual(File.ReadAllBytes(Picture("", "b.png"))));
    }

    /// <summary>
    /// The first script has no quit: a run whose script is over ends by itself with exit code 0.
    /// </summary>
    [Theory]
    [InlineData("kitchen", "0 look fridge", 0, "")]
    [InlineData("street", "0 look fridge", 1, "looks for \"fridge\" and sees none")]
    [InlineData("kichen", "0 quit", 1, "There is no room \"kichen\"")]
    public void A_script_begins_in_the_room_that_was_asked_for_and_fails_without_its_thing(string room, string script, int exitCode, string complaint)
    {
        File.WriteAllText(Path.Combine(_folder.FullName, "script.txt"), script);
        if (complaint != "") Complaints.Expect(complaint);

        using var program = RealProgram.Start(_folder.FullName, "--headless", "--room", room, "--script", "script.txt");
        program.WaitForExit();

        Assert.Equal(exitCode, program.ExitCode);
    }

    /// <summary>Such a frame ends right at the end of a page of memory, so painting beyond its last pixel is the end of the program.</summary>
    [Fact]
    public void A_frame_of_1024_by_768_is_painted_within_its_memory()
    {
        // A row of 1024 pixels at four bytes each takes 4096 bytes, so the frame fills whole pages
        // of that size. The window starts at another size and gets this one by a resize.
        File.WriteAllText(Path.Combine(_folder.FullName, "script.txt"), "window 1280 720\n0.1 size 1024 768\n0.2 picture a.png\n0.3 quit");

        RealProgram.Play(_folder.FullName, "--headless", "--game", "merfolk", "--room", "grotto", "--script", "script.txt");

        AssertShowsSomething(Picture("", "a.png"), 1024, 768);
    }

    /// <summary>
    /// Only Linux is asked for a display, by either variable; an empty one counts as unset.
    /// </summary>
    internal static bool HasScreen => !OperatingSystem.IsLinux()
        || Environment.GetEnvironmentVariable("DISPLAY") is { Length: > 0 }
        || Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is { Length: > 0 };

    private string Picture(string run, string name) => Path.Combine(_folder.FullName, run, name);

    private void Run(string name, params string[] options)
    {
        var folder = _folder.CreateSubdirectory(name);
        var script = Path.Combine(folder.FullName, "script.txt");
        File.WriteAllText(script, Script);

        RealProgram.Play(folder.FullName, ["--script", script, "--data", folder.FullName, .. options]);
    }

    private static void AssertShowsSomething(string path, int width, int height)
    {
        using var picture = SKBitmap.Decode(path);

        // The exact size shows that the script's window and size lines took effect before the
        // picture.
        Assert.Equal((width, height), (picture.Width, picture.Height));
        Pictures.AssertShowsSomething(picture, Path.GetFileName(path));
    }
}
