namespace Platform;

/// <summary>
/// One sound being played. The game sets what is wanted, the mixing thread moves it on; each writes its own fields only,
/// so that neither ever waits for the other.
/// </summary>
internal sealed class Voice(AudioClip clip, double startFrame, float delay)
{
    /// <summary>Gains are brought up to date this often; between, they move evenly.</summary>
    private const int Portion = 64;

    // Seconds that a change of loudness takes: a sound sets in sharply, ends softly and follows its source smoothly.
    private const float Attack = 0.001f;
    private const float Release = 0.002f;
    private const float Follow = 0.012f;
    private const float Inaudible = 0.0005f;

    private readonly float[] _samples = clip.Samples;
    private readonly int _channels = clip.Channels;
    private readonly int _frames = clip.Frames;
    private readonly int _frequency = clip.Frequency;

    private double _position = startFrame;
    private double _delay = delay;
    private double _jump = double.NaN;
    private float _left;
    private float _right;
    private float _sounded;
    private volatile bool _isOver;
    private volatile bool _isStopping;

    public AudioClip Clip { get; } = clip;

    /// <summary>Loudness on both sides, as the game wants it.</summary>
    public float Left;
    public float Right;
    public float Pitch = 1;
    public volatile bool Loops;

    public bool IsOver => _isOver;

    public int Frame => (int)Math.Min(Volatile.Read(ref _position), _frames);

    /// <summary>Fades out within a few milliseconds.</summary>
    public void Stop() => _isStopping = true;

    public void JumpTo(int frame) => Interlocked.Exchange(ref _jump, Math.Clamp(frame, 0, _frames));

    /// <summary>Lets time pass without being heard.</summary>
    public void Skip(double seconds)
    {
        if (_isStopping) _isOver = true;
        if (_isOver) return;

        TakeJump();
        var waited = Math.Min(seconds, _delay);
        _delay -= waited;
        _position += (seconds - waited) * _frequency * Rate();
        if (_position < _frames) return;

        if (Loops && _frames > 0) _position %= _frames;
        else _isOver = true;
    }

    /// <summary>Adds its sound to stereo samples. Runs on the mixing thread.</summary>
    public void Mix(Span<float> output, int frequency)
    {
        if (_isOver) return;

        TakeJump();
        if (_delay > 0)
        {
            var silent = (int)Math.Min(output.Length / 2, Math.Ceiling(_delay * frequency));
            _delay -= (double)silent / frequency;
            output = output[(silent * 2)..];
            if (_isStopping) _isOver = true;
        }

        while (output.Length > 0 && !_isOver)
        {
            var portion = output[..Math.Min(output.Length, Portion * 2)];
            MixPortion(portion, frequency);
            output = output[portion.Length..];
        }
    }

    private void MixPortion(Span<float> output, int frequency)
    {
        var step = (double)_frequency / frequency * Rate();
        var seconds = (float)(output.Length / 2) / frequency;
        // Clips that were cut off in full sound would click at their end.
        var ends = _isStopping || (!Loops && _position + 4 * Release * _frequency > _frames);
        var pace = ends ? Release : _sounded < 4 * Attack ? Attack : Follow;
        var share = 1 - MathF.Exp(-seconds / pace);
        var left = _left + ((ends ? 0 : Left) - _left) * share;
        var right = _right + ((ends ? 0 : Right) - _right) * share;
        _sounded += seconds;

        var position = _position;
        var leftStep = (left - _left) / (output.Length / 2);
        var rightStep = (right - _right) / (output.Length / 2);
        var second = _channels > 1 ? 1 : 0;
        for (var i = 0; i < output.Length; i += 2)
        {
            if (position >= _frames)
            {
                if (!Loops || _frames == 0)
                {
                    _isOver = true;
                    break;
                }

                position %= _frames;
            }

            var frame = (int)position;
            var next = frame + 1 < _frames ? frame + 1 : Loops ? 0 : frame;
            var between = (float)(position - frame);
            var a = frame * _channels;
            var b = next * _channels;
            _left += leftStep;
            _right += rightStep;
            output[i] += (_samples[a] + (_samples[b] - _samples[a]) * between) * _left;
            output[i + 1] += (_samples[a + second] + (_samples[b + second] - _samples[a + second]) * between) * _right;
            position += step;
        }

        Volatile.Write(ref _position, position);
        if (_isStopping && MathF.Max(_left, _right) < Inaudible) _isOver = true;
    }

    private void TakeJump()
    {
        var jump = Interlocked.Exchange(ref _jump, double.NaN);
        if (!double.IsNaN(jump)) _position = jump;
    }

    private double Rate() => Pitch > 0 ? Math.Min(Pitch, 16) : 0;
}
