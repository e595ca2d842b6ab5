/*
 * Renders a sound channel by channel: its voices are added into one buffer, then come the room's
 * echo and the filter against rumble. A loop is rendered as two rounds, of which the second is
 * kept; any other sound is cut and faded at its ends instead. Volume comes last and over the
 * channels together, since it is measured on the finished samples. Phases, filters and noise are
 * made anew for each voice and channel, so no voice disturbs another.
 */
namespace WorldBuilder.Sounds;

/// <summary>Turns a sound's voices into samples, soft at both ends and never too loud.</summary>
public static class Synthesizer
{
    /// <summary>How loud a sound of volume 1 is heard, in LUFS.</summary>
    public const double FullLoudness = -16;

    /// <summary>No sample of any sound is higher: -6 dB, so that two together still do not clip.</summary>
    public const double Peak = 0.5;

    private const double Silence = 0.0006;
    private const double StartFade = 0.002;
    private const double EndFade = 0.02;

    /// <summary>One array of samples for each channel.</summary>
    public static double[][] Render(Sound sound)
    {
        var channels = new double[sound.Channels][];
        for (var channel = 0; channel < channels.Length; channel++)
        {
            var samples = new double[Length(sound)];
            foreach (var (voice, seed) in Played(sound))
                Play(voice, samples, Side(voice.Pan, channel, channels.Length), new Noise(seed, sound.Loop));
            if (sound.Room > 0) Room.Add(samples, sound.Room, channel);
            RemoveRumble(samples);
            channels[channel] = sound.Loop is null ? samples : samples[^(samples.Length / 2)..];
        }
        if (sound.Loop is null) SoftenEnds(channels);
        SetVolume(channels, sound.Volume);
        return channels;
    }

    /// <summary>
    /// A loop is played twice and its second round kept: there the tails of the first are heard,
    /// as they will be each time it starts again.
    /// </summary>
    private static IEnumerable<(Voice Voice, int Seed)> Played(Sound sound)
    {
        for (var seed = 0; seed < sound.Voices.Length; seed++)
        {
            var voice = sound.Voices[seed];
            if (sound.Loop is { } loop)
            {
                if (voice.Length >= loop)
                {
                    // As long as the loop or longer: one voice sounds through both rounds, without
                    // an attack or a fade that would be heard at the seam.
                    yield return (InStep(voice, loop) with { Start = 0, Length = 2 * loop, Attack = 0, Fade = 0, Holds = true }, seed);
                    continue;
                }
                // The copy for the second round is cut at the buffer's end, while the first
                // round's spills over. In a loop of 2 s, a voice from 1.5 to 2.5 s is heard in the
                // first half second of what is kept.
                yield return (voice with { Start = voice.Start + loop }, seed);
            }
            yield return (voice, seed);
        }
    }

    /// <summary>Full waves only, so that the end of a loop meets its start.</summary>
    private static Voice InStep(Voice voice, double loop)
    {
        // At least one wave in each loop. 440.3 Hz over 2 s is 880.6 waves, rounded to 881, which
        // gives 440.5 Hz.
        double Fit(double frequency) => Math.Max(1, Math.Round(frequency * loop)) / loop;
        // Glides stay at their first value, or the second round would end elsewhere than it began.
        return voice with
        {
            Pitch = new Glide(Fit(voice.Pitch.At(0))),
            Low = voice.Low is null ? null : new Glide(voice.Low.At(0)),
            High = voice.High is null ? null : new Glide(voice.High.At(0)),
            Vibrato = [Fit(voice.Vibrato[0]), voice.Vibrato[1]],
            Tremolo = [Fit(voice.Tremolo[0]), voice.Tremolo[1]],
        };
    }

    private static int Length(Sound sound)
    {
        // The tail is added only without a loop, as ?? binds weaker than +.
        var seconds = sound.Loop * 2 ?? sound.Voices.Max(voice => voice.Start + voice.Length) + (sound.Room > 0 ? Room.Tail : 0);
        // Even, so that a loop splits into two equal rounds.
        return (int)(seconds * Sound.Rate) / 2 * 2;
    }

    /// <summary>
    /// The squares of both sides add up to 1, so a voice keeps its power wherever it stands: a pan
    /// of 0 gives 0.71 on each side, -1 gives 1 left and 0 right.
    /// </summary>
    private static double Side(double pan, int channel, int channels)
        => channels == 1 ? 1 : Math.Sqrt(Math.Clamp(channel == 0 ? 1 - pan : 1 + pan, 0, 2) / 2);

    private static void Play(Voice voice, double[] samples, double volume, Noise noise)
    {
        var start = (int)(voice.Start * Sound.Rate);
        // Negative when a voice starts after the end of the buffer; then the loop below does not
        // run.
        var count = Math.Min((int)(voice.Length * Sound.Rate), samples.Length - start);
        var overtones = voice.Wave.Overtones();
        var phases = new double[Math.Max(1, overtones.Length)];
        Filter low = new(), high = new();
        var mouth = voice.Mouth is null ? null : new Mouth(voice.Mouth, voice.MouthSize);
        for (var i = 0; i < count; i++)
        {
            var time = (double)i / Sound.Rate;
            var way = time / voice.Length;
            var wobble = voice.Vibrato[1] * Math.Sin(Math.Tau * voice.Vibrato[0] * time);
            // Waves per sample: 441 Hz is 0.01. Phases add up these steps, so that a gliding pitch
            // makes no jump.
            var step = voice.Pitch.At(way) * (wobble == 0 ? 1 : Math.Pow(2, wobble / 12)) / Sound.Rate;

            // Struck waves must be caught before the last case, as Wave.At throws for them.
            var value = voice.Wave switch
            {
                Wave.Noise => noise.Hiss(start + i),
                Wave.Rumble => noise.Rumble(start + i),
                _ when overtones.Length > 0 => Strike(overtones, phases, step, way),
                _ => voice.Wave.At(phases[0] = (phases[0] + step) % 1, step),
            };
            if (mouth is not null) value = mouth.Shape(value, way);
            if (voice.Low is not null) value = low.Low(value, voice.Low.At(way));
            if (voice.High is not null) value = high.High(value, voice.High.At(way));
            // Swings between 1 and 1 minus the depth, beginning at 1.
            var breath = 1 - voice.Tremolo[1] * (0.5 - 0.5 * Math.Cos(Math.Tau * voice.Tremolo[0] * time));
            samples[start + i] += value * Fullness(voice, time) * breath * voice.Volume * volume;
        }
    }

    /// <summary>
    /// A haste of 1 dies away with the voice alone; a haste of 2 is down to a further e^-4, about
    /// 0.02, at its end.
    /// </summary>
    private static double Strike(Overtone[] overtones, double[] phases, double step, double way)
    {
        var sum = 0.0;
        for (var i = 0; i < overtones.Length; i++)
        {
            var tone = overtones[i];
            phases[i] = (phases[i] + step * tone.Ratio) % 1;
            // Tones above half the rate would fold back as false lower ones. The phase of a tone
            // left out still runs on, so that it can return in step.
            if (step * tone.Ratio < 0.45)
                sum += tone.Volume * Math.Exp(-4 * way * (tone.Haste - 1)) * Math.Sin(phases[i] * Math.Tau);
        }
        return sum;
    }

    private static double Fullness(Voice voice, double time)
    {
        // A struck voice is down to e^-5.5, about 0.004, at its end.
        var loudness = voice.Holds ? 1 : Math.Exp(-5.5 * time / voice.Length);
        if (time < voice.Attack) loudness *= Soft(time / voice.Attack);
        var left = voice.Length - time;
        return left < voice.Fade ? loudness * Soft(left / voice.Fade) : loudness;
    }

    private static double Soft(double way) => 0.5 - 0.5 * Math.Cos(Math.PI * Math.Clamp(way, 0, 1));

    /// <summary>Takes away what is too low to hear, which would only push speakers about.</summary>
    private static void RemoveRumble(double[] samples)
    {
        var filter = new Filter();
        for (var i = 0; i < samples.Length; i++) samples[i] = filter.High(samples[i], 30);
    }

    /// <summary>Cuts the silent rest and lets sound begin and end at nothing, so that neither end clicks.</summary>
    private static void SoftenEnds(double[][] channels)
    {
        var loudest = Loudest(channels);
        // One end for both channels keeps them equally long.
        var end = channels.Max(samples => Array.FindLastIndex(samples, sample => Math.Abs(sample) > Silence * loudest)) + 1;
        // In a very short sound the fade takes no more than its second half.
        int rise = (int)(StartFade * Sound.Rate), fall = Math.Min(end / 2, (int)(EndFade * Sound.Rate));
        for (var channel = 0; channel < channels.Length; channel++)
        {
            var samples = channels[channel][..end];
            for (var i = 0; i < Math.Min(rise, end); i++) samples[i] *= Soft((double)i / rise);
            for (var i = 0; i < fall; i++) samples[end - 1 - i] *= Soft((double)i / fall);
            channels[channel] = samples;
        }
    }

    /// <summary>Sounds of the same volume are heard alike, whatever they are made of.</summary>
    private static void SetVolume(double[][] channels, double volume)
    {
        var loudest = Loudest(channels);
        if (loudest == 0) return;
        // Loudness is in decibels: a sound 6 too quiet has its samples about doubled.
        var gain = volume * Math.Pow(10, (FullLoudness - Loudness.Measure(channels)) / 20);
        // A short, sharp sound may meet this bound first and stay quieter than asked: with a
        // loudest sample of 0.8, the gain is at most 0.625.
        gain = Math.Min(gain, Peak / loudest);
        foreach (var samples in channels)
            for (var i = 0; i < samples.Length; i++) samples[i] *= gain;
    }

    private static double Loudest(double[][] channels) => channels.Max(samples => samples.Max(Math.Abs));
}
