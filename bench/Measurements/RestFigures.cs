namespace Bench;

/// <summary>What the program takes while nobody plays.</summary>
internal sealed class RestFigures : IFigures
{
    private const int Seconds = 8;

    public IEnumerable<Figure> Measure()
    {
        // The first seconds go into compiling.
        var cores = new RealProgram($"{2 * Seconds} quit", "--room", "kitchen").CoresAtEnd(Seconds);
        yield return new Figure("the kitchen at rest in a window, without a graphics card", "under a quarter of a core", $"{cores * 100:0} % of a core", cores);
    }
}
