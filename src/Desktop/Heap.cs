using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>The memory that the C library hands out: to pictures, above all.</summary>
internal static partial class Heap
{
    private const int OwnMemoryFrom = -3;
    private const int MostHeaps = -8;

    /// <summary>
    /// Has large blocks get memory of their own, which goes back when they do, and all threads share two heaps for the rest.
    /// Otherwise it frays, and the game grows with each round through its rooms.
    /// </summary>
    public static void KeepTidy()
    {
        if (!OperatingSystem.IsLinux()) return;

        try
        {
            SetOption(OwnMemoryFrom, 64 * 1024);
            SetOption(MostHeaps, 2);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // Other C libraries do so by themselves.
        }
    }

    [LibraryImport("libc.so.6", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
