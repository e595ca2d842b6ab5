namespace Framework.Core;

/// <summary>Sees to it that a save finds everything at rest.</summary>
internal static class Rest
{
    public static void PutAllToRest() => PutToRest(Everybody());

    /// <summary>Leaves the rest of the room to its play.</summary>
    public static void PrepareToLeave(GameObject thing)
    {
        Tell(Everybody(), part => part.LetGoOf(thing));
        if (thing != null) PutToRest(thing.GetAllBelow<IPutToRest>(includeInactive: true));
    }

    private static void PutToRest(List<IPutToRest> parts)
    {
        // First, for what ran in a hand or lit up under it starts to end now, and that has to come to rest as well.
        Tell(parts, static part => (part as Draggable)?.EndTouch());
        Tell(parts, static part => part.PutToRest());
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
