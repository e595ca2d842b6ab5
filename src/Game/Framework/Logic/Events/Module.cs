namespace Framework.Extensions;

/// <summary>The base of small records that carry one piece of behaviour inside a component.</summary>
[Serializable]
public class Module;
