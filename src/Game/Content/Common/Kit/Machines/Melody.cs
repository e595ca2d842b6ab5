using Framework.Utility;

namespace Content.Common;

/// <summary>Listens to notes and is glad when it hears its own tune.</summary>
[SavedLast]
public class Melody : Behaviour
{
    private int _heard;

    public int[] Notes = [];

    /// <summary>The whole tune was played.</summary>
    public FrameworkEvent Played = new();

    public void Hear(int note)
    {
        // A wrong note may be the first of the next try.
        if (_heard >= Notes.Length || note != Notes[_heard]) _heard = 0;
        if (_heard < Notes.Length && note == Notes[_heard]) _heard++;
        if (_heard == 0 || _heard < Notes.Length) return;

        _heard = 0;
        Played.Invoke();
    }
}
