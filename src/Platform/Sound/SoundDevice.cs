using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>Lets a stage be heard. Without a sound device, or when opening it fails, the stage stays silent.</summary>
public sealed unsafe class SoundDevice : IDisposable
{
    private const int Frequency = 48000;
    private const int Channels = 2;

    private readonly Stage _stage;
    private readonly float[] _buffer = new float[2048 * Channels];
    private GCHandle _self;
    private SDL_AudioStream* _stream;

    private SoundDevice(Stage stage) => _stage = stage;

    public bool IsOpen => _stream != null;

    /// <summary>Never fails: what is wrong stands in the log.</summary>
    public static SoundDevice Open(Stage stage)
    {
        var device = new SoundDevice(stage);
        try
        {
            device.Open();
        }
        catch (DllNotFoundException error)
        {
            Log.Warning($"There is no sound: {error.Message}");
        }

        return device;
    }

    public void Dispose()
    {
        if (_stream == null) return;

        // Waits for the last request to be answered.
        SDL_DestroyAudioStream(_stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        _stream = null;
        _stage.Sound.HasDevice = false;
        _self.Free();
    }

    private void Open()
    {
        SilenceSystem();
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            Log.Warning($"There is no sound: {SDL_GetError()}");
            return;
        }

        _self = GCHandle.Alloc(this);
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = Channels, freq = Frequency };
        _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &WhenAsked, GCHandle.ToIntPtr(_self));
        if (_stream == null)
        {
            Log.Warning($"There is no sound: {SDL_GetError()}");
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            _self.Free();
            return;
        }

        _stage.Sound.HasDevice = true;
        SDL_ResumeAudioStreamDevice(_stream);
    }

    /// <summary>Linux's sound library tells the console at length what the log says in one line.</summary>
    private static void SilenceSystem()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libasound.so.2", out var library)) return;
        if (!NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var export)) return;

        ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void>, int>)export)(&WhenComplained);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void WhenComplained(byte* file, int line, byte* function, int code, byte* format)
    {
    }

    /// <summary>The device's own thread wants more samples.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void WhenAsked(IntPtr self, SDL_AudioStream* stream, int wanted, int total)
    {
        if (GCHandle.FromIntPtr(self).Target is not SoundDevice device) return;

        var left = wanted / (sizeof(float) * Channels) * Channels;
        while (left > 0)
        {
            var samples = device._buffer.AsSpan(0, Math.Min(left, device._buffer.Length));
            device._stage.Sound.Mix(samples, Frequency, device._stage.Device.IsPaused);
            fixed (float* start = samples) SDL_PutAudioStreamData(stream, (IntPtr)start, samples.Length * sizeof(float));
            left -= samples.Length;
        }
    }
}
