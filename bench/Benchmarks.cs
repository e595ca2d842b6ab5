using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Loggers;
using BenchmarkDotNet.Reports;
using BenchmarkDotNet.Running;

namespace Bench;

/// <summary>Runs benchmarks without a word, for figures too small for a <see cref="Timing"/>.</summary>
internal sealed class Benchmarks(params Type[] classes)
{
    /// <summary>They run on one thread.</summary>
    public const double Cores = 1;

    private readonly BenchmarkReport[] _reports =
        [.. BenchmarkRunner.Run(classes, ManualConfig.CreateEmpty().AddLogger(NullLogger.Instance)).SelectMany(static summary => summary.Reports)];

    /// <summary>The median in milliseconds.</summary>
    public double this[string benchmark] =>
        _reports.FirstOrDefault(report => report.BenchmarkCase.Descriptor.WorkloadMethod.Name == benchmark)?.ResultStatistics?.Median / 1e6
        ?? throw new InvalidOperationException($"{benchmark} could not be measured. Run it alone to see why.");
}
