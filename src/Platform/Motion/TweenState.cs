/*
 * Carries one tween from its start through delay, steps and loops to its end. Start sets the clock
 * times, Advance moves it on, and the first step settles start value, end angles and length in
 * FindStart before anything is shown. Each step turns the time into a share of one pass, eases it,
 * asks TweenWays for the value, writes it and then tells the listeners. Completing and killing
 * both finish in End, which runs once per use; Clear must come between that and the next Start,
 * which leaves most options as they are.
 */
using Floats4 = System.Numerics.Vector4;

namespace Platform;

/// <summary>One running tween. Serves again for another one after its end; <see cref="Use"/> tells old handles apart.</summary>
internal sealed class TweenState
{
    public TweenCourse Course;
    public TweenCallback? Stepped;
    public TweenCallback? Completed;
    public TweenCallback? Ended;
    public int Loops = 1;
    public float Speed;
    public bool IsLate;

    /// <summary>The next tween of the same target.</summary>
    public TweenState? Next;

    private TweenProperty _property = TweenProperty.Number;
    private Action<float>? _change;
    private AnimationCurve? _curve;
    private Ease _ease;
    private float _strength;
    private float _seconds;
    private double _started;
    private double _begin;
    private bool _hasStart;
    private bool _isCompleting;
    private bool _isOver = true;

    public int Use { get; private set; }

    /// <summary>Grows from tween to tween of a stage.</summary>
    public long Serial { get; private set; }

    public Component? Target { get; private set; }

    public float Delay { get; private set; }

    public TweenedParts Parts => _property.Parts;

    public bool IsRunning => !_isOver && !HasLostTarget;

    public bool IsOver => _isOver;

    /// <summary>
    /// A tween without a target never counts as lost. One whose target is destroyed stops running
    /// at once but is not over until End is called.
    /// </summary>
    public bool HasLostTarget => Target is { IsDestroyed: true };

    /// <summary>It has written no value yet.</summary>
    public bool IsFresh { get; private set; }

    public float Elapsed
    {
        get
        {
            var elapsed = Math.Max(0, Now - _begin);
            return (float)(Loops < 0 ? elapsed : Math.Min(elapsed, _seconds * (double)Loops));
        }
    }

    private static double Now => Stage.Current.Clock.Seconds;

    public void Start(long serial, Component? target, TweenProperty property, float seconds, Action<float>? change)
    {
        Serial = serial;
        Target = target;
        _property = property;
        _change = change;
        // MathF.Max would pass NaN on, so it is caught first; negative lengths become 0.
        _seconds = float.IsNaN(seconds) ? 0 : MathF.Max(seconds, 0);
        _started = _begin = Now;
        _ease = Ease.OutQuad;
        IsFresh = true;
        _isOver = false;
    }

    public void SetEase(Ease ease, float strength)
    {
        _curve = null;
        _ease = ease;
        _strength = strength;
    }

    public void SetEase(AnimationCurve curve) => _curve = curve;

    public void SetDelay(float seconds)
    {
        Delay = MathF.Max(seconds, 0);
        // Counts from the start, so a later call replaces the delay instead of adding to it:
        // started at 10, delays of 2 and then 3 give 13. It also undoes an earlier PlayFrom.
        _begin = _started + Delay;
    }

    public void SetFrom(Floats4 value)
    {
        if (Course.Way == TweenWay.Punch && Target is not null)
        {
            // The punch still rests where the target is now; the distance to the given value goes
            // into Left, which fades out. With rest 1 and value 1.5, Left is 0.5, and half of it
            // remains after an eighth of the time.
            KeepStart(_property.Read(Target));
            Course.Left = value - Course.From;
        }
        else
        {
            KeepStart(value);
        }

        Write(value);
    }

    /// <summary>Swings about a value that it does not read itself.</summary>
    public void KeepStart(Floats4 value)
    {
        Course.From = value;
        _hasStart = true;
    }

    public void PlayFrom(float seconds) => _begin = Now - Math.Max(seconds, 0);

    /// <summary>Where a thing rests that is being punched or shaken.</summary>
    public bool TryGetRest(TweenProperty property, out Floats4 rest)
    {
        rest = Course.From;
        return Course.Way.ComesBack() && !IsFresh && ReferenceEquals(_property, property);
    }

    /// <summary>
    /// With a speed, the real length is unknown until FindStart, so only the delay counts.
    /// </summary>
    public bool IsDueAt(double now) => now >= _begin + (Speed == 0 ? _seconds : 0) - Clock.Tolerance;

    public void Advance(double now)
    {
        if (now < _begin - Clock.Tolerance) return;

        // Must come before the end is tested, because a speed changes the length in here.
        FindStart();
        var elapsed = Math.Max(0, now - _begin);
        if (Loops >= 0 && elapsed >= _seconds * (double)Loops - Clock.Tolerance)
        {
            Complete();
            return;
        }

        // An endless tween without length stays at its end.
        ShowAndTell(_seconds <= 0 ? 1 : (float)(elapsed / _seconds % 1));
    }

    public void Kill(bool complete)
    {
        if (complete && Loops >= 0)
        {
            FindStart();
            Complete();
        }
        else
        {
            End(completed: false);
        }
    }

    public void End(bool completed)
    {
        if (_isOver) return;

        // Set before any callback runs, so a Kill from within one does nothing. Ended is read only
        // after the Completed callbacks have run, so Clear must wait until both are told.
        _isOver = true;
        Stage.Current.Tweens.Leave(this);
        if (completed) Tell(Completed);
        Tell(Ended);
    }

    /// <summary>Forgets everything, ready for the next tween.</summary>
    public void Clear()
    {
        Use++;
        Course = default;
        Stepped = Completed = Ended = null;
        Loops = 1;
        Speed = _strength = Delay = 0;
        IsLate = _hasStart = false;
        Target = null;
        _change = null;
        _curve = null;
    }

    private void FindStart()
    {
        if (!IsFresh) return;

        IsFresh = false;
        if (!_hasStart && Target is not null && _change is null) Course.From = _property.Read(Target);
        // Has to precede the length: from 350 to 10 degrees the end becomes 370, so the way is 20
        // and takes half a second at a speed of 40.
        if (Course.Way == TweenWay.ShortestTurn) Course.To = TweenWays.Nearest(Course.From, Course.To);
        if (Speed != 0) _seconds = Speed > 0 ? TweenWays.LengthOf(Course) / Speed : 0;
    }

    private void Complete()
    {
        // Whoever hears of its last step may ask for its end once more.
        if (_isCompleting) return;

        _isCompleting = true;
        try
        {
            ShowAndTell(1);
        }
        finally
        {
            // Reset even when a write throws, or the tween could never complete afterwards.
            _isCompleting = false;
        }

        End(completed: true);
    }

    private void ShowAndTell(float time)
    {
        var eased = _curve?.Evaluate(time) ?? Eases.At(_ease, time, _strength);
        Write(TweenWays.At(Course, time, eased));
        // The write may run a listener's code that kills this tween; then no step is told.
        if (!_isOver) Tell(Stepped);
    }

    private void Write(Floats4 value)
    {
        if (_change is not null) _change(value.X);
        else _property.Write(Target, value);
    }

    /// <summary>An error of one listener must not keep the others from hearing, the tween from ending or the frame from going on.</summary>
    private void Tell(TweenCallback? callbacks)
    {
        // Goes through the list as it was when passed in; callbacks taken off meanwhile count from
        // the next raise. Null gives no rounds.
        foreach (var callback in Delegate.EnumerateInvocationList(callbacks))
        {
            try
            {
                callback();
            }
            catch (Exception error)
            {
                Log.Error(error, Target);
            }
        }
    }
}
