/*
 * Small helpers for transforms, parents and component lookups are tried on objects built by hand
 * in a Stage. The cases dwell on the edges: counts out of range, destroyed parents and searches
 * without a match.
 */
using Framework.Utility;

namespace Game.Tests.Utility;

public sealed class SceneObjectHelperTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void One_part_of_a_pose_changes_alone()
    {
        var thing = new GameObject("thing").Transform;
        thing.Position = new Vector3(1, 2, 3);
        thing.SetYPosition(7);
        Assert.Equal(new Vector3(1, 7, 3), thing.Position);

        thing.SetLocalScale(new Vector3(2, 3, 5));
        // Given a vector, the helper sets x and y and leaves z at 1, so the 5 is dropped; given a
        // single number, it sets all three.
        Assert.Equal(new Vector3(2, 3, 1), thing.LocalScale);
        thing.SetLocalScale(2f);
        Assert.Equal(new Vector3(2, 2, 2), thing.LocalScale);
    }

    [Theory]
    [InlineData(-5, "b")]
    [InlineData(0, "b")]
    [InlineData(1, "b")]
    [InlineData(2, "a")]
    [InlineData(3, null)]
    public void Ancestors_are_counted_from_the_parent(int nth, string? expected)
    {
        // The chain is a, b, c from the top down. From c, 1 gives b and 2 gives a, while 3 runs
        // past the top and gives null. Zero and negative counts are treated like 1.
        var c = new GameObject("c", new GameObject("b", new GameObject("a").Transform).Transform).Transform;
        Assert.Equal(expected, c.GetNthParent(nth)?.Name);
    }

    [Fact]
    public void A_missing_parent_detaches()
    {
        var parent = new GameObject("parent");
        var child = new GameObject("child", parent.Transform).Transform;
        var gone = new GameObject("gone");
        Object.DestroyNow(gone);

        // A destroyed object counts as no parent, so the child ends up at the top instead of the
        // call failing.
        child.SetParent(gone);
        Assert.False(child.HasParent());
        child.SetParent(parent);
        Assert.True(child.IsChildOf(parent));
        Object.DestroyNow(parent);
        Assert.False(child.HasParent());
    }

    [Fact]
    public void Conditional_lookups_leave_the_reference_alone_when_nothing_fits()
    {
        var thing = new GameObject("thing");
        var first = thing.Add<Part>();
        var second = thing.Add<Part>();
        Part? found = first;
        Assert.False(thing.GetComponentWhere(ref found, _ => false));
        Assert.Same(first, found);
        Assert.True(thing.GetComponentWhere(ref found, part => part == second));
        Assert.Same(second, found);
        Assert.Equal(2, second.IndexOnGameObject());

        thing.SetActive(false);
        // Inactive objects are included unless the caller says otherwise.
        Assert.Equal(2, thing.Scene.FindComponents<Part>().GetCount());
        Assert.Empty(thing.Scene.FindComponents<Part>(includeInactive: false));
        Assert.Same(first, thing.Scene.FindComponent<Part>());
    }

    public class Part : Behaviour;
}
