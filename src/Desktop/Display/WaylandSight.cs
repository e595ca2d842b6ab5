using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Desktop;

/// <summary>
/// Many Wayland desktops say nothing to a window that is minimised. But whoever asks is told when a frame has come into sight, and no frame
/// of such a window does.
/// </summary>
internal static unsafe partial class WaylandSight
{
    private const string Library = "libwayland-client.so.0";
    private const uint TellWhenShown = 3;

    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(2);
    private static readonly IntPtr[] s_listener = GC.AllocateArray<IntPtr>(1, pinned: true);

    private static IntPtr s_kind;
    private static IntPtr s_surface;
    private static IntPtr s_question;
    private static long s_asked;

    /// <summary>For so long no frame has come into sight, although there was one to show.</summary>
    public static bool IsLost => s_question != 0 && IsLongAgo;

    /// <summary>For so long there was no frame to ask with.</summary>
    public static bool IsUnsure => s_question == 0 && s_surface != 0 && IsLongAgo;

    private static bool IsLongAgo => Stopwatch.GetElapsedTime(s_asked) > s_patience;

    /// <summary>Comes right before a frame goes to the screen, with which the question goes along.</summary>
    public static void Ask(SDL_Window* window)
    {
        // A window gets another surface when it is drawn in another way, and the old one answers no more. Other systems have none.
        IntPtr surface;
        fixed (byte* name = SDL_PROP_WINDOW_WAYLAND_SURFACE_POINTER) surface = SDL_GetPointerProperty(SDL_GetWindowProperties(window), name, IntPtr.Zero);
        if (surface == s_surface && (surface == 0 || s_question != 0)) return;

        Forget();
        s_surface = surface;
        if (surface == 0) return;

        if (s_kind == 0) s_kind = NativeLibrary.GetExport(NativeLibrary.Load(Library), "wl_callback_interface");
        s_listener[0] = (IntPtr)(delegate* unmanaged[Cdecl]<IntPtr, IntPtr, uint, void>)&WhenShown;
        var nothing = IntPtr.Zero;
        s_question = Request(surface, TellWhenShown, &nothing, s_kind);
        s_asked = Stopwatch.GetTimestamp();
        Listen(s_question, s_listener, 0);
    }

    /// <summary>Before the window goes.</summary>
    public static void Forget()
    {
        if (s_question != 0) Destroy(s_question);
        s_question = s_surface = 0;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void WhenShown(IntPtr data, IntPtr question, uint time)
    {
        Destroy(question);
        s_question = 0;
    }

    [LibraryImport(Library, EntryPoint = "wl_proxy_marshal_array_constructor")]
    private static partial IntPtr Request(IntPtr surface, uint request, IntPtr* arguments, IntPtr kind);

    [LibraryImport(Library, EntryPoint = "wl_proxy_add_listener")]
    private static partial int Listen(IntPtr question, IntPtr[] listener, IntPtr data);

    [LibraryImport(Library, EntryPoint = "wl_proxy_destroy")]
    private static partial void Destroy(IntPtr question);
}
