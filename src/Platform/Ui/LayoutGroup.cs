namespace Platform;

/// <summary>
/// Keeps its active children in order. Their scale plays no part: what is squeezed to nothing keeps its place.
/// </summary>
[Needs(typeof(RectTransform))]
public abstract class LayoutGroup : Behaviour
{
    public Margins Margins { get; set; }

    /// <summary>Where the children lie when there is room left.</summary>
    public TextAnchor ChildAnchor { get; set; }

    /// <summary>Its own rectangle grows and shrinks with the children.</summary>
    public bool FitsContent { get; set; }

    /// <summary>The group around it sees to it.</summary>
    internal bool IsPartOfAnother => Transform.Parent is { } parent && GroupOf(parent) is not null;

    private protected Rect Inner
    {
        get
        {
            var rect = ((RectTransform)Transform).Rect;
            return new Rect(rect.x + Margins.left, rect.y + Margins.bottom, rect.width - Margins.left - Margins.right, rect.height - Margins.top - Margins.bottom);
        }
    }

    internal void LayOut()
    {
        using var children = PooledList<RectTransform>.Rent();
        foreach (var child in Transform.ChildList)
        {
            if (child is not RectTransform rect || !child.GameObject.IsActive) continue;

            GroupOf(child)?.LayOut();
            children.Items.Add(rect);
        }

        Place(children.Items);
    }

    private protected abstract void Place(List<RectTransform> children);

    /// <summary>Moves a child so that its upper left corner lies at a point of this group's space.</summary>
    private protected static void MoveTo(RectTransform child, float left, float top)
    {
        var rect = child.Rect;
        child.LocalPosition = new Vector3(left - rect.x, top - rect.Max.y, child.LocalPosition.z);
    }

    /// <summary>What lies before the children when so much room is left; the anchor says how much of it.</summary>
    private protected float Before(float room, bool horizontal) => room * (horizontal ? (int)ChildAnchor % 3 : (int)ChildAnchor / 3) / 2;

    private protected override void WhenAttached() => Stage.Current.Ui.Layouts.Add(this);

    private protected override void WhenDetached() => Stage.Current.Ui.Layouts.Remove(this);

    private static LayoutGroup? GroupOf(Transform at)
    {
        foreach (var component in at.GameObject.ComponentList)
        {
            if (component is LayoutGroup { Enabled: true } group) return group;
        }

        return null;
    }
}
