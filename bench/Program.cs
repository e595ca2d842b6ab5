using Bench;
using BenchmarkDotNet.Running;

// bench/figures prints the README's table through the first two. Otherwise single benchmarks:
// dotnet run -c Release --project bench -- --filter '*Drawing*'
switch (args)
{
    case ["figures", var program, var word]:
        return FigureTable.Print(program, word);
    case ["group", var program, var group]:
        return FigureTable.PrintGroup(program, group);
    default:
        BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
        return 0;
}
