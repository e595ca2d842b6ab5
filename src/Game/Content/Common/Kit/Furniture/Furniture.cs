using Framework.Core;
using Framework.Core.FlatLight;
using Framework.Utility;

namespace Content.Common;

/// <summary>Something that stands where it is. The lower its feet, the further in front it is drawn.</summary>
[SavedLast, RunOrder(-1), Needs(typeof(SortingGroup)), Needs(typeof(FlatLightReceiver))]
public class Furniture : Component
{
    protected override void WhenCreated()
    {
        var group = Get<SortingGroup>()!;
        group.SetInteractiveSortingLayer();
        group.SortingOrder = ComponentExtensions.GetOrderByY(Transform.Position.y);
    }
}
