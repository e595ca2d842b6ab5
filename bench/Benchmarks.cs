using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Loggers;
using BenchmarkDotNet.Reports;
using BenchmarkDotNet.Running;
using BenchmarkDotNet.Toolchains.InProcess.Emit;
using Perfolizer.Horology;

namespace Bench;

/// <summary>Runs benchmarks without a word, for figures too small for a <see cref="Timing"/>.</summary>
internal sealed class Benchmarks(params Type[] classes)
{
    /// <summary>They run on one thread.</summary>
    public const double Cores = 1;

    /// <summary>Briefly, and in this process: for one of their own the whole game would be built once more.</summary>
    private static readonly IConfig s_config = ManualConfig.CreateEmpty().AddLogger(NullLogger.Instance).AddJob(
        Job.Default.WithToolchain(InProcessEmitToolchain.Instance).WithWarmupCount(10).WithIterationCount(15).WithIterationTime(TimeInterval.FromMilliseconds(40)).AsMutator());

    private readonly BenchmarkReport[] _reports = [.. BenchmarkRunner.Run(classes, s_config).SelectMany(static summary => summary.Reports)];

    /// <summary>The median in milliseconds.</summary>
    public double this[string benchmark] =>
        _reports.FirstOrDefault(report => report.BenchmarkCase.Descriptor.WorkloadMethod.Name == benchmark)?.ResultStatistics?.Median / 1e6
        ?? throw new InvalidOperationException($"{benchmark} could not be measured. Run it alone to see why.");
}
