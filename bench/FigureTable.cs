using System.Diagnostics;
using Desktop;

namespace Bench;

/// <summary>Some lines of the README's table. A class of this kind anywhere in this project is found and measured.</summary>
internal interface IFigures
{
    IEnumerable<Figure> Measure();
}

/// <param name="Cores">How many were at work, on average, while it was measured; see <see cref="Timing"/>. Null where nobody has counted.</param>
internal sealed record Figure(string What, string Wanted, string Measured, double? Cores);

/// <summary>Measures each group of figures in a process of its own, so that none finds what another has left behind.</summary>
internal static class FigureTable
{
    /// <summary>What every player notices heads the table; the rest follows by name.</summary>
    private static readonly Type[] s_first = [typeof(StartFigures), typeof(FrameFigures), typeof(DoorFigures), typeof(TourFigures), typeof(BuildFigures)];

    private static IEnumerable<Type> Groups => s_first.Union(
        typeof(FigureTable).Assembly.GetTypes().Where(static type => type.IsClass && type.IsAssignableTo(typeof(IFigures))).OrderBy(static type => type.Name));

    /// <param name="program">The game as players get it.</param>
    /// <param name="word">Only the groups whose names hold it are measured.</param>
    public static int Print(string program, string word)
    {
        var groups = Groups.Where(group => group.Name.Contains(word, StringComparison.OrdinalIgnoreCase)).ToList();
        if (groups.Count == 0)
        {
            Console.Error.WriteLine($"No figures are called \"{word}\". There are: {string.Join(", ", Groups.Select(static group => group.Name))}.");
            return 1;
        }

        Console.WriteLine($"| what | wanted | measured | cores at work, of {Environment.ProcessorCount} |\n|---|---|---|---|");
        var result = 0;
        foreach (var group in groups)
        {
            using var process = Process.Start(Environment.ProcessPath!, ["group", program, group.Name]);
            process.WaitForExit();
            if (process.ExitCode == 0) continue;

            Console.Error.WriteLine($"{group.Name} did not go well.");
            result = 1;
        }

        return result;
    }

    /// <summary>Fails when the game logs an error on the way: a figure of a broken game says nothing.</summary>
    public static int PrintGroup(string program, string name)
    {
        Heap.KeepTidy();
        Culture.Fix();
        RealProgram.File = program;
        var result = 0;
        Log.OnWritten += entry =>
        {
            if (entry.Level < LogLevel.Error) return;

            Console.Error.WriteLine($"{entry.PlainText} {entry.Trace}");
            result = 1;
        };

        var group = (IFigures)Activator.CreateInstance(Groups.Single(group => group.Name == name))!;
        foreach (var figure in group.Measure()) Console.WriteLine($"| {figure.What} | {figure.Wanted} | {figure.Measured} | {figure.Cores:0.0#} |");
        return result;
    }
}
