using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Desktop;

/// <summary>
/// Where the window system ends programs whose window or screen has gone, this lets the game save first.
/// </summary>
internal static unsafe partial class ScreenLoss
{
    private const string Library = "libX11.so.6";

    private static Ending? s_ending;

    /// <summary>To be called before there is a window: a broken graphics driver is refused much, and the game then does without.</summary>
    public static void Forgive()
    {
        s_ending = null;
        if (SDL_GetCurrentVideoDriver() == "x11") XSetErrorHandler(&WhenRefused);
    }

    /// <summary>From now on there is something to lose.</summary>
    public static void Watch(Ending ending)
    {
        if (SDL_GetCurrentVideoDriver() != "x11") return;

        s_ending = ending;
        XSetIOErrorHandler(&WhenGone);
    }

    /// <summary>The system refused something. What concerns a window or a picture means that somebody destroyed ours.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int WhenRefused(IntPtr display, Refusal* refusal)
    {
        const byte badWindow = 3;
        const byte badDrawable = 9;
        const byte firstOfExtensions = 128;
        if (refusal->Code is badWindow or badDrawable or >= firstOfExtensions) s_ending?.Want();
        return 0;
    }

    /// <summary>The screen itself has gone. The program ends as soon as this returns.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int WhenGone(IntPtr display)
    {
        Log.Warning("The screen is gone. The game saves and ends.");
        s_ending!.SaveAtOnce();
        return 0;
    }

    [LibraryImport(Library)]
    private static partial IntPtr XSetErrorHandler(delegate* unmanaged[Cdecl]<IntPtr, Refusal*, int> handler);

    [LibraryImport(Library)]
    private static partial IntPtr XSetIOErrorHandler(delegate* unmanaged[Cdecl]<IntPtr, int> handler);

    [StructLayout(LayoutKind.Sequential)]
    private readonly struct Refusal
    {
        public readonly int Type;
        public readonly IntPtr Display;
        public readonly nuint Resource;
        public readonly nuint Serial;
        public readonly byte Code;
        public readonly byte Request;
        public readonly byte Part;
    }
}
