using System.Diagnostics;
using HostedDatabaseREST;
using Services.CrossPromo.UI;

namespace Bench;

/// <summary>What the banner costs a main menu that is left open.</summary>
internal sealed class FamilyFigures : IFigures
{
    private const int Changes = 200;

    public IEnumerable<Figure> Measure()
    {
        using var world = new PlayedWorld();
        world.GoTo(world.Rooms.First(static room => room.Name == "menu"));
        var screens = UIScreenManager.Instance!;
        RunUntil(world, () => screens.SmallBanner!.IsLoaded && !StorageManager.Instance!.IsDownloading);

        var (first, second) = (ChangeBanners(world, screens), ChangeBanners(world, screens));
        yield return new Figure($"memory in use after {Changes} changes of the banner, and after as many more", "no more", $"{first:0.0} MB, then {second:0.0} MB", 1);
    }

    private static double ChangeBanners(PlayedWorld world, UIScreenManager screens)
    {
        for (var i = 0; i < Changes; i++)
        {
            var before = screens.SmallBanner!.Image!.Sprite;
            screens.ChangeBanner();
            world.RunFrame(); // which lets go of the old picture
            RunUntil(world, () => !ReferenceEquals(screens.SmallBanner.Image.Sprite, before));
        }

        return HeldMemory.Megabytes();
    }

    private static void RunUntil(PlayedWorld world, Func<bool> condition)
    {
        for (var clock = Stopwatch.StartNew(); !condition(); world.RunFrame())
        {
            if (clock.Elapsed.TotalMinutes > 1) throw new InvalidOperationException("No banner has come.");
        }
    }
}
