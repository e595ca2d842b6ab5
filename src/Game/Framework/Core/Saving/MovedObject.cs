namespace Framework.Core;

/// <summary>A thing on its way to another room, as bytes and numbers: nothing of it is left on the stage.</summary>
/// <param name="TargetRoom">Path of the room file that it goes to.</param>
/// <param name="Identifiers">Of the thing, of all below it and of their components.</param>
/// <param name="Records">Its object stream, without the count in front.</param>
/// <param name="Count">How many records these are.</param>
public sealed record MovedObject(string TargetRoom, int[] Identifiers, byte[] Records, int Count)
{
    /// <summary>Paths of the shareable files that parts of it were loaded from.</summary>
    public string[] OldShareableFiles { get; init; } = [];

    /// <summary>The files of the shareable things in it, which name the target as their room.</summary>
    public (string Path, byte[] Bytes)[] ShareableFiles { get; init; } = [];
}
