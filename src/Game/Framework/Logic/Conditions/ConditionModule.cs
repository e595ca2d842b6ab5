using Framework.Core.Sockets;
using Framework.Extensions;

namespace Framework.Conditions;

/// <summary>A fixed set of questions about a thing: the tags of its socket, and what kind of character it is.</summary>
[Serializable]
public sealed class ConditionModule
{
    public bool checkTags;
    public SocketTag[]? socketTags;
    public CheckCharacterModule? character;

    private Component? target;

    public bool Check(Component? target)
    {
        Log.Info("target " + target);
        this.target = target;
        return target != null && CheckSocketTags() && CheckCharacter();
    }

    public bool CheckSocketTags() => !checkTags || target.OrNull()?.Get<Socket>()?.HasTag(socketTags) == true;

    public bool CheckCharacter() => character is null || character.Check(target.OrNull()?.GetAbove<ICharacterTraits>());

    /// <summary>Only what is switched on is asked; an empty list then fits nobody.</summary>
    [Serializable]
    public class CheckCharacterModule
    {
        public bool checkAge;
        public CharacterAge[]? age;
        public bool checkGender;
        public CharacterGender[]? gender;
        public bool checkBodyState;
        public CharacterState[]? bodyState;
        public bool checkRightHand;
        public bool rightHandFUll;
        public bool checkLeftHand;
        public bool leftHandFUll;

        public bool Check(ICharacterTraits? character) =>
            character is not null &&
            (!checkAge || age?.Contains(character.Age) == true) &&
            (!checkGender || gender?.Contains(character.Gender) == true) &&
            (!checkBodyState || bodyState?.Contains(character.State) == true) &&
            (!checkRightHand || character.IsRightHandFull == rightHandFUll) &&
            (!checkLeftHand || character.IsLeftHandFull == leftHandFUll);
    }
}
