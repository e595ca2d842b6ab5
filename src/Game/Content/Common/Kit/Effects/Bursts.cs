using Framework.Core;
using Framework.Utility;

namespace Content.Common;

/// <summary>Effects that things let go.</summary>
internal static class Bursts
{
    /// <summary>
    /// One whose pictures name no sorting layer is drawn right before the whole of what releases it, and behind whatever is nearer.
    /// </summary>
    public static void LetFly(this Component source, GameObject effect, Vector3 from)
    {
        var place = source.FindOutermostGroup();
        if (place is not null) from.z = place.Transform.Position.z;

        var burst = Object.Copy(effect, from, Quaternion.Identity, source.GameObject.Scene);
        burst.HideFlags = Object.DoNotSave;
        if (burst.Get<SortingGroup>() is not null || burst.Get<Renderer>() is not { } picture || picture.SortingLayer != SortingLayerExtensions.Default) return;

        var group = burst.Add<SortingGroup>();
        if (place is not null) (group.SortingLayer, group.SortingOrder) = (place.SortingLayer, place.SortingOrder);
        else group.SetInteractiveSortingLayer(); // what has no group is a part of the background
    }
}
