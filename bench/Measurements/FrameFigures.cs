using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;

namespace Bench;

/// <summary>Frames at night while a finger carries somebody about: timed in the fullest room, searched for garbage in all.</summary>
internal sealed class FrameFigures : IFigures
{
    private const int Frames = 600;
    private const int FramesPerRoom = 120;

    private int _step;
    private Vector2 _finger;

    public IEnumerable<Figure> Measure()
    {
        var visits = PlayedWorld.Games.SelectMany(VisitAll).ToList();
        var fullest = visits.MaxBy(static visit => visit.Objects)!;
        using var world = StartNight(fullest.Game);
        world.GoTo(world.Rooms.First(room => room.Name == fullest.Room));
        PickUpSomebody(world);

        // Long enough for the runtime to have compiled all of it for speed.
        for (var i = 0; i < Frames; i++) Carry(world.RunWholeFrame);
        var own = Timing.Of(Frames, () => Carry(world.RunUnpainted));
        var painted = Timing.Of(Frames, () => Carry(world.RunWholeFrame));

        // Where something begins, such as a butterfly's flight or a thing's stay over a zone, an object is made for it.
        var usual = visits.Max(static visit => Math.Max(Usual(visit.AtRest), Usual(visit.Holding)));
        var garbage = $"{usual} bytes in the usual frame, at rest or in hand, in any of {visits.Count} rooms; "
            + $"carried from thing to thing, nine frames of ten make at most {NinthOfTen(fullest.Carrying):N0} bytes";
        return
        [
            new($"the game's own work in a frame of the fullest room ({fullest.Room}, {fullest.Objects:N0} objects), at night, somebody in hand (all but painting)",
                "under 2 ms of one core, no allocation", $"{own.Total * own.Cores / Frames:0.00} ms; {garbage}", own.Cores),
            new("that frame painted without a graphics card", "under 16 ms", $"{painted.Median:0.0} ms; the slowest of {Frames}: {painted.Slowest:0.0} ms", painted.Cores),
        ];
    }

    private static PlayedWorld StartNight(string game)
    {
        var world = new PlayedWorld(game);
        var sky = ManagerRunner.FindManager<EnvironmentManager>()!;
        if (sky.isDaytime) sky.SwapDayTime();
        return world;
    }

    private static long Usual(long[] bytes) => bytes.Order().ElementAt(bytes.Length / 2);

    private static long NinthOfTen(long[] bytes) => bytes.Order().ElementAt(bytes.Length * 9 / 10);

    /// <summary>The bytes allocated in each frame. What happens for the first time may allocate, so the second stretch counts.</summary>
    private static long[] Garbage(Action frame)
    {
        for (var i = 0; i < FramesPerRoom; i++) frame();
        var bytes = new long[FramesPerRoom];
        for (var i = 0; i < FramesPerRoom; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            frame();
            bytes[i] = GC.GetAllocatedBytesForCurrentThread() - before;
        }

        return bytes;
    }

    private IEnumerable<Visit> VisitAll(string game)
    {
        using var world = StartNight(game);
        foreach (var room in world.RoomsToLiveIn)
        {
            world.GoTo(room);
            var atRest = Garbage(world.RunUnpainted);
            PickUpSomebody(world);
            var holding = Garbage(world.RunUnpainted);
            // Made once, or the measuring itself would allocate in each frame.
            Action frame = world.RunUnpainted;
            var carrying = Garbage(() => Carry(frame));
            yield return new Visit(game, room.Name, Stage.Current.Scenes.GetAll<Transform>().Count, atRest, holding, carrying);
            Stage.Current.Input.Post(InputEvent.Up(Touch.Mouse, _finger));
            world.RunFrame();
        }
    }

    /// <summary>Not every room has somebody at home, so Mia comes into the middle of each.</summary>
    private void PickUpSomebody(PlayedWorld world)
    {
        var room = world.Manager.CurrentRoom!;
        var middle = new Vector3((room.LeftLimit + room.RightLimit) / 2, 1);
        world.Manager.MoveCamera(middle.x);
        var person = Object.Copy(Stage.Current.Resources.Get<GameObject>("mia")!, middle, Quaternion.Identity, room.SaveScene!);
        for (var i = 0; i < 30; i++) world.RunUnpainted();

        _finger = ThingInSight.PlaceToTouch(person.Transform)!.Value;
        Stage.Current.Input.Post(InputEvent.Down(Touch.Mouse, _finger));
        for (var i = 0; i < 30; i++) Carry(world.RunUnpainted);
        if (!room.SaveScene!.GetAll<CharacterController>().Exists(static somebody => somebody.Get<Draggable>()!.IsInHand))
        {
            throw new InvalidOperationException($"Nobody is in hand in the {room.Name}.");
        }
    }

    /// <summary>The finger goes round and round, well away from the edges, where the view would slide.</summary>
    private void Carry(Action frame)
    {
        var angle = ++_step * MathF.Tau / 60;
        var screen = Stage.Current.Screen;
        _finger = new Vector2(screen.Width * (0.5f + 0.2f * MathF.Cos(angle)), screen.Height * (0.5f + 0.15f * MathF.Sin(angle)));
        Stage.Current.Input.Post(InputEvent.Move(Touch.Mouse, _finger));
        frame();
    }

    private sealed record Visit(string Game, string Room, int Objects, long[] AtRest, long[] Holding, long[] Carrying);
}
