namespace Framework.Core.FlatLight;

/// <summary>The colours of the light, each from full day at 0 to full night at 1.</summary>
[NotSaved]
public class FlatLightManagerData : DataAsset
{
    public Gradient outside = new();
    public Gradient inside = new();

    /// <summary>For what lies outdoors whatever its room: the view in a window.</summary>
    public Gradient overrideOutside = new();

    /// <summary>For what lies indoors whatever its room: the inside of a shed.</summary>
    public Gradient overrideInside = new();

    /// <summary>For sources without a curve of their own.</summary>
    public AnimationCurve defaultFalloff = AnimationCurve.Linear(0, 1, 1, 0);
}
