using System.Diagnostics;
using System.Globalization;
using System.Text;

namespace Desktop.Tests;

/// <summary>A child with no plan: taps, carries things about, slides the view, and sometimes goes back.</summary>
internal static class RandomPlay
{
    private const int Width = 320;
    private const int Height = 180;

    public static string Write(Random dice, int seconds)
    {
        // Where the menu has its door. Not by name: a sister may start elsewhere, or still wait for her turn.
        var script = new StringBuilder().AppendLine($"window {Width} {Height}").AppendLine($"1.5 tap {Width / 2} {Height * 3 / 5}");
        for (var time = 2.5; time < seconds; time += 0.1)
        {
            var (x, y) = (dice.Next(Width), dice.Next(Height / 4, Height));
            switch (dice.Next(20))
            {
                case 0:
                    Line("key escape");
                    break;
                case 1:
                    Line("pause");
                    time += 1;
                    Line("resume");
                    break;
                case < 10:
                    Line($"down {x} {y}");
                    time += 0.1;
                    Line("up");
                    break;
                default:
                    Line($"down {x} {y}");
                    time += 0.3;
                    Line($"move {dice.Next(Width)} {dice.Next(Height)}");
                    time += 0.1;
                    Line("up");
                    break;
            }

            void Line(string what) => script.AppendLine(string.Create(CultureInfo.InvariantCulture, $"{time:0.00} {what}"));
        }

        return script.ToString();
    }

    public static Process Start(string script, string data, params string[] options) =>
        RealProgram.Start(data, complaints: null, ["--headless", "--script", script, "--data", data, .. options]);
}
