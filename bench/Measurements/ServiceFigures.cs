using System.Net;
using System.Net.Sockets;
using Services;
using Services.CrossPromo.UI;

namespace Bench;

/// <summary>What the services cost a player who has no use for them.</summary>
internal sealed class ServiceFigures : IFigures
{
    private const int Frames = 1000;

    public IEnumerable<Figure> Measure()
    {
        // It takes connections and never says a word.
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        var (seconds, cores) = StartFigures.Time($$"""{ "server": "http://{{silent.LocalEndpoint}}", "network": "on" }""", isFirst: false);
        yield return new Figure("from start to a room to play in, with a server that never answers", "under 1 s", $"{seconds:0.00} s", cores);

        yield return Garbage("what idle services allocate in a frame", "{}");
        yield return Garbage("the same while they wait for a server", $$"""{ "server": "http://{{silent.LocalEndpoint}}" }""");
    }

    /// <summary>With the game scene taken away, so that the services are all that is left on the stage.</summary>
    private static Figure Garbage(string what, string settings)
    {
        using var world = new PlayedWorld(settings: settings);
        var stage = Stage.Current;
        foreach (var scene in stage.Scenes.All.Where(scene => scene != stage.Scenes.Kept).Reverse().ToList()) stage.Scenes.Unload(scene);
        if (ServicesManager.Instance is not { IsInitialized: true, IsActiveAndEnabled: true }) throw new InvalidOperationException("The services do not run.");

        // Until the record has been written.
        for (var i = 0; i < Frames; i++, Thread.Sleep(1)) stage.RunFrame(1 / 30f);

        // A new banner each minute is work, not idleness.
        UIScreenManager.Instance!.CancelCall(nameof(UIScreenManager.ChangeBanner));
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Frames; i++) stage.RunFrame(1 / 30f);
        var bytes = GC.GetAllocatedBytesForCurrentThread() - before;
        return new Figure(what, "nothing", $"{bytes} bytes in {Frames:N0} frames", 1);
    }
}
