using System.Globalization;

namespace Platform;

/// <summary>What a touch script can ask of whoever shows the stage.</summary>
public interface IScriptedScreen
{
    /// <summary>Keeps the picture of the coming frame.</summary>
    void KeepPicture(string path);

    /// <summary>Keeps a picture of all that the view can slide over.</summary>
    void KeepOverview(string path);

    void Resize(int width, int height);

    /// <summary>Slides the view to a place in the world, as far as it goes.</summary>
    void LookAt(Vector2 place);
}

/// <summary>
/// Plays the game by itself: lines of a time in seconds and something to do, such as <c>1.5 down 300 420</c> or
/// <c>1.5 tap fridge/Door</c>. Points are pixels from the upper left corner of the window. A finger glides from its last
/// place to the place of a <c>move</c>, and is there at the line's time.
/// </summary>
public sealed class TouchScript
{
    private const int Mouse = Touch.Mouse;
    private const int UsualRate = 30;
    private const int HighestRate = 1000;
    private const double TapLength = 0.1;

    private readonly List<Step> _steps;
    private readonly Dictionary<int, Glide> _fingers = [];
    private int _next;

    private TouchScript(List<Step> steps, (int Width, int Height)? window)
    {
        _steps = steps;
        Window = window;
    }

    private enum Act : byte
    {
        Down,
        Move,
        Up,
        Key,
        Picture,
        Overview,
        Size,
        Look,
        Now,
        Pause,
        Resume,
        Wait,
        Quit,
    }

    /// <summary>The size of the window that the points were meant for, when the script names one.</summary>
    public (int Width, int Height)? Window { get; }

    /// <summary>For <see cref="Dice.Shared"/>, when the script names one.</summary>
    public long? Seed { get; private init; }

    /// <summary>How many frames make a second, whatever the machine could do.</summary>
    public int Rate { get; private init; }

    /// <summary>Seconds since it began. Whoever plays it moves them on, through as many games as it goes.</summary>
    public double Time { get; set; }

    /// <summary>All lines have been played.</summary>
    public bool IsOver => _next == _steps.Count;

    /// <summary>What each line may say, for a help text.</summary>
    public static string Grammar =>
        """
        window W H         as the first line: the size of the window
        seed N             also before the times: chance goes the same way in each run
        rate N             and this: frames a second, else 30
        T down X Y [F]     at T seconds, finger F (without one: the mouse) goes down
        T move X Y [F]     it has glided to this point
        T up [F]           it lets go
        T tap X Y [F]      a short touch
        T down THING       also move and tap: the middle of what shows of a thing, named like "teddy" or "fridge/Door"
        T look THING       the view slides there
        T key escape       or: key space, key f12
        T picture FILE     keeps the frame as a PNG file
        T overview FILE    keeps the whole room, from end to end
        T size W H         the window changes its size
        T now DATE TIME    sets the calendar, like 2031-03-02 08:00
        T pause            the player leaves the game; T resume: comes back
        T wait             prints "Waiting." and stands still until a line is entered: for games that take turns
        T quit             ends the game
        # ...              a remark
        """;

    /// <exception cref="FormatException">A line makes no sense; the message names it.</exception>
    public static TouchScript Parse(string text)
    {
        var steps = new List<Step>();
        (int, int)? window = null;
        long? seed = null;
        var rate = UsualRate;
        var number = 0;
        foreach (var line in text.Split('\n'))
        {
            number++;
            var words = line.Split('#')[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0) continue;

            try
            {
                if (words[0] == "window" && steps.Count == 0) window = SizeIn(words);
                else if (words[0] == "seed" && steps.Count == 0) seed = SeedIn(words);
                else if (words[0] == "rate" && steps.Count == 0) rate = RateIn(words);
                else steps.Add(Read(words));
                if (words[1] == "tap") steps.Add(new Step(steps[^1].Time + TapLength, Act.Up, steps[^1].Finger));
            }
            catch (FormatException error)
            {
                throw new FormatException($"Line {number} of the touch script, \"{line.Trim()}\": {error.Message}", error);
            }
        }

        // Stable, so that lines of one time keep their order.
        return new TouchScript([.. steps.OrderBy(step => step.Time)], window) { Seed = seed, Rate = rate };
    }

    /// <summary>Does everything that is due by now, and moves the gliding fingers on.</summary>
    /// <param name="now">Seconds since the script began.</param>
    /// <exception cref="ScriptFailure">A line names a thing that is not in sight.</exception>
    public void Play(double now, Stage stage, IScriptedScreen screen)
    {
        for (; _next < _steps.Count && _steps[_next].Time <= now + Clock.Tolerance; _next++) Do(_steps[_next], stage, screen);

        foreach (var (finger, glide) in _fingers)
        {
            if (glide.IsDown || finger == Mouse) stage.Input.Post(InputEvent.Move(finger, PlaceOf(finger, glide, now, stage)));
        }
    }

    private void Do(in Step step, Stage stage, IScriptedScreen screen)
    {
        switch (step.Act)
        {
            case Act.Down when PlaceOf(step, stage) is { } start:
                _fingers[step.Finger] = new Glide(step.Time, start, true);
                stage.Input.Post(InputEvent.Down(step.Finger, start));
                break;
            case Act.Move when PlaceOf(step, stage) is { } end:
                _fingers[step.Finger] = new Glide(step.Time, end, _fingers.GetValueOrDefault(step.Finger).IsDown);
                stage.Input.Post(InputEvent.Move(step.Finger, end));
                break;
            case Act.Up:
                var last = _fingers.GetValueOrDefault(step.Finger);
                _fingers[step.Finger] = last with { Since = step.Time, IsDown = false };
                stage.Input.Post(InputEvent.Up(step.Finger, last.From));
                break;
            case Act.Key when step.Word == "space":
                stage.Input.Post(InputEvent.SpaceDown);
                stage.Input.Post(InputEvent.SpaceUp);
                break;
            case Act.Key:
                stage.Input.Post(step.Word == "f12" ? InputEvent.Options : InputEvent.Back);
                break;
            case Act.Picture:
                screen.KeepPicture(step.Word);
                break;
            case Act.Overview:
                screen.KeepOverview(step.Word);
                break;
            case Act.Size:
                screen.Resize((int)step.Point.x, (int)step.Point.y);
                break;
            case Act.Look when ThingInSight.Find(step.Word) is { } thing:
                screen.LookAt(thing.Position);
                break;
            case Act.Down or Act.Move or Act.Look:
                throw new ScriptFailure(FormattableString.Invariant($"At {step.Time} s the touch script looks for \"{step.Word}\" and sees none."));
            case Act.Now:
                stage.Calendar.Now = step.Moment;
                break;
            case Act.Pause:
                stage.Device.Pause();
                break;
            case Act.Resume:
                stage.Device.Resume();
                break;
            case Act.Wait:
                Console.WriteLine("Waiting.");
                Console.ReadLine();
                break;
            case Act.Quit:
                stage.Device.Quit();
                break;
        }
    }

    /// <summary>On the way to the finger's next <c>move</c>, if that is what it does next.</summary>
    private Vector2 PlaceOf(int finger, in Glide glide, double now, Stage stage)
    {
        for (var i = _next; i < _steps.Count; i++)
        {
            var step = _steps[i];
            if (step.Act > Act.Up || step.Finger != finger) continue;
            if (step.Act != Act.Move || step.Time <= glide.Since) break;

            var part = (float)((now - glide.Since) / (step.Time - glide.Since));
            return Vector2.Lerp(glide.From, PlaceOf(step, stage) ?? glide.From, Math.Clamp(part, 0, 1));
        }

        return glide.From;
    }

    /// <summary>Where on the screen the step aims; null when it names a thing that is not in sight.</summary>
    private static Vector2? PlaceOf(in Step step, Stage stage)
    {
        if (step.Word.Length == 0) return new Vector2(step.Point.x, stage.Screen.Height - step.Point.y);

        return ThingInSight.Find(step.Word) is { } thing ? ThingInSight.PlaceToTouch(thing) : null;
    }

    private static Step Read(string[] words)
    {
        if (!double.TryParse(words[0], CultureInfo.InvariantCulture, out var time) || !(time >= 0)) throw new FormatException("a line begins with its time in seconds.");
        if (words.Length < 2) throw new FormatException("nothing to do is given.");

        Span<string> rest = words.AsSpan(2);
        return words[1] switch
        {
            "down" or "tap" => Aim(time, Act.Down, rest),
            "move" => Aim(time, Act.Move, rest),
            "look" when rest.Length > 0 => new Step(time, Act.Look, Word: string.Join(' ', words[2..])),
            "up" => new Step(time, Act.Up, FingerIn(rest, 0)),
            "key" when rest is ["escape" or "space" or "f12"] => new Step(time, Act.Key, Word: rest[0]),
            "key" => throw new FormatException("the keys are escape, space and f12."),
            "picture" when rest.Length > 0 => new Step(time, Act.Picture, Word: string.Join(' ', words[2..])),
            "overview" when rest.Length > 0 => new Step(time, Act.Overview, Word: string.Join(' ', words[2..])),
            "picture" or "overview" => throw new FormatException("a picture needs a file name."),
            "size" => new Step(time, Act.Size, Point: SizeIn(words.AsSpan(1)) is var (width, height) ? new Vector2(width, height) : default),
            "now" => new Step(time, Act.Now, Moment: Calendar.Parse(string.Join(' ', rest))),
            "pause" when rest.IsEmpty => new Step(time, Act.Pause),
            "resume" when rest.IsEmpty => new Step(time, Act.Resume),
            "wait" when rest.IsEmpty => new Step(time, Act.Wait),
            "quit" when rest.IsEmpty => new Step(time, Act.Quit),
            _ => throw new FormatException($"\"{string.Join(' ', words[1..])}\" is nothing it can do."),
        };
    }

    /// <summary>At a pixel, or at a thing, which only the mouse can do.</summary>
    private static Step Aim(double time, Act act, Span<string> place) => place.Length > 0 && char.IsLetter(place[0][0])
        ? new Step(time, act, Word: string.Join(' ', place))
        : new Step(time, act, FingerIn(place, 2), PointIn(place));

    private static (int Width, int Height) SizeIn(ReadOnlySpan<string> words)
    {
        // 0 x 0 is a size a window can have, too.
        if (words.Length == 3 && int.TryParse(words[1], out var width) && int.TryParse(words[2], out var height) && width is >= 0 and <= 16384 && height is >= 0 and <= 16384) return (width, height);

        throw new FormatException("a size is two whole numbers of pixels.");
    }

    private static long SeedIn(string[] words) =>
        words.Length == 2 && long.TryParse(words[1], out var seed) ? seed : throw new FormatException("a seed is a whole number.");

    private static int RateIn(string[] words) => words is [_, var word] && int.TryParse(word, out var rate) && rate is >= 1 and <= HighestRate
        ? rate
        : throw new FormatException($"a rate is a whole number of frames a second, from 1 to {HighestRate}.");

    private static Vector2 PointIn(ReadOnlySpan<string> words)
    {
        if (words.Length >= 2 && Number(words[0], out var x) && Number(words[1], out var y)) return new Vector2(x, y);

        throw new FormatException("a point is two numbers of pixels.");

        static bool Number(string word, out float value) => float.TryParse(word, CultureInfo.InvariantCulture, out value) && float.IsFinite(value);
    }

    private static int FingerIn(ReadOnlySpan<string> words, int at)
    {
        if (words.Length <= at) return Mouse;
        if (words.Length == at + 1 && int.TryParse(words[at], out var finger) && finger >= 0) return finger;

        throw new FormatException("a finger is a whole number from 0 on.");
    }

    private readonly record struct Step(double Time, Act Act, int Finger = Mouse, Vector2 Point = default, string Word = "", DateTime Moment = default);

    private readonly record struct Glide(double Since, Vector2 From, bool IsDown);
}
