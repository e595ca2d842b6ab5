namespace Framework.Core;

/// <summary>The layers that things of the game are drawn in; their order within the layer stays as it is.</summary>
public static class SortingLayerExtensions
{
    private const int NotLookedUp = -999;

    private static int defaultID = NotLookedUp;
    private static int interactiveID = NotLookedUp;
    private static int draggableID = NotLookedUp;
    private static int overlayID = NotLookedUp;

    public static int Default => Find(ref defaultID, "Default");

    /// <summary>Where a thing belongs once it has been moved and let go.</summary>
    public static int Interactive => Find(ref interactiveID, "S_INTERACTIVE");

    /// <summary>Where a thing belongs while it is dragged.</summary>
    public static int Draggable => Find(ref draggableID, "S_DRAGGABLE");

    /// <summary>In front of everything else.</summary>
    public static int Overlay => Find(ref overlayID, "S_OVERLAY");

    public static void SetDefaultSortingLayer(this Renderer renderer) => renderer.SortingLayer = Default;

    public static void SetDefaultSortingLayer(this SortingGroup group) => group.SortingLayer = Default;

    public static void SetInteractiveSortingLayer(this Renderer renderer) => renderer.SortingLayer = Interactive;

    public static void SetInteractiveSortingLayer(this SortingGroup group) => group.SortingLayer = Interactive;

    public static void SetDraggableSortingLayer(this Renderer renderer) => renderer.SortingLayer = Draggable;

    public static void SetDraggableSortingLayer(this SortingGroup group) => group.SortingLayer = Draggable;

    public static void SetOverlaySortingLayer(this Renderer renderer) => renderer.SortingLayer = Overlay;

    public static void SetOverlaySortingLayer(this SortingGroup group) => group.SortingLayer = Overlay;

    private static int Find(ref int id, string name) => id == NotLookedUp ? id = SortingLayer.Find(name) : id;
}
