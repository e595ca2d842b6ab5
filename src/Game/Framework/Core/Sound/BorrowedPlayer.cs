namespace Framework.Core;

/// <summary>
/// Holds a player that is not reserved. Once that has been lent to somebody else it sounds from their place and with their
/// settings, so the first borrower has to ask for another.
/// </summary>
internal readonly struct BorrowedPlayer(AudioController? player)
{
    private readonly int _loan = player?.Loans ?? 0;

    /// <summary>Null when it has been lent on.</summary>
    public AudioController? Player => player?.Loans == _loan ? player : null;
}
