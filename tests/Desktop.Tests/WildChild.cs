/*
 * Plays at random on a stage, frame by frame, and writes each deed down as a line of a touch
 * script. Play is called once per frame: it moves the fingers that are down, may put down new
 * ones, and now and then presses back, pauses, resizes or quits. The random numbers come from the
 * dice handed in, and time is counted in frames, not read from a clock. Deeds reach the stage as
 * input events or device calls, and the script grows beside them.
 */
using System.Globalization;
using System.Text;
using Framework.Core;

namespace Desktop.Tests;

/// <summary>
/// A small child with up to ten fingers: grabs whatever it sees, flings it, taps everywhere, wanders through doors, turns
/// the window about. What it does can be read afterwards as a touch script that repeats it.
/// </summary>
internal sealed class WildChild(Stage stage, Random dice, Action<int, int> resize)
{
    public const float Frame = 1 / 30f;

    private static readonly (int Width, int Height)[] s_windows = [(640, 360), (960, 400), (512, 384), (640, 400), (360, 640)];

    private readonly Finger?[] _fingers = new Finger?[10];
    private readonly StringBuilder _script = new StringBuilder().AppendLine(CultureInfo.InvariantCulture, $"window {stage.Screen.Width} {stage.Screen.Height}");
    private int _frame;

    public string Script => _script.ToString();

    public double Now => _frame * (double)Frame;

    /// <summary>What it does until the next frame.</summary>
    public void Play()
    {
        // Most of the time one hand, now and then both.
        var busy = Now % 20 < 15 ? 2 : _fingers.Length;
        for (var id = 0; id < _fingers.Length; id++)
        {
            if (_fingers[id] is { } finger) Move(id, finger);
            else if (id < busy && dice.Next(12) == 0) PutDown(id);
        }

        // At 30 frames a second, a chance of 1 in 900 comes about every 30 seconds, 1 in 1500
        // every 50, and 1 in 5000 every 167.
        if (dice.Next(900) == 0) Say("key escape", InputEvent.Back);
        if (dice.Next(1500) == 0) LeaveForAMoment();
        if (dice.Next(1500) == 0) PullAtWindow();
        if (dice.Next(5000) == 0) CloseTheGame();
        _frame++;
    }

    private void PutDown(int id)
    {
        var place = SomethingToTouch();
        // One touch in four ends where it began, which makes it a tap or a long press; the others
        // drag.
        var end = dice.Next(4) == 0 ? place : Anywhere();
        _fingers[id] = new Finger(place, end, dice.Next(3, 40));
        Say($"down {Written(place)} {id}", InputEvent.Down(id, place));
    }

    private void Move(int id, Finger finger)
    {
        if (finger.FramesLeft == 0 && dice.Next(3) > 0)
        {
            Lift(id, finger.Place);
            return;
        }

        // Goes on elsewhere, sometimes.
        if (finger.FramesLeft == 0) finger = new Finger(finger.Place, Anywhere(), dice.Next(3, 60));
        // Going 1/n of the way that is left makes even steps: with four frames left a quarter,
        // then a third, a half and the whole, which lands on the end. Rounding makes the event and
        // the script name the same spot.
        var place = Whole(Vector2.Lerp(finger.Place, finger.End, 1f / finger.FramesLeft));
        _fingers[id] = finger with { Place = place, FramesLeft = finger.FramesLeft - 1 };
        if (place != finger.Place) Say($"move {Written(place)} {id}", InputEvent.Move(id, place));
    }

    private void Lift(int id, Vector2 place)
    {
        _fingers[id] = null;
        Say($"up {id}", InputEvent.Up(id, place));
    }

    private void LeaveForAMoment()
    {
        _script.AppendLine(CultureInfo.InvariantCulture, $"{Now:0.000} pause").AppendLine(CultureInfo.InvariantCulture, $"{Now:0.000} resume");
        stage.Device.Pause();
        stage.Device.Resume();
    }

    private void CloseTheGame()
    {
        _script.AppendLine(CultureInfo.InvariantCulture, $"{Now:0.000} quit");
        stage.Device.Quit();
    }

    private void PullAtWindow()
    {
        var (width, height) = s_windows[dice.Next(s_windows.Length)];
        _script.AppendLine(CultureInfo.InvariantCulture, $"{Now:0.000} size {width} {height}");
        resize(width, height);
    }

    private Vector2 SomethingToTouch()
    {
        var things = stage.Scenes.GetAll<IBlocker>();
        return Camera.Main is { } camera && dice.Next(4) > 0 && PickVisible(camera) is { } place ? place : Anywhere();

        Vector2? PickVisible(Camera view)
        {
            // Things may lack a collider or lie outside the view, so it tries up to 20 times and
            // then leaves the choice to Anywhere.
            for (var tries = 0; tries < 20 && things.Count > 0; tries++)
            {
                if (things[dice.Next(things.Count)].GetCollider() is not { } area || area == null) continue;

                Vector2 place = view.WorldToScreen(area.WorldBounds.center);
                if (place.x > 0 && place.y > 0 && place.x < stage.Screen.Width && place.y < stage.Screen.Height) return Whole(place);
            }

            return null;
        }
    }

    private Vector2 Anywhere() => new(dice.Next(stage.Screen.Width), dice.Next(stage.Screen.Height));

    private void Say(string what, InputEvent input)
    {
        _script.AppendLine(CultureInfo.InvariantCulture, $"{Now:0.000} {what}");
        stage.Input.Post(input);
    }

    /// <summary>
    /// The stage counts y from the bottom, the script from the top: on a screen 360 high, y 100 is
    /// written as 260.
    /// </summary>
    private string Written(Vector2 place) => string.Create(CultureInfo.InvariantCulture, $"{place.x} {stage.Screen.Height - place.y}");

    private static Vector2 Whole(Vector2 place) => new(MathF.Round(place.x), MathF.Round(place.y));

    private sealed record Finger(Vector2 Place, Vector2 End, int FramesLeft);
}
