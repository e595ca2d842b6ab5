using Framework.Core;
using Matrix3x2 = System.Numerics.Matrix3x2;

namespace Game.Tests.Content;

/// <summary>
/// Looks at every picture of a room in every frame, and tells which ones jumped: moved, grew, came, went or changed their order
/// for a moment, with calm before and after.
/// </summary>
internal sealed class MotionWatch : IDisposable
{
    /// <summary>In units. Less is not seen.</summary>
    private const float LeastJump = 0.12f;

    /// <summary>The share of its size by which a picture grows or shrinks at once.</summary>
    private const float LeastGrowth = 0.15f;

    /// <summary>What stands beside a jump must be so much calmer.</summary>
    private const float Calm = 0.3f;

    /// <summary>What is drawn no larger than this is not seen.</summary>
    private const float Thin = 0.02f;

    private const float LeastArea = 0.08f;
    private const float LeastStretch = 0.02f;
    private const float Faint = 0.1f;
    private const float FarAway = 20;

    /// <summary>What comes or goes for so many seconds only flickers.</summary>
    private const float Moment = 0.11f;

    private readonly PlayedGame _game;
    private readonly List<Dictionary<SpriteRenderer, Sight>> _frames = [];
    private readonly Func<SpriteRenderer, bool> _concerns;

    /// <param name="game">Is watched until this is disposed.</param>
    /// <param name="concerns">Whether a picture matters.</param>
    public MotionWatch(PlayedGame game, Func<SpriteRenderer, bool>? concerns = null)
    {
        (_game, _concerns) = (game, concerns ?? (static _ => true));
        Look();
        game.Ran += Look;
    }

    public void Dispose() => _game.Ran -= Look;

    /// <summary>A line for each jump, with the time in seconds since the watch began.</summary>
    public List<string> Describe()
    {
        var lines = new List<string>();
        var pictures = _frames.SelectMany(static frame => frame.Keys).ToHashSet();
        foreach (var picture in pictures)
        {
            var sights = _frames.ConvertAll(frame => frame.TryGetValue(picture, out var sight) ? sight : (Sight?)null);
            for (var i = 1; i < sights.Count; i++)
            {
                if (Judge(sights, i) is { } what) lines.Add(FormattableString.Invariant($"{i * _game.Frame:0.00} {PathOf(picture)} {what}"));
            }
        }

        lines.AddRange(FindSwaps(pictures));
        lines.Sort(StringComparer.Ordinal);
        return lines;
    }

    /// <summary>A line for each picture that comes, goes or turns into another one from one frame to the next, and neither grows, shrinks nor stretches there.</summary>
    public List<string> DescribeSwitches()
    {
        var lines = new List<string>();
        foreach (var picture in _frames.SelectMany(static frame => frame.Keys).ToHashSet())
        {
            for (var i = 2; i < _frames.Count - 1; i++)
            {
                if (JudgeSwitch(picture, i) is { } what) lines.Add(FormattableString.Invariant($"{i * _game.Frame:0.00} {PathOf(picture)} {what}"));
            }
        }

        lines.Sort(StringComparer.Ordinal);
        return lines;
    }

    private string? JudgeSwitch(SpriteRenderer picture, int i)
    {
        var (wasSeen, isSeen) = (_frames[i - 1].TryGetValue(picture, out var before), _frames[i].TryGetValue(picture, out var now));
        if (wasSeen && isSeen)
        {
            var isOther = !ReferenceEquals(before.Sprite, now.Sprite) && now.Area > LeastArea && !Moves(now, i + 1);
            return isOther ? $"turns from {before.Sprite?.Name} to {now.Sprite?.Name}" : null;
        }

        if (wasSeen == isSeen) return null;

        var seen = isSeen ? now : before;
        if (seen.Area < LeastArea || Moves(seen, isSeen ? i + 1 : i - 2)) return null;

        // Another one takes its place, and is judged itself; or it goes on where one like it was.
        var (here, there) = isSeen ? (_frames[i - 1], _frames[i]) : (_frames[i], _frames[i - 1]);
        if (here.Any(other => !there.ContainsKey(other.Key) && other.Value.Overlaps(seen) && (!isSeen || ReferenceEquals(other.Value.Sprite, seen.Sprite)))) return null;

        return $"({seen.Sprite?.Name}) {(isSeen ? "appears" : "vanishes")}";

        bool Moves(in Sight sight, int frame) => _frames[frame].TryGetValue(picture, out var beside) && Growth(sight, beside) > LeastStretch;
    }

    private static string PathOf(SpriteRenderer picture)
    {
        if (picture == null) return "(gone)";

        var names = new List<string>();
        for (var part = picture.Transform; part is not null && names.Count < 7; part = part.Parent)
        {
            names.Insert(0, part.Name);
            if (part.Get<IInput>() is not null) break;
        }

        return string.Join('/', names);
    }

    private string? Judge(List<Sight?> sights, int i)
    {
        var moment = (int)MathF.Round(Moment / _game.Frame);
        if (sights[i - 1] is not { } before || sights[i] is not { } now)
        {
            if ((sights[i - 1] is null) == (sights[i] is null)) return null;

            // It is back soon, or gone again.
            for (var j = i + 1; j <= i + moment && j < sights.Count; j++)
            {
                if ((sights[j] is null) != (sights[i] is null)) return sights[i] is null ? $"vanishes for {j - i} frames" : $"shows for {j - i} frames";
            }

            return null;
        }

        if (i + 1 >= sights.Count || i < 2 || sights[i + 1] is not { } after) return null;

        // What has just appeared has to be in its place.
        var earlier = sights[i - 2] ?? before;

        if (!ReferenceEquals(now.Sprite, before.Sprite))
        {
            if (now.Sprite?.Name.EndsWith("-shut", StringComparison.Ordinal) == true) return null;

            for (var j = i + 1; j <= i + moment && j < sights.Count; j++)
            {
                if (sights[j] is { } later && ReferenceEquals(later.Sprite, before.Sprite)) return $"is {now.Sprite?.Name} for {j - i} frames";
                if (sights[j]?.Sprite != now.Sprite) break;
            }

            return null;
        }

        // What has driven off comes back from the other end of the street.
        var jump = (now.Place - before.Place).Length;
        if (jump > FarAway) return null;

        if (jump > LeastJump && (before.Place - earlier.Place).Length < Calm * jump && (after.Place - now.Place).Length < Calm * jump) return FormattableString.Invariant($"jumps by {now.Place.x - before.Place.x:0.00}, {now.Place.y - before.Place.y:0.00}");
        if (jump > LeastJump / 2 && (after.Place - before.Place).Length < Calm * jump) return FormattableString.Invariant($"is {jump:0.00} away for a frame");

        var growth = Growth(before, now);
        if (growth > LeastGrowth && Growth(earlier, before) < Calm * growth && Growth(now, after) < Calm * growth) return FormattableString.Invariant($"grows from {before.Scale} to {now.Scale}");
        return null;
    }

    private static float Growth(in Sight a, in Sight b) => MathF.Abs(MathF.Log((b.Scale.x + b.Scale.y + 0.01f) / (a.Scale.x + a.Scale.y + 0.01f)));

    /// <summary>Two that overlap, of which one comes before the other for a moment.</summary>
    private IEnumerable<string> FindSwaps(HashSet<SpriteRenderer> pictures)
    {
        var moment = (int)MathF.Round(Moment / _game.Frame);
        var moving = pictures.Where(picture => picture != null && _concerns(picture) && _frames.Select(frame => frame.TryGetValue(picture, out var sight) ? sight.Place : default).Distinct().Skip(1).Any()).ToList();
        foreach (var a in moving)
        {
            foreach (var b in pictures)
            {
                if (ReferenceEquals(a, b) || b == null) continue;

                int last = 0, since = 0;
                for (var i = 0; i < _frames.Count; i++)
                {
                    if (!_frames[i].TryGetValue(a, out var one) || !_frames[i].TryGetValue(b, out var other) || !one.Overlaps(other))
                    {
                        last = 0;
                        continue;
                    }

                    var order = one.Order > other.Order ? 1 : -1;
                    if (order == last) continue;

                    if (last != 0 && since > 0 && i - since <= moment) yield return FormattableString.Invariant($"{since * _game.Frame:0.00} {PathOf(a)} and {PathOf(b)} change places for {i - since} frames");
                    since = last == 0 ? 0 : i;
                    last = order;
                }
            }
        }
    }

    private void Look()
    {
        var frame = new Dictionary<SpriteRenderer, Sight>();
        var all = StageRenderer.ListAll();
        for (var i = 0; i < all.Count; i++)
        {
            if (all[i] is not SpriteRenderer { Color.a: > Faint } picture) continue;

            var bounds = picture.WorldBounds;
            var shift = ShiftOf(picture.Transform);
            ref readonly var world = ref picture.Transform.World;
            var drawn = new Matrix3x2(world.M11, world.M12, world.M21, world.M22, 0, 0) * shift;
            var scale = new Vector2(new Vector2(drawn.M11, drawn.M12).Length, new Vector2(drawn.M21, drawn.M22).Length);
            var place = System.Numerics.Vector2.Transform(new(bounds.center.x, bounds.center.y), shift);
            if (bounds.Size.x > Thin && bounds.Size.y > Thin && scale.x > Thin && scale.y > Thin) frame[picture] = new Sight(new Vector2(place.X, place.Y), bounds.Size, scale, picture.Sprite, i);
        }

        _frames.Add(frame);
    }

    private static Matrix3x2 ShiftOf(Transform part)
    {
        var shift = Matrix3x2.Identity;
        for (var at = part; at is not null; at = at.Parent) shift *= at.DrawnShift ?? Matrix3x2.Identity;
        return shift * (part.GameObject.Scene?.DrawnShift ?? Matrix3x2.Identity);
    }

    private readonly record struct Sight(Vector2 Place, Vector2 Size, Vector2 Scale, Sprite? Sprite, int Order)
    {
        public float Area => Size.x * Size.y;

        /// <summary>By more than their rims.</summary>
        public bool Overlaps(in Sight other) =>
            MathF.Abs(Place.x - other.Place.x) < (Size.x + other.Size.x) * 0.35f && MathF.Abs(Place.y - other.Place.y) < (Size.y + other.Size.y) * 0.35f;
    }
}
