using Framework.Utility;

namespace Content.Common;

/// <summary>Something that stands where it is. The lower its feet, the further in front it is drawn.</summary>
[SavedLast, RunOrder(-1), Needs(typeof(SortingGroup))]
public class Furniture : Component
{
    // Before everything else of the room, since things on it follow its order.
    protected override void WhenCreated() => Get<SortingGroup>()!.SortingOrder = ComponentExtensions.GetOrderByY(Transform.Position.y);
}
