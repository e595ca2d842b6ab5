/*
 * Plays samples through the PulseAudio client library, whose loop runs on a thread of its own. The
 * constructor builds loop, context and stream in that order and waits until the server has
 * accepted each of the latter two. After that, CountStored tells how much still waits to be
 * played, and Write adds more or overwrites the end of it. These calls hold the loop's lock,
 * because its thread works on the same stream. Dispose stops that thread first, then takes
 * everything down in reverse.
 */
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// The sound server of a Linux desktop, which may end and start again while the game runs. The window library's own way there
/// never returns once the server has gone.
/// </summary>
internal sealed unsafe partial class SoundServer : ISoundOutput
{
    private const string Library = "libpulse.so.0";

    private const int Floats = 5;
    private const int AsksEarly = 0x4000;
    private const int ContextIsReady = 4;
    private const int StreamIsReady = 2;
    private const int FromTheEnd = 0;

    private const int FrameSize = SoundDevice.Channels * sizeof(float);

    // The device has so many frames, and asks for as many at once.
    private const int DevicesShare = SoundDevice.Frequency / 100;

    /// <summary>
    /// The server aims to keep Store filled, begins to play once Start has arrived, and asks for at
    /// least Request at a time. With a hundredth of a second as Start, sound need not wait for a
    /// full store. uint.MaxValue leaves the choice to the server.
    /// </summary>
    private static readonly Buffer s_buffer = new()
    {
        Most = uint.MaxValue,
        Store = SoundDevice.Store * FrameSize,
        Start = DevicesShare * FrameSize,
        Request = DevicesShare * FrameSize,
        Fragment = uint.MaxValue,
    };

    /// <summary>
    /// Each wait has this long for itself, so the constructor can take about twice as much.
    /// </summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(5);

    private readonly IntPtr _loop;
    private readonly IntPtr _context;
    private readonly IntPtr _stream;

    /// <param name="name">What the desktop's volume control calls it.</param>
    /// <exception cref="SoundException">The server is not there, or has nothing to play on.</exception>
    /// <exception cref="DllNotFoundException">This system has none.</exception>
    public SoundServer(string name)
    {
        try
        {
            // Where too many files are open there is neither, and the library ends the program that goes on with nothing.
            _loop = NewLoop();
            _context = _loop != 0 ? NewContext(GetApi(_loop), name) : 0;
            if (_context == 0) throw new SoundException("No way to the sound server can be opened.");

            // The first call tells of a server that is not there, the wait of one that does not want to.
            if (Connect(_context, null, 0, 0) < 0 || Start(_loop) < 0) throw Failure();

            WaitFor(ContextIsReady, GetContextState, _context);
            var format = new Format { Kind = Floats, Rate = SoundDevice.Frequency, Channels = SoundDevice.Channels };
            // The loop's thread is running by now and uses the same context. The lock is given
            // back before the next wait, since the server's answer can't be handled while it is
            // held.
            Lock(_loop);
            _stream = NewStream(_context, name, format, 0);
            var isAsked = _stream != 0 && ConnectStream(_stream, null, s_buffer, AsksEarly, 0, 0) == 0;
            Unlock(_loop);
            if (!isAsked) throw Failure();

            WaitFor(StreamIsReady, GetStreamState, _stream);
        }
        catch
        {
            // When the constructor throws, nobody gets an instance to dispose. Fields not reached
            // yet are still 0, and Dispose passes over those.
            Dispose();
            throw;
        }
    }

    public bool CanReplace => true;

    public int CountStored()
    {
        Lock(_loop);
        var room = GetStreamState(_stream) == StreamIsReady ? GetRoom(_stream) : -1;
        Unlock(_loop);
        // Room is what the store lacks, so the remainder is waiting: a store of 4800 frames with
        // room for 1200 holds 3600. After running empty the room can exceed the store, hence the
        // lower bound of 0. -1 means that the stream can't be used.
        return room < 0 ? -1 : Math.Max(SoundDevice.Store - (int)(room / FrameSize), 0);
    }

    public bool Write(ReadOnlySpan<float> samples, int replaced)
    {
        Lock(_loop);
        int result;
        // The negative offset moves the write position back, so the samples first overwrite the
        // last replaced frames and then go on behind them; 0 just appends. As no callback for
        // freeing is given, the library copies the samples, and pinning them for the call is
        // enough.
        fixed (float* start = samples) result = Write(_stream, start, samples.Length * sizeof(float), 0, -replaced * FrameSize, FromTheEnd);
        Unlock(_loop);
        return result == 0;
    }

    public void Rest(bool rests)
    {
        Lock(_loop);
        // What is in store stays there while held. The library returns an operation that nobody
        // waits for, but its reference has to be given up or it would leak.
        if (HoldStream(_stream, rests ? 1 : 0, 0, 0) is var order and not 0) ForgetOrder(order);
        Unlock(_loop);
    }

    public void Dispose()
    {
        if (_loop == 0) return;

        // This waits for the loop's thread to end, so the lock must not be held here. Afterwards
        // nothing runs alongside, and the rest needs no lock.
        Stop(_loop);
        if (_stream != 0)
        {
            DisconnectStream(_stream);
            ForgetStream(_stream);
        }

        if (_context != 0)
        {
            Disconnect(_context);
            ForgetContext(_context);
        }

        FreeLoop(_loop);
    }

    private SoundException Failure() => new(Marshal.PtrToStringUTF8(Explain(GetError(_context))));

    /// <summary>
    /// States count upwards, with failed and ended above ready, so &gt;= also ends the wait on
    /// failure and the later comparison tells them apart: a context is ready at 4 and has failed at
    /// 5. The lock is taken only for each look, so that the loop's thread can get on in between.
    /// </summary>
    private void WaitFor(int wanted, Func<IntPtr, int> getState, IntPtr thing)
    {
        var state = 0;
        if (!SpinWait.SpinUntil(() => Read() >= wanted, s_patience)) throw new SoundException("The sound server does not answer.");
        if (state > wanted) throw Failure();

        int Read()
        {
            Lock(_loop);
            state = getState(thing);
            Unlock(_loop);
            return state;
        }
    }

    [LibraryImport(Library, EntryPoint = "pa_threaded_mainloop_new")]
    private static partial IntPtr NewLoop();

    [LibraryImport(Library, EntryPoint = "pa_threaded_mainloop_get_api")]
    private static partial IntPtr GetApi(IntPtr loop);

    [LibraryImport(Library, EntryPoint = "pa_threaded_mainloop_start")]
    private static partial int Start(IntPtr loop);

    [LibraryImport(Library, EntryPoint = "pa_threaded_mainloop_stop")]
    private static partial void Stop(IntPtr loop);

    [LibraryImport(Library, EntryPoint = "pa_threaded_mainloop_free")]
    private static partial void FreeLoop(IntPtr loop);

    [LibraryImport(Library, EntryPoint = "pa_threaded_mainloop_lock")]
    private static partial void Lock(IntPtr loop);

    [LibraryImport(Library, EntryPoint = "pa_threaded_mainloop_unlock")]
    private static partial void Unlock(IntPtr loop);

    [LibraryImport(Library, EntryPoint = "pa_context_new", StringMarshalling = StringMarshalling.Utf8)]
    private static partial IntPtr NewContext(IntPtr api, string program);

    [LibraryImport(Library, EntryPoint = "pa_context_connect", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Connect(IntPtr context, string? server, int flags, IntPtr spawning);

    [LibraryImport(Library, EntryPoint = "pa_context_get_state")]
    private static partial int GetContextState(IntPtr context);

    [LibraryImport(Library, EntryPoint = "pa_context_errno")]
    private static partial int GetError(IntPtr context);

    [LibraryImport(Library, EntryPoint = "pa_strerror")]
    private static partial IntPtr Explain(int error);

    [LibraryImport(Library, EntryPoint = "pa_context_disconnect")]
    private static partial void Disconnect(IntPtr context);

    [LibraryImport(Library, EntryPoint = "pa_context_unref")]
    private static partial void ForgetContext(IntPtr context);

    [LibraryImport(Library, EntryPoint = "pa_stream_new", StringMarshalling = StringMarshalling.Utf8)]
    private static partial IntPtr NewStream(IntPtr context, string name, in Format format, IntPtr channels);

    [LibraryImport(Library, EntryPoint = "pa_stream_connect_playback", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int ConnectStream(IntPtr stream, string? device, in Buffer buffer, int flags, IntPtr volume, IntPtr together);

    [LibraryImport(Library, EntryPoint = "pa_stream_get_state")]
    private static partial int GetStreamState(IntPtr stream);

    /// <summary>
    /// The library reports failure as the highest unsigned size, which reads as -1 in a signed
    /// number.
    /// </summary>
    [LibraryImport(Library, EntryPoint = "pa_stream_writable_size")]
    private static partial nint GetRoom(IntPtr stream);

    [LibraryImport(Library, EntryPoint = "pa_stream_write")]
    private static partial int Write(IntPtr stream, float* samples, nint bytes, IntPtr whenRead, long offset, int from);

    [LibraryImport(Library, EntryPoint = "pa_stream_cork")]
    private static partial IntPtr HoldStream(IntPtr stream, int holds, IntPtr whenDone, IntPtr data);

    [LibraryImport(Library, EntryPoint = "pa_operation_unref")]
    private static partial void ForgetOrder(IntPtr order);

    [LibraryImport(Library, EntryPoint = "pa_stream_disconnect")]
    private static partial int DisconnectStream(IntPtr stream);

    [LibraryImport(Library, EntryPoint = "pa_stream_unref")]
    private static partial void ForgetStream(IntPtr stream);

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
        public uint Store;
        public uint Start;
        public uint Request;
        public uint Fragment;
    }
}
