namespace Content.Common;

/// <summary>Lays things that come in together side by side, so that none hides another.</summary>
[SavedLast]
public class Doormat : Component
{
    private const float Step = 0.9f;

    private int _count;

    /// <summary>The first stays in the middle, the others go to the right and to the left of it in turn.</summary>
    public void MakeRoomFor(Transform thing)
    {
        var steps = (_count + 1) / 2;
        thing.Position += new Vector3((_count % 2 == 0 ? -steps : steps) * Step, 0);
        _count++;
    }
}
