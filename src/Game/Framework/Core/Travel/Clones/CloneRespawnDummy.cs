namespace Framework.Core.Clones;

/// <summary>Marks a thing that an older copy of a character had, on its way to the entrance.</summary>
public class CloneRespawnDummy : Component;
