namespace Framework.Extensions;

/// <summary>A manager that tells what happens in the menus.</summary>
public interface IMenuMoments
{
    event Action? ResetBegan;

    event Action? ResetInterrupted;

    event Action? ResetEnded;

    /// <summary>Tells which kind of characters the drawer shows.</summary>
    event Action<int>? CharactersOpened;

    event Action<int>? CharactersClosed;
}
