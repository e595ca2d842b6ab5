namespace Framework.Core;

/// <summary>
/// A component beside a draggable that moves the thing's first child at times: a jug that tilts, a toaster that trembles.
/// Whoever moves that child only for fun leaves those parts of it alone meanwhile.
/// </summary>
public interface IMovesLook
{
    /// <summary>What it has in hand just now, the way back included.</summary>
    LookParts MovedParts { get; }
}

[Flags]
public enum LookParts
{
    None = 0,
    Place = 1,
    Turn = 2,

    /// <summary>Also which way it is mirrored.</summary>
    Size = 4,
}
