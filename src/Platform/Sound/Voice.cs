using Floats2 = System.Numerics.Vector2;

namespace Platform;

/// <summary>
/// One sound being played. The game sets what is wanted, the mixing thread moves it on; each writes its own fields only,
/// so that neither ever waits for the other. It is mixed ahead of being heard, and again from there when something else is wanted.
/// </summary>
internal sealed class Voice(AudioClip clip, double startFrame, float delay)
{
    /// <summary>Gains are brought up to date after so many frames; between, they move evenly.</summary>
    public const int Portion = 64;

    // Seconds that a change of loudness takes: a sound sets in sharply, ends softly and follows its source smoothly.
    private const float Attack = 0.001f;
    private const float Release = 0.002f;
    private const float Follow = 0.012f;
    private const float Inaudible = 0.0005f;

    private readonly float[] _samples = clip.Samples;
    private readonly int _channels = clip.Channels;
    private readonly int _frames = clip.Frames;
    private readonly int _frequency = clip.Frequency;

    private Moment _heard = new() { Position = startFrame, Delay = delay };
    private Moment _mixed;
    private Wish? _wish;
    private double _jump = double.NaN;
    private volatile bool _isStopping;

    public AudioClip Clip { get; } = clip;

    /// <summary>Loudness on both sides, as the game wants it.</summary>
    public float Left;
    public float Right;
    public float Pitch = 1;
    public volatile bool Loops;

    public bool IsOver => Volatile.Read(ref _heard.IsOver);

    public int Frame => (int)Math.Min(Volatile.Read(ref _heard.Position), _frames);

    /// <summary>Fades out within a few milliseconds.</summary>
    public void Stop() => _isStopping = true;

    public void JumpTo(int frame) => Interlocked.Exchange(ref _jump, Math.Clamp(frame, 0, _frames));

    /// <summary>Lets time pass without being heard.</summary>
    public void Skip(double seconds)
    {
        if (_isStopping) _heard.IsOver = true;
        if (_heard.IsOver) return;

        TakeJump();
        var waited = Math.Min(seconds, _heard.Delay);
        _heard.Delay -= waited;
        _heard.Position += (seconds - waited) * _frequency * Rate(Pitch);
        if (_heard.Position < _frames) return;

        if (Loops && _frames > 0) _heard.Position %= _frames;
        else _heard.IsOver = true;
    }

    /// <summary>True when something else is wanted since the last time. Runs on the mixing thread, as all that follows.</summary>
    public bool TakeWish(Voice?[] all)
    {
        var (left, right) = ShareAmong(all);
        var wish = new Wish(left, right, Pitch, Loops, _isStopping);
        if (!TakeJump() && wish == _wish) return false;

        _wish = wish;
        return true;
    }

    /// <summary>All that was mixed is heard.</summary>
    public void Settle()
    {
        if (_wish is not null) _heard = _mixed;
    }

    /// <summary>What was mixed and is not heard yet is forgotten.</summary>
    public void StartAgain() => _mixed = _heard;

    /// <summary>Adds its sound to stereo samples, at most a portion: what comes next to be mixed, or to be heard.</summary>
    public void Mix(Span<float> output, int frequency, bool isHeard)
    {
        // It has come in the middle of a turn.
        if (_wish is not { } wish) return;

        ref var now = ref isHeard ? ref _heard : ref _mixed;
        if (now.IsOver) return;

        if (now.Delay > 0)
        {
            var silent = (int)Math.Min(output.Length / 2, Math.Ceiling(now.Delay * frequency));
            now.Delay -= (double)silent / frequency;
            output = output[(silent * 2)..];
            if (wish.Stops) now.IsOver = true;
        }

        if (output.Length > 0 && !now.IsOver) Mix(output, frequency, wish, ref now);
    }

    private void Mix(Span<float> output, int frequency, in Wish wish, ref Moment now)
    {
        var step = (double)_frequency / frequency * Rate(wish.Pitch);
        var seconds = (float)(output.Length / 2) / frequency;
        // Clips that were cut off in full sound would click at their end.
        var ends = wish.Stops || (!wish.Loops && now.Position + 4 * Release * _frequency > _frames);
        var pace = ends ? Release : now.Sounded < 4 * Attack ? Attack : Follow;
        var share = 1 - MathF.Exp(-seconds / pace);
        var (left, right) = (now.Left, now.Right);
        now.Left += ((ends ? 0 : wish.Left) - left) * share;
        now.Right += ((ends ? 0 : wish.Right) - right) * share;
        now.Sounded += seconds;

        var position = now.Position;
        var leftStep = (now.Left - left) / (output.Length / 2);
        var rightStep = (now.Right - right) / (output.Length / 2);
        var second = _channels > 1 ? 1 : 0;
        for (var i = 0; i < output.Length; i += 2)
        {
            if (position >= _frames)
            {
                if (!wish.Loops || _frames == 0)
                {
                    now.IsOver = true;
                    break;
                }

                position %= _frames;
            }

            var frame = (int)position;
            var next = frame + 1 < _frames ? frame + 1 : wish.Loops ? 0 : frame;
            var between = (float)(position - frame);
            var a = frame * _channels;
            var b = next * _channels;
            left += leftStep;
            right += rightStep;
            output[i] += (_samples[a] + (_samples[b] - _samples[a]) * between) * left;
            output[i + 1] += (_samples[a + second] + (_samples[b + second] - _samples[a + second]) * between) * right;
            position += step;
        }

        Volatile.Write(ref now.Position, position);
        if (wish.Stops && MathF.Max(now.Left, now.Right) < Inaudible) now.IsOver = true;
    }

    /// <summary>
    /// Equal waves add up fully, and a sound that sets in many times at once would be a shout: together they are as loud as so many
    /// different ones. Loops meet only by chance, and stay as they are.
    /// </summary>
    private (float Left, float Right) ShareAmong(Voice?[] all)
    {
        if (Loops) return (Left, Right);

        var (twins, sum, power) = (0, Floats2.Zero, Floats2.Zero);
        foreach (var voice in all)
        {
            if (voice is null || !IsInStepWith(voice)) continue;

            var loudness = new Floats2(voice.Left, voice.Right);
            sum += loudness;
            power += loudness * loudness;
            twins++;
        }

        if (twins < 2) return (Left, Right);

        var share = Floats2.SquareRoot(power) / Floats2.Max(sum, new Floats2(Inaudible));
        return (Left * share.X, Right * share.Y);
    }

    private bool IsInStepWith(Voice other) =>
        other._samples == _samples && other._heard.Position == _heard.Position && other._heard.Delay == _heard.Delay && other.Pitch == Pitch
        && !other.Loops && !other._isStopping && !other.IsOver;

    private bool TakeJump()
    {
        var jump = Interlocked.Exchange(ref _jump, double.NaN);
        if (double.IsNaN(jump)) return false;

        _heard.Position = jump;
        return true;
    }

    private static double Rate(float pitch) => pitch > 0 ? Math.Min(pitch, 16) : 0;

    private readonly record struct Wish(float Left, float Right, float Pitch, bool Loops, bool Stops);

    /// <summary>How far it is.</summary>
    private struct Moment
    {
        public double Position;
        public double Delay;
        public float Left;
        public float Right;
        public float Sounded;
        public bool IsOver;
    }
}
