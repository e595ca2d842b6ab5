using Bench;
using BenchmarkDotNet.Running;

// "figures PROGRAM" prints the README's table; bench/figures does that. Otherwise single benchmarks:
// dotnet run -c Release --project bench -- --filter '*Drawing*'
if (args is not ["figures", var program])
{
    BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
    return;
}

Log.ConsoleLevel = LogLevel.Error;
IEnumerable<Figure> figures = [WorldFigures.Start(program), .. WorldFigures.Rooms(), .. BenchmarkFigures.All()];
Console.WriteLine("| what | wanted | measured |\n|---|---|---|");
foreach (var figure in figures) Console.WriteLine($"| {figure.What} | {figure.Wanted} | {figure.Measured} |");
