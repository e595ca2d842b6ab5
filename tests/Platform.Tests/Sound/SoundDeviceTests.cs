/*
 * Tests how a SoundDevice feeds, loses, replaces and closes its output. A Loudspeaker plays the
 * part of the hardware: Open makes one when the device asks, and _opened keeps them in order so
 * that a test can look into them or make them fail. WaitUntil drives both sides, since each turn
 * runs a frame of the stage and lets the newest speaker play one step. The device calls the
 * speaker from another thread, so a test sets a state and then waits for the outcome.
 */
using System.Diagnostics;
using SDL;

namespace Platform.Tests.Sound;

public sealed class SoundDeviceTests : IDisposable
{
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(10);

    private readonly Stage _stage = new();
    private readonly List<Loudspeaker> _opened = [];

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Sound_comes_with_the_first_device_and_back_with_the_next_one()
    {
        var radio = Play(loops: true);
        var tries = 0;
        using var device = new SoundDevice(_stage, () => ++tries == 1 ? throw new SoundException("nothing is plugged in") : Open(), Open);
        WaitUntil(() => _opened is [{ IsHeard: true }]);
        _opened[0].IsGone = true;
        // Exactly two speakers: the lost one has to be closed and not merely left, and no third
        // one may be opened.
        WaitUntil(() => _opened is [{ IsClosed: true }, { IsHeard: true }]);
        Assert.True(radio.IsPlaying);
    }

    [Fact]
    public void Without_a_device_sounds_end_all_the_same()
    {
        var told = Complaints.Expect("nothing is plugged in");
        var radio = Play(loops: false);
        using var device = new SoundDevice(_stage, static () => throw new SoundException("nothing is plugged in"));
        WaitUntil(() => told.Count > 0 && !radio.IsPlaying);
    }

    [Fact]
    public void No_sounds_pile_up_before_a_device_that_takes_none()
    {
        var radio = Play(loops: true);
        using var device = new SoundDevice(_stage, Open);
        WaitUntil(() => _opened is [{ IsHeard: true }]);
        _opened[0].IsStuck = true;
        var tap = Play(loops: false);
        WaitUntil(() => !tap.IsPlaying);

        (_opened[0].IsStuck, _opened[0].IsHeard) = (false, false);
        // IsHeard was cleared, so only a new write that is not silent sets it. One entry in the
        // list shows that the same speaker went on.
        WaitUntil(() => _opened is [{ IsHeard: true }]);
        Assert.True(radio.IsPlaying);
    }

    [Fact]
    public void A_store_that_runs_empty_before_others_take_its_place_is_no_failure()
    {
        // Takes sounds as a real device does, and plays them to nobody.
        SDL3.SDL_SetHintWithPriority(SDL3.SDL_HINT_AUDIO_DRIVER, "dummy"u8, SDL_HintPriority.SDL_HINT_OVERRIDE);
        using var device = new SystemSound();
        var samples = new float[1000 * SoundDevice.Channels];
        Assert.True(device.Write(samples, 0));
        Assert.True(SpinWait.SpinUntil(() => device.CountStored() == 0, s_patience));
        // None of the 1000 frames is left to replace by now, and the write must still succeed.
        Assert.True(device.Write(samples, 1000));
        Assert.True(device.Write(samples, 0));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void No_end_waits_for_a_device_that_hangs(bool hangsAtTheEnd)
    {
        Play(loops: true);
        var never = new ManualResetEventSlim();
        var device = new SoundDevice(_stage, Open);
        WaitUntil(() => _opened is [{ IsHeard: true }]);
        (_opened[0].Hang, _opened[0].HangsAtTheEnd) = (never, hangsAtTheEnd);
        // Without this the device could be disposed of before its thread is stuck inside Write,
        // and that case would go untested.
        if (!hangsAtTheEnd) WaitUntil(() => _opened[0].IsHanging);

        var clock = Stopwatch.StartNew();
        device.Dispose();
        Assert.InRange(clock.Elapsed.TotalSeconds, 0, 3);
        never.Set();
    }

    [Fact]
    public void Long_before_it_is_heard_sound_is_in_store_and_yet_follows_the_game_at_once_and_without_a_click()
    {
        var radio = Play(loops: true);
        using var device = new SoundDevice(_stage, Open);
        WaitUntil(() => _opened is [{ Stored: > 0.25 }]);
        var speaker = _opened[0];
        for (var i = 0; i < 12; i++)
        {
            radio.Volume = i % 2 == 0 ? 0.2f : 1;
            var told = speaker.Now;
            // After 0.15 seconds the sample at 0.1 has been played and can no longer be replaced.
            WaitUntil(() => speaker.Now > told + 0.15);
            // The clip's level is 0.5, so 0.1 or 0.5 is expected. With this much in store, that
            // only holds if stored samples are replaced after a change of volume.
            Assert.InRange(speaker.LoudnessAt(told + 0.1), radio.Volume * 0.5f - 0.01f, radio.Volume * 0.5f + 0.01f);
        }

        Assert.InRange(speaker.Stored, 0.2, 0.31);
        // From 0.5 to 0.1 in one sample would be a step of 0.4. The lower bound makes sure that
        // the level moved at all.
        Assert.InRange(speaker.LargestStep, 0.0001f, 0.03f);
    }

    [Fact]
    public void A_game_that_is_paused_leaves_the_device_at_rest()
    {
        var radio = Play(loops: true);
        using var device = new SoundDevice(_stage, Open);
        WaitUntil(() => _opened is [{ IsHeard: true }]);
        _stage.Device.Pause();
        WaitUntil(() => _opened[0].Rests);

        _opened[0].IsHeard = false;
        _stage.Device.Resume();
        WaitUntil(() => _opened is [{ IsHeard: true, Rests: false }]);
        Assert.True(radio.IsPlaying);
    }

    [Fact]
    public void A_way_that_ends_while_the_game_is_paused_is_open_again_before_it_plays_on()
    {
        Play(loops: true);
        using var device = new SoundDevice(_stage, Open);
        WaitUntil(() => _opened is [{ IsHeard: true }]);
        _stage.Device.Pause();
        WaitUntil(() => _opened[0].Rests);
        _opened[0].IsGone = true;
        WaitUntil(() => _opened is [{ IsClosed: true }, { Rests: true, IsHeard: false }]);

        _stage.Device.Resume();
        WaitUntil(() => _opened is [_, { IsHeard: true, Rests: false }]);
    }

    private Loudspeaker Open()
    {
        _opened.Add(new Loudspeaker());
        return _opened[^1];
    }

    private AudioSource Play(bool loops)
    {
        var radio = new GameObject("radio").Add<AudioSource>();
        radio.Clip = new AudioClip("level", 800, 1, 8000);
        // One level throughout has no seam where it loops, so a step in what is heard comes from
        // elsewhere.
        radio.Clip.Write(Enumerable.Repeat(0.5f, radio.Clip.Frames).ToArray());
        radio.Loops = loops;
        radio.Play();
        return radio;
    }

    /// <summary>
    /// Game time moves by 1/30 second a turn, whatever the clock says. The clock only ends a
    /// hopeless wait, by a failed assertion after 10 seconds.
    /// </summary>
    private void WaitUntil(Func<bool> isSo)
    {
        for (var clock = Stopwatch.StartNew(); !isSo(); Thread.Sleep(5))
        {
            Assert.InRange(clock.Elapsed, TimeSpan.Zero, s_patience);
            _stage.RunFrame(1 / 30f);
            if (_opened is [.., { } speaker]) speaker.PlayOn();
        }
    }

    /// <summary>
    /// Plays to nobody, a little after each frame of the test. It goes by no clock, and waits until it is asked what is in store: else
    /// it would run empty whenever a busy computer holds up the test or the sound.
    /// </summary>
    private sealed class Loudspeaker : ISoundOutput
    {
        /// <summary>
        /// Five milliseconds, so 0.15 seconds of playing take at least 30 turns of WaitUntil.
        /// </summary>
        private const int Step = SoundDevice.Frequency / 200;

        /// <summary>
        /// The left side of all that was written, played or not; the index is the sample's number
        /// since the start. The first _played of them are out, the rest is in store.
        /// </summary>
        private readonly List<float> _left = [];
        private volatile int _played;
        private volatile bool _mayPlay;

        public volatile bool IsGone;
        public volatile bool IsStuck;
        public volatile bool IsHeard;
        public volatile bool IsClosed;
        public volatile bool IsHanging;
        public volatile bool Rests;
        public volatile bool HangsAtTheEnd;
        public volatile ManualResetEventSlim? Hang;

        public bool CanReplace => true;

        /// <summary>Seconds since its start.</summary>
        public double Now => (double)_played / SoundDevice.Frequency;

        public double Stored
        {
            get
            {
                lock (_left) return (double)(_left.Count - _played) / SoundDevice.Frequency;
            }
        }

        public float LargestStep
        {
            get
            {
                // Sets each sample against the next. The first tenth of a second is left out, and
                // at least two samples must follow it, or Max throws.
                lock (_left) return _left.Skip(SoundDevice.Frequency / 10).Zip(_left.Skip(SoundDevice.Frequency / 10 + 1), static (a, b) => MathF.Abs(a - b)).Max();
            }
        }

        public float LoudnessAt(double time)
        {
            lock (_left) return _left[(int)(time * SoundDevice.Frequency)];
        }

        public void PlayOn() => _mayPlay = true;

        public int CountStored()
        {
            // The caller is told the count from before the step below, so up to Step of these
            // samples may already be played when it hears of them.
            var stored = _left.Count - _played;

            // Right after the count, so that what is written next comes late.
            if (_mayPlay && !IsStuck)
            {
                lock (_left)
                {
                    // While there is nothing to play, it is silent.
                    while (_left.Count < _played + Step) _left.Add(0);
                    _played += Step;
                }
            }

            _mayPlay = false;
            return IsGone ? -1 : stored;
        }

        public bool Write(ReadOnlySpan<float> samples, int replaced)
        {
            if (!HangsAtTheEnd) WaitForEver();
            IsHeard |= samples.ContainsAnyExcept(0);
            lock (_left)
            {
                // Played samples cannot be taken back. A caller that replaces all that CountStored
                // told it of fails here if a step was played meanwhile.
                Assert.InRange(replaced, 0, _left.Count - _played);
                _left.RemoveRange(_left.Count - replaced, replaced);
                // The argument replaced counts frames, while samples holds one value for each
                // channel; the first of each frame is kept.
                for (var i = 0; i < samples.Length; i += SoundDevice.Channels) _left.Add(samples[i]);
            }

            return !IsGone;
        }

        public void Rest(bool rests) => Rests = rests;

        public void Dispose()
        {
            WaitForEver();
            IsClosed = true;
        }

        private void WaitForEver()
        {
            if (Hang is not { } never) return;

            IsHanging = true;
            never.Wait();
        }
    }
}
