/*
 * Plays through the rooms of a game and films what moves, for people to judge; nothing here checks
 * the result. Film opens the game and goes from room to room, and the action it is given picks the
 * things and calls Keep for each scene. Keep runs the scene, cuts out the frames and notes jumps,
 * and Write puts the collected strips on a sheet with the list beside it. They share _strips,
 * _jumps, _room and _sheet, so scenes have to run one after another, and inside Film.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using SkiaSharp;

namespace Game.Tests.Content;

/// <summary>
/// For people to look at: strips of twelve frames, a twentieth of a second apart, of all that moves when a child plays, in
/// <c>out/plays/motion</c>, with a list of what jumped or switched there. <c>ROOMFOLK_ROOMS="kitchen reef"</c> chooses the rooms,
/// <c>ROOMFOLK_THINGS="drawer,/Lid"</c> the things by a part of their path; <c>ROOMFOLK_LIST=1</c> makes only the list.
/// </summary>
public sealed class MotionPictures : IDisposable
{
    /// <summary>
    /// Game frames per second. It has to be at least 20, because a picture is taken after each Rate
    /// / 20 frames: at 60 that is every third one.
    /// </summary>
    private static readonly int Rate = int.Parse(Environment.GetEnvironmentVariable("ROOMFOLK_RATE") ?? "60", System.Globalization.CultureInfo.InvariantCulture);
    private const int Frames = 12;
    private const int Cell = 130;
    /// <summary>
    /// Strips on one sheet. A full sheet measures 12 * 130 = 1560 by 10 * (130 + 14) = 1440 pixels.
    /// </summary>
    private const int Rows = 10;
    private const int Caption = 14;

    /// <summary>
    /// Only whether the variable is set counts, so any value switches the pictures off.
    /// </summary>
    private static readonly bool s_onlyLists = Environment.GetEnvironmentVariable("ROOMFOLK_LIST") is not null;
    /// <summary>
    /// Without the variable the one wanted name is empty, and as each path contains the empty text,
    /// nothing is left out.
    /// </summary>
    private static readonly string[] s_wanted = Environment.GetEnvironmentVariable("ROOMFOLK_THINGS")?.Split(',') ?? [""];

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-motion").FullName;
    private readonly List<(string Name, List<SKBitmap> Strip)> _strips = [];
    /// <summary>
    /// Grows over all rooms of a run and is not cleared; Write picks out the lines of the room it
    /// is at.
    /// </summary>
    private readonly List<string> _jumps = [];
    private PlayedGame _game = null!;
    private string _room = "";
    private string _kind = "";
    private int _sheet;

    private static RoomManager Rooms => ManagerRunner.FindManager<RoomManager>()!;

    /// <summary>
    /// The game is already closed by then, since Film disposes it at its own end.
    /// </summary>
    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory(Explicit = true)]
    [InlineData("roomfolk")]
    [InlineData("merfolk")]
    public void Strips_of_taps(string game) => Film("taps", game, () =>
    {
        // The list is made before the first tap, while taps and ReturnTo change the room during
        // the loop. So each thing is looked at again on its turn, and passed over if it is gone,
        // inactive or leads to another room.
        foreach (var thing in Rooms.CurrentRoom!.SaveScene!.GetAll<Component>().Concat(Rooms.CurrentRoom.StaticHierarchy.Find()!.GetAll<Component>()).Where(static part => part is IInput).ToList())
        {
            if (thing == null || thing is not Behaviour { IsActiveAndEnabled: true } || thing.Get<RoomNavigator>() is not null) continue;
            if (!IsWanted(thing) || _game.FindPoint(thing) is not { } point) continue;

            // At is called inside the action and not before it, because Keep first moves the view
            // and the point on the screen depends on that.
            Keep(thing.Name, thing, () => _game.Play($"0 down {_game.At(point)}\n0.1 up"), 1.1f);
            _game.Run(0.4f);
            _game.ReturnTo(_room);
        }
    });

    /// <summary>Everything that can be carried: lifted, carried aside, let go high; and low.</summary>
    [Theory(Explicit = true)]
    [InlineData("roomfolk")]
    [InlineData("merfolk")]
    public void Strips_of_carried_things(string game) => Film("carried", game, () =>
    {
        foreach (var thing in FindThings())
        {
            if (thing == null || !IsWanted(thing) || _game.FindPoint(thing) is not { } point) continue;

            // Carries towards the middle of the room: between limits of -10 and 10, a thing at 4
            // goes left and one at -4 goes right. So it does not end up outside.
            var side = point.x > (Rooms.CurrentRoom!.LeftLimit + Rooms.CurrentRoom.RightLimit) / 2 ? -1 : 1;
            // The finger stays down at the end of this scene, and the next one begins by lifting
            // it. The two have to stay in this order.
            Keep(thing.Name + " lifted", thing, () => _game.Play($"0 down {_game.At(point)}\n0.1 move {_game.At(point)}\n0.5 move {_game.At(point + new Vector2(side, 1.2f))}"), 0);
            Keep(thing.Name + " let go", thing, () => _game.Play("0 up"), 1.4f);
            _game.ReturnTo(_room);
        }
    });

    /// <summary>One thing into each place that takes something, and out again.</summary>
    [Theory(Explicit = true)]
    [InlineData("roomfolk")]
    [InlineData("merfolk")]
    public void Strips_of_places(string game) => Film("places", game, () =>
    {
        var tried = new HashSet<string>();
        foreach (var socket in Rooms.CurrentRoom!.SaveScene!.GetAll<Socket>())
        {
            if (socket == null || !IsWanted(socket) || !socket.IsActiveAndEnabled || socket.zone?.zoneCollider is not { Enabled: true } area) continue;

            var owner = socket.GetAbove<Draggable>(includeInactive: true);
            var kinds = string.Join(' ', socket.tags.Select(static tag => tag?.Name));
            // Sockets on things that can be carried are alike from one figure to the next, so one
            // is enough for each set of tags and kind of wearer. Sockets that belong to the room
            // itself are all tried.
            if (owner is not null && !tried.Add(kinds + owner.Get<IWearer>()?.GetType().Name)) continue;

            // Takes the first thing that fits the tags, is in no socket yet and would be received.
            // The owner, and whatever the socket hangs on, are left out, as nothing can be put
            // into itself.
            foreach (var thing in FindThings().Where(thing => thing != null && !ReferenceEquals(thing, owner) && !socket.Transform.IsChildOf(thing.Transform)
                && thing.Get<DraggableSocketHandler>() is { } handler && handler.HasTag(socket.tags) is not null && !handler.InSocket && socket.CanReceive(handler, null, null, null)).Take(1).ToList())
            {
                if (_game.FindPoint(thing) is not { } point) continue;

                Vector2 goal = area.WorldBounds.center;
                var grip = point - (Vector2)thing.Transform.Position;
                // Looks at the middle between thing and goal, since the finger has to reach both
                // on one screen.
                _game.LookAt(new Vector2((point.x + goal.x) / 2, 3));
                _game.Play($"0 down {_game.At(point)}\n0.6 move {_game.At(goal + new Vector2(0.5f, 0.3f))}");
                var name = $"{thing.Name} to {(owner is null ? socket.Transform.Parent?.Name : owner.Name)}/{socket.Name}";
                // The finger is still down from the approach. Keep has moved the view by now, so
                // the first line aims it at the same place in the room again before it goes the
                // last bit.
                Keep(name, socket, () => _game.Play($"0 move {_game.At(goal + new Vector2(0.5f, 0.3f))}\n0.25 move {_game.At(goal)}\n0.35 up"), 0.7f);
                // Coming out is filmed only if the thing did land in a socket and can be touched
                // there.
                if (thing == null || thing.Get<SocketHandlerBase>() is not { InSocket: true } || _game.FindPoint(thing) is not { } again) continue;

                Keep(name + ", out", socket, () => _game.Play($"0 down {_game.At(again)}\n0.1 move {_game.At(again)}\n0.5 move {_game.At(again + new Vector2(0.9f, 0.6f))}"), 0);
                _game.Play("0 up");
                _game.Run(1);
                _game.ReturnTo(_room);
            }
        }
    });

    private static List<Draggable> FindThings() => [.. Rooms.CurrentRoom!.SaveScene!.GetAll<Draggable>().Where(static thing => thing is { IsActiveAndEnabled: true })];

    private static bool IsWanted(Component thing) => s_wanted.Any(name => PathOf(thing).Contains(name, StringComparison.Ordinal));

    /// <summary>
    /// Joins the names from the root down, as in "room/drawer/Lid", so a wanted "/Lid" finds names
    /// that begin with Lid at any depth.
    /// </summary>
    private static string PathOf(Component thing) => thing.Transform.Parent is { } parent ? PathOf(parent) + "/" + thing.Name : thing.Name;

    private void Film(string kind, string game, Action play)
    {
        _kind = kind;
        var wanted = Environment.GetEnvironmentVariable("ROOMFOLK_ROOMS")?.Split(' ');
        Complaints.Expect("");
        // The game is kept in the field for the helpers and closed when the block ends.
        using (_game = new PlayedGame(_folder, game == "merfolk" ? "sea-title" : "menu", Rate, game: game))
        {
            foreach (var room in Rooms.Rooms)
            {
                // Without a choice of rooms the comparison is null == false, which is not true, so
                // no room is skipped for that reason.
                if (room!.RoomType is Room.RoomTypes.MiniGame || wanted?.Contains(room.Name) == false) continue;

                (_room, _sheet) = (room.Name, 0);
                _game.GoTo(_room);
                play();
                // Puts out the strips that did not fill a sheet, and the list, while _room still
                // names this room.
                Write();
            }
        }
    }

    private void Keep(string name, Component about, Action play, float wait)
    {
        _game.LookAt(new Vector2(about.Transform.Position.x, about.Transform.Position.y));
        var strip = new List<SKBitmap>();
        var frames = 0;
        // Measured once, before anything moves, so the cut-out stands still and the movement shows
        // in it.
        var (middle, size) = Frame(about);
        using (var watch = new MotionWatch(_game, picture => about != null && picture.Transform.IsChildOf(about.Transform)))
        {
            if (!s_onlyLists) _game.Ran += Shoot;
            play();
            // If play and wait were too short for twelve frames, the game runs on until the strip
            // is full.
            _game.Run(wait);
            while (!s_onlyLists && strip.Count < Frames) _game.Run(_game.Frame);
            // Has to come off before the next scene, or this strip would go on filming. Taking it
            // off when it was never added does nothing.
            _game.Ran -= Shoot;
            _jumps.AddRange(watch.DescribeSwitches().Select(line => $"{_room} [{name}] {line}"));
            _jumps.AddRange(watch.Describe().Select(line => $"{_room} [{name}] {line}"));
        }

        if (!s_onlyLists) _strips.Add((name, strip));
        if (_strips.Count == Rows) Write();

        void Shoot()
        {
            // Counts all frames but keeps only those at the step, beginning with the first, and
            // stops at twelve. At 60 frames a second those are frames 0, 3, 6 and so on up to 33.
            if (frames++ % (Rate / 20) != 0 || strip.Count == Frames) return;

            using var whole = _game.TakePicture();
            Vector2 pixel = Camera.Main!.WorldToScreen(middle);
            // Turns world units into pixels, as the view is twice the orthographic size high. With
            // a picture of 720 pixels and a size of 5, a unit is 72 pixels, and a cut-out of 3
            // units reaches 108 to each side.
            var half = size / 2 * whole.Height / (Camera.Main.OrthographicSize * 2);
            var cell = new SKBitmap(Cell, Cell);
            using var canvas = new SKCanvas(cell);
            using var image = SKImage.FromBitmap(whole);
            // Screen places count y from the bottom and the picture counts from the top, so y is
            // turned round here.
            canvas.DrawImage(image, new SKRect(pixel.x - half, whole.Height - pixel.y - half, pixel.x + half, whole.Height - pixel.y + half), new SKRect(0, 0, Cell, Cell), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            strip.Add(cell);
        }
    }

    private static (Vector2 Middle, float Size) Frame(Component about)
    {
        // Pictures 9 or more wide are left out, or a single large one would make the thing itself
        // tiny in its cell.
        var bounds = about.GetAllBelow<SpriteRenderer>().Select(static picture => picture.WorldBounds).Where(static box => box.Size.x < 9).ToList();
        if (bounds.Count == 0) return (about.Transform.Position, 3);

        var (left, right) = (bounds.Min(static box => box.Min.x), bounds.Max(static box => box.Max.x));
        var (bottom, top) = (bounds.Min(static box => box.Min.y), bounds.Max(static box => box.Max.y));
        // The longer side plus 1.6 for room to move, within limits: a thing 2 by 1 gets 3.6, one
        // smaller than 0.8 gets 2.4, and one larger than 6 gets 7.6.
        return (new Vector2((left + right) / 2, (bottom + top) / 2), Math.Clamp(MathF.Max(right - left, top - bottom) + 1.6f, 2.4f, 7.6f));
    }

    private void Write()
    {
        var folder = Path.Combine(Desktop.WorldFolder.Find(), "..", "plays", "motion", _kind);
        Directory.CreateDirectory(folder);
        if (_strips.Count > 0)
        {
            // Only as high as the strips at hand need, so the last sheet of a room can be shorter.
            using var sheet = new SKBitmap(Frames * Cell, _strips.Count * (Cell + Caption));
            using var canvas = new SKCanvas(sheet);
            using var font = new SKFont(SKTypeface.Default, 12);
            using var ink = new SKPaint { Color = SKColors.Black };
            canvas.Clear(SKColors.White);
            for (var i = 0; i < _strips.Count; i++)
            {
                canvas.DrawText(_strips[i].Name, 2, i * (Cell + Caption) + Caption - 3, SKTextAlign.Left, font, ink);
                for (var j = 0; j < _strips[i].Strip.Count; j++)
                {
                    canvas.DrawBitmap(_strips[i].Strip[j], j * Cell, i * (Cell + Caption) + Caption, SKSamplingOptions.Default);
                    // The strips own their bitmaps, and this is where they are freed, right after
                    // being drawn.
                    _strips[i].Strip[j].Dispose();
                }
            }

            using var png = sheet.Encode(SKEncodedImageFormat.Png, 100);
            File.WriteAllBytes(Path.Combine(folder, $"{_room}-{++_sheet}.png"), png.ToArray());
            _strips.Clear();
        }

        // Written anew each time with all lines of the room so far, also when there are no strips,
        // which is how the run with only lists gets its result. The space after the name keeps out
        // rooms whose names merely begin the same way.
        File.WriteAllLines(Path.Combine(folder, $"{_room}.txt"), _jumps.Where(line => line.StartsWith(_room + " ", StringComparison.Ordinal)));
    }
}
