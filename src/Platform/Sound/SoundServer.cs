using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// The sound server of a Linux desktop, which may end and start again while the game runs. The window library's own way there
/// never returns once the server has gone.
/// </summary>
internal sealed unsafe partial class SoundServer : ISoundOutput
{
    private const string Library = "libpulse-simple.so.0";

    private const int Playback = 1;
    private const int Floats = 5;

    // It would take so much at once, but does not get it in the usual case: see SoundDevice.
    private const double Room = 0.4;

    // What the server passes on to its device in one go.
    private const double Portion = 0.02;

    private const double Silence = 0.35;

    private readonly IntPtr _connection;

    /// <param name="name">What the desktop's volume control calls it.</param>
    /// <exception cref="SoundException">The server is not there, or has nothing to play on.</exception>
    /// <exception cref="DllNotFoundException">This system has none.</exception>
    public SoundServer(string name)
    {
        var format = new Format { Kind = Floats, Rate = SoundDevice.Frequency, Channels = SoundDevice.Channels };

        // The device's share is half of what the room has beyond two requests.
        var buffer = new Buffer
        {
            Most = uint.MaxValue, Room = Bytes(Room), Start = Bytes(Portion / 2), Request = Bytes(Room / 2 - Portion), Fragment = uint.MaxValue,
        };
        _connection = Connect(null, name, Playback, null, name, format, null, buffer, out var error);
        if (_connection == 0) throw new SoundException(Marshal.PtrToStringUTF8(Explain(error)));

        // What the server says of the delay is wrong until it has played for a while.
        Write(new float[(int)(Silence * SoundDevice.Frequency) * SoundDevice.Channels]);
    }

    public double Delay
    {
        get
        {
            var microseconds = GetDelay(_connection, out var error);
            return error == 0 ? microseconds / 1e6 : -1;
        }
    }

    public bool Write(ReadOnlySpan<float> samples)
    {
        fixed (float* start = samples) return Write(_connection, start, (nuint)samples.Length * sizeof(float), out _) == 0;
    }

    public void Dispose() => Free(_connection);

    private static uint Bytes(double seconds) => (uint)(seconds * SoundDevice.Frequency) * SoundDevice.Channels * sizeof(float);

    [LibraryImport(Library, EntryPoint = "pa_simple_new", StringMarshalling = StringMarshalling.Utf8)]
    private static partial IntPtr Connect(
        string? server, string program, int direction, string? device, string stream, in Format format, void* channels, in Buffer buffer, out int error);

    [LibraryImport(Library, EntryPoint = "pa_simple_get_latency")]
    private static partial ulong GetDelay(IntPtr connection, out int error);

    [LibraryImport(Library, EntryPoint = "pa_simple_write")]
    private static partial int Write(IntPtr connection, float* samples, nuint bytes, out int error);

    [LibraryImport(Library, EntryPoint = "pa_simple_free")]
    private static partial void Free(IntPtr connection);

    [LibraryImport("libpulse.so.0", EntryPoint = "pa_strerror")]
    private static partial IntPtr Explain(int error);

    [StructLayout(LayoutKind.Sequential)]
    private struct Format
    {
        public int Kind;
        public uint Rate;
        public byte Channels;
    }

    /// <summary>All in bytes.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct Buffer
    {
        public uint Most;
        public uint Room;
        public uint Start;
        public uint Request;
        public uint Fragment;
    }
}
