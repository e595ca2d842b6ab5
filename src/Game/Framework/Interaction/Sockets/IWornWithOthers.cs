namespace Framework.Core.Sockets;

/// <summary>Beside a thing that is worn with others in the same place, as a shirt is with trousers.</summary>
public interface IWornWithOthers
{
    /// <summary>Whether somebody who puts this on takes the other one off.</summary>
    bool TakesOff(Component other);
}
