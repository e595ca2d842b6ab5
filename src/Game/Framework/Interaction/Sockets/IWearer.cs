namespace Framework.Core.Sockets;

/// <summary>Somebody: what is in the sockets below is worn or held, and does not stand there.</summary>
public interface IWearer;
