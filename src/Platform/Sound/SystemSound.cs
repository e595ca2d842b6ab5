using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>The system's own device, of whatever system. It follows when the player plugs in another one.</summary>
public sealed unsafe class SystemSound : ISoundOutput
{
    private const int FrameSize = SoundDevice.Channels * sizeof(float);

    private readonly SDL_AudioStream* _stream;

    // What was written last: its end waits in store.
    private readonly float[] _written = new float[SoundDevice.Store * SoundDevice.Channels];

    /// <exception cref="SoundException">There is nothing to play on.</exception>
    public SystemSound()
    {
        if (OperatingSystem.IsLinux())
        {
            Silence();
            // Not the sound server, which is asked in another way.
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "pipewire,alsa"u8);
        }

        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "512"u8);
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) throw new SoundException(SDL_GetError());

        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = SoundDevice.Channels, freq = SoundDevice.Frequency };
        _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, null, 0);
        if (_stream == null)
        {
            var reason = SDL_GetError();
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            throw new SoundException(reason);
        }

        SDL_ResumeAudioStreamDevice(_stream);
    }

    /// <summary>For a device of another frequency each new start would click.</summary>
    public bool CanReplace
    {
        get
        {
            SDL_AudioSpec taken;
            return SDL_GetAudioStreamFormat(_stream, null, &taken) && taken.freq == SoundDevice.Frequency;
        }
    }

    public int CountStored() => SDL_GetAudioStreamQueued(_stream) is var bytes and >= 0 ? bytes / FrameSize : -1;

    public bool Write(ReadOnlySpan<float> samples, int replaced)
    {
        // The device takes nothing meanwhile.
        SDL_LockAudioStream(_stream);
        Remember(samples, replaced * SoundDevice.Channels);
        if (replaced > 0)
        {
            // Only the whole store can be taken back. What the device has taken since it was counted stays as it was.
            var waiting = (CountStored() - replaced) * SoundDevice.Channels + samples.Length;
            samples = _written.AsSpan(^Math.Max(waiting, 0)..);
            SDL_ClearAudioStream(_stream);
        }

        // When the store ran empty meanwhile, all that should have come in place of it is too late. The device is well.
        bool isTaken;
        fixed (float* start = samples) isTaken = samples.IsEmpty || SDL_PutAudioStreamData(_stream, (IntPtr)start, samples.Length * sizeof(float));
        SDL_UnlockAudioStream(_stream);
        return isTaken;
    }

    public void Rest(bool rests)
    {
        if (rests) SDL_PauseAudioStreamDevice(_stream);
        else SDL_ResumeAudioStreamDevice(_stream);
    }

    public void Dispose()
    {
        SDL_DestroyAudioStream(_stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    private void Remember(ReadOnlySpan<float> samples, int replaced)
    {
        var kept = _written.Length - samples.Length;
        _written.AsSpan(_written.Length - replaced - kept, kept).CopyTo(_written);
        samples.CopyTo(_written.AsSpan(kept));
    }

    /// <summary>Linux's sound library tells the console at length what the log says in one line.</summary>
    private static void Silence()
    {
        if (!NativeLibrary.TryLoad("libasound.so.2", out var library)) return;
        if (!NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var export)) return;

        ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void>, int>)export)(&WhenComplained);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void WhenComplained(byte* file, int line, byte* function, int code, byte* format)
    {
    }
}
