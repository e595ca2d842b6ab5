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

/// <summary>Sees to it that a save finds everything at rest.</summary>
internal static class Rest
{
    public static void PutAllToRest() => Tell(Everybody(), static part => part.PutToRest());

    /// <summary>Leaves the rest of the room to its play.</summary>
    public static void PrepareToLeave(GameObject thing)
    {
        Tell(Everybody(), part => part.LetGoOf(thing));
        if (thing != null) Tell(thing.GetAllBelow<IPutToRest>(includeInactive: true), static part => part.PutToRest());
    }

    private static List<IPutToRest> Everybody() => Stage.Current.Scenes.GetAll<IPutToRest>(includeInactive: true);

    private static void Tell(List<IPutToRest> parts, Action<IPutToRest> call)
    {
        foreach (var part in parts)
        {
            // One before it may have put an end to it.
            if (part is not Component { IsLeaving: false } component || !part.HasBegun) continue;

            try
            {
                call(part);
            }
            catch (Exception error)
            {
                Log.Error(error, component);
            }
        }
    }
}
