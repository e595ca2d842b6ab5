namespace Platform;

/// <summary>Whoever plays in the player's place could not do what he was to do; the message says what.</summary>
public sealed class ScriptFailure(string message) : Exception(message);
