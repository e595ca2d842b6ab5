using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Desktop;

/// <summary>
/// Every Wayland desktop goes without a word when somebody logs out. The window library, and what draws the title bar there, may then
/// read on and on from a connection that has gone, and never come back: the game is called out of that, saves and ends.
/// </summary>
internal static unsafe partial class WaylandLoss
{
    private const string Library = "libc.so.6";
    private const int CallOut = 12; // SIGUSR2
    private const int ForEver = -1;

    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(1);

    private static Ending? s_ending;

    /// <summary>So often the game's thread has gone to the window library, and come back from there. It does so between two frames.</summary>
    private static volatile int s_ways;

    /// <summary>Called on the game's own thread.</summary>
    public static void Watch(Ending ending)
    {
        if (SDL_GetCurrentVideoDriver() != "wayland") return;

        s_ending = ending;
        SetHandler(CallOut, &WhenCalledOut);
        var game = GetThread();
        var connection = new Connection { File = GetFile(SDL_GetPointerProperty(SDL_GetGlobalProperties(), SDL_PROP_GLOBAL_VIDEO_WAYLAND_WL_DISPLAY_POINTER, IntPtr.Zero)) };
        new Thread(() => WaitForEnd(connection, game)) { IsBackground = true, Name = "Desktop" }.Start();
    }

    /// <summary>Has all that the window system tells put into line.</summary>
    /// <param name="patience">Waits so many milliseconds for something to come.</param>
    public static void ReadEvents(int patience = 0)
    {
        s_ways++;
        if (patience > 0) SDL_WaitEventTimeout(null, patience);
        else SDL_PumpEvents();
        s_ways++;
    }

    /// <summary>Brings to the screen what the graphics card has drawn.</summary>
    public static void Swap(SDL_Window* window)
    {
        s_ways++;
        SDL_GL_SwapWindow(window);
        s_ways++;
    }

    private static void WaitForEnd(Connection connection, nuint game)
    {
        // It asks for nothing, and so is told of the end alone. Signals wake it in vain.
        while (connection.Seen == 0) Poll(ref connection, 1, ForEver);
        s_ending!.Want();
        while (true)
        {
            var ways = s_ways;
            Thread.Sleep(s_patience);
            if (ways == s_ways && ways % 2 == 1) Call(game, CallOut);
        }
    }

    /// <summary>Runs on the game's own thread, in the middle of what never ends.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void WhenCalledOut(int signal)
    {
        s_ending!.SaveAtOnce();
        Exit(0);
    }

    [LibraryImport(Library, EntryPoint = "poll")]
    private static partial int Poll(ref Connection connection, nuint count, int milliseconds);

    [LibraryImport(Library, EntryPoint = "signal")]
    private static partial IntPtr SetHandler(int signal, delegate* unmanaged[Cdecl]<int, void> handler);

    [LibraryImport(Library, EntryPoint = "pthread_self")]
    private static partial nuint GetThread();

    [LibraryImport(Library, EntryPoint = "pthread_kill")]
    private static partial int Call(nuint thread, int signal);

    [LibraryImport(Library, EntryPoint = "_exit")]
    private static partial void Exit(int code);

    [LibraryImport("libwayland-client.so.0", EntryPoint = "wl_display_get_fd")]
    private static partial int GetFile(IntPtr display);

    [StructLayout(LayoutKind.Sequential)]
    private struct Connection
    {
        public int File;
        public short Wanted;
        public short Seen;
    }
}
