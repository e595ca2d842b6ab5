namespace WorldBuilder.Scenes;

/// <summary>A mistake that only shows on things that have been built.</summary>
/// <param name="Of">It is told with the place where this was written.</param>
/// <param name="With">What else may be mended instead.</param>
public readonly record struct Fault(Component Of, string Text, Component? With = null);
