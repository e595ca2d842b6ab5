/*
 * Lists the traits that conditions can ask for; the keys char_gender and char_age compare the enum
 * numbers themselves, so renumbering a value changes what such a condition asks.
 */
namespace Framework.Extensions;

public enum CharacterAge
{
    Adult = 0,
    Teen = 1,
    Child = 2,
    Baby = 3,
}

public enum CharacterGender
{
    Male = 0,
    Female = 1,
}

public enum CharacterState
{
    Standing = 0,
    Sitting = 1,
    Sleeping = 2,
}

/// <summary>What conditions ask of a character. Its main component answers.</summary>
public interface ICharacterTraits
{
    CharacterAge Age { get; }

    CharacterGender Gender { get; }

    CharacterState State { get; }

    bool IsRightHandFull { get; }

    bool IsLeftHandFull { get; }
}
