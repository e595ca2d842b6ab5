namespace Framework.Core.Clones;

/// <summary>One of several copies of the same thing, each kept by another game of the family.</summary>
public interface IClone
{
    /// <summary>The game in which the copy was made.</summary>
    string BundleId { get; }

    DateTime LastSaved { get; }

    ShareableTag? ShareableTag { get; }
}
