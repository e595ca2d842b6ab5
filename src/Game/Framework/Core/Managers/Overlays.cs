using System.Runtime.CompilerServices;

namespace Framework.Core;

/// <summary>Something that lies over the room until it is closed: a ring, a drawer, a book, a sheet.</summary>
public interface IOverlay
{
    /// <summary>From the start of its opening on, and no longer than to the end of its closing.</summary>
    bool IsOpen { get; }

    /// <summary>It is folded by whatever else is opened over the room.</summary>
    bool MakesWay => false;

    /// <summary>Small marks on things: they stay while others open, lie below these, and cover nothing.</summary>
    bool LeavesRoomFree => false;

    void Close();
}

/// <summary>All that lies over the room, in the order in which it was opened. The back key closes the last one.</summary>
public static class Overlays
{
    private static readonly ConditionalWeakTable<Stage, List<IOverlay>> s_opened = [];

    /// <summary>One is open that covers the room, and keeps its touches.</summary>
    public static bool IsRoomCovered => Opened.Exists(static overlay => IsOpen(overlay) && overlay is { MakesWay: false, LeavesRoomFree: false });

    /// <summary>The one in front; null while nothing is open.</summary>
    public static IOverlay? Last => Opened.FindLast(IsOpen);

    private static List<IOverlay> Opened => s_opened.GetOrCreateValue(Stage.Current);

    /// <summary>To be called by whatever opens. Nobody has to tell of a closing.</summary>
    /// <param name="overlay">Is opening.</param>
    /// <param name="folds">Whatever makes way is closed. A part of something that is open leaves that alone.</param>
    public static void Add(IOverlay overlay, bool folds = true)
    {
        Opened.RemoveAll(other => ReferenceEquals(other, overlay) || !IsOpen(other));
        if (folds)
        {
            foreach (var other in Opened.FindAll(static other => other.MakesWay)) Close(other);
        }

        Opened.Insert(overlay.LeavesRoomFree ? 0 : Opened.Count, overlay);
    }

    /// <returns>False if nothing is open.</returns>
    public static bool CloseLast()
    {
        if (Last is not { } last) return false;

        last.Close();
        return true;
    }

    public static bool IsOpen(IOverlay overlay) => !overlay.IsGone() && overlay.IsOpen;

    /// <summary>One of them may have closed another.</summary>
    private static void Close(IOverlay overlay)
    {
        if (IsOpen(overlay)) overlay.Close();
    }
}
