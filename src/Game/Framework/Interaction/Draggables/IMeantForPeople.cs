namespace Framework.Core;

/// <summary>Beside a thing that is held to people and not put into their hands: make-up.</summary>
public interface IMeantForPeople
{
    /// <summary>Whether it does something to somebody there.</summary>
    bool IsMeantFor(Zone place);
}
