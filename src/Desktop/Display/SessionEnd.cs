using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Desktop;

/// <summary>Windows tells the window when somebody shuts down or logs off, and ends the program once it has answered. The game saves first.</summary>
internal static unsafe partial class SessionEnd
{
    private const string Library = "user32.dll";
    private const int Procedure = -4;

    private static Ending? s_ending;
    private static IntPtr s_usual;

    public static void Watch(SDL_Window* window, Ending ending)
    {
        if (!OperatingSystem.IsWindows()) return;

        s_ending = ending;
        var handle = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_WIN32_HWND_POINTER, IntPtr.Zero);
        s_usual = Environment.Is64BitProcess ? SetWindowLongPtrW(handle, Procedure, &Answer) : SetWindowLongW(handle, Procedure, &Answer);
    }

    /// <summary>Windows calls this while events are read, and so between two frames.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvStdcall)])]
    private static IntPtr Answer(IntPtr window, uint message, IntPtr word, IntPtr extra)
    {
        const uint endSession = 0x16;
        // Zero when it was called off after all: then the game goes on.
        if (message == endSession && word != 0) s_ending!.SaveAtOnce();

        return CallWindowProcW(s_usual, window, message, word, extra);
    }

    [LibraryImport(Library)]
    private static partial IntPtr SetWindowLongPtrW(IntPtr window, int index, delegate* unmanaged[Stdcall]<IntPtr, uint, IntPtr, IntPtr, IntPtr> procedure);

    /// <summary>The same where addresses are short.</summary>
    [LibraryImport(Library)]
    private static partial IntPtr SetWindowLongW(IntPtr window, int index, delegate* unmanaged[Stdcall]<IntPtr, uint, IntPtr, IntPtr, IntPtr> procedure);

    [LibraryImport(Library)]
    private static partial IntPtr CallWindowProcW(IntPtr procedure, IntPtr window, uint message, IntPtr word, IntPtr extra);
}
