namespace Framework.Core;

/// <summary>Marks a scene object. It has no behaviour.</summary>
public class GameObjectIdentifier : Component;
