namespace Platform;

/// <summary>
/// Makes everything on and below its object one thing in the order of drawing: nothing from outside gets in between.
/// Groups nest.
/// </summary>
public sealed class SortingGroup : Behaviour
{
    public int SortingLayer { get; set; }

    public string SortingLayerName
    {
        get => Platform.SortingLayer.NameOf(SortingLayer);
        set => SortingLayer = Platform.SortingLayer.Find(value);
    }

    /// <summary>Higher is further in front, within the layer; any whole number.</summary>
    public int SortingOrder { get; set; }

    /// <summary>It leaves the groups above it, and sorts among the outermost things by its own layer and order.</summary>
    public bool StandsAlone { get; set; }
}
