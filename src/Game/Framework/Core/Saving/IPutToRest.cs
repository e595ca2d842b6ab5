namespace Framework.Core;

/// <summary>
/// A component that can be in the middle of something which no file should hold: a preview, a tilt, a collider that is off
/// for a moment. There is nothing to subscribe to; whoever has this interface is found, also while hidden or switched off.
/// </summary>
public interface IPutToRest
{
    /// <summary>Until then it is as its file had it, and is left alone. Every component knows this by itself.</summary>
    bool HasBegun { get; }

    /// <summary>
    /// Ends or undoes, at once, whatever is going on. It comes before each save of the room, and before the component's own
    /// thing leaves the room by any way. It may come twice, and play may go on afterwards.
    /// </summary>
    void PutToRest();

    /// <summary>
    /// For those who change things other than their own: this one, with all below it, is about to leave a room in which play
    /// goes on, and has to be given back as it was.
    /// </summary>
    void LetGoOf(GameObject leaving)
    {
    }
}
