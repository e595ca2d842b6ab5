/*
 * Checks how positions, angles, scales and rectangles carry over between parent and child, using
 * bare game objects on a Stage that lives for one test. Most tests set values, change the parent
 * or the hierarchy, and compare world or local results within the same call, without running a
 * frame. The reparenting test takes its parents from Parents and compares points through
 * AssertClose, as rotation and scaling leave small rounding errors.
 */
namespace Platform.Tests.Objects;

public sealed class TransformTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// The sizes along x and y differ only at the quarter turn; elsewhere they are equal apart from
    /// sign. At other angles an uneven scale would slant the child, which position, rotation and
    /// scale alone cannot undo. At 90 degrees with scale (2, 0.5), the child's scale (1, 3) becomes
    /// 1 / 0.5 = 2 and 3 / 2 = 1.5 in size.
    /// </summary>
    public static TheoryData<Vector3, float, Vector3> Parents => new()
    {
        { new Vector3(0, 0), 0, Vector3.One },
        { new Vector3(3, -2, 1), 30, new Vector3(2, 2, 1) },
        { new Vector3(3, -2), 90, new Vector3(2, 0.5f, 1) },
        { new Vector3(1, 1), 200, new Vector3(-1, 1, 1) },
        { new Vector3(1, 1), 45, new Vector3(-2, -2, 1) },
    };

    [Theory, MemberData(nameof(Parents))]
    public void Reparenting_keeps_what_the_player_sees(Vector3 position, float angle, Vector3 scale)
    {
        var parent = new GameObject("parent").Transform;
        (parent.Position, parent.LocalEulerAngles, parent.LocalScale) = (position, new Vector3(0, 0, angle), scale);
        var child = new GameObject("child").Transform;
        (child.Position, child.LocalEulerAngles, child.LocalScale) = (new Vector3(4, 5, 6), new Vector3(0, 0, 0), new Vector3(1, 3, 1));
        Vector3[] corners = [new(1, 0), new(0, 1), new(-1, -1)];
        // ToArray fixes the world points now. Left lazy, the query would run after SetParent and
        // compare the new state with itself.
        var before = corners.Select(child.LocalToWorld).ToArray();

        child.SetParent(parent);
        AssertClose(before, corners.Select(child.LocalToWorld));
        AssertClose(corners, before.Select(child.WorldToLocal));

        child.SetParent(null);
        AssertClose(before, corners.Select(child.LocalToWorld));
        // Squared, because a trip through a mirrored parent may return the scale as -1 with a
        // matching rotation, which looks the same.
        Assert.Equal(1, child.LocalScale.x * child.LocalScale.x, 3);
    }

    [Fact]
    public void A_change_above_shows_below_within_the_same_call()
    {
        var parent = new GameObject("parent").Transform;
        var child = new GameObject("child", parent).Transform;
        child.LocalPosition = new Vector3(1, 0);
        // Reading the position before the change matters: a world position remembered from here
        // would be out of date below.
        Assert.Equal(new Vector3(1, 0), child.Position);

        parent.LocalScale = new Vector3(-2, 1, 1);
        parent.Position = new Vector3(5, 5);
        // The child's 1 is scaled by -2 and added to the parent's 5, giving 3; y stays at 5.
        Assert.Equal(new Vector3(3, 5), child.Position);
        Assert.Equal(new Vector3(-2, 1, 1), parent.LocalScale);
    }

    [Fact]
    public void A_flattened_parent_neither_breaks_nor_spreads_nonsense()
    {
        var parent = new GameObject("parent").Transform;
        parent.LocalScale = Vector3.Zero;
        var child = new GameObject("child").Transform;
        child.Position = new Vector3(2, 2);
        child.SetParent(parent);
        // Undoing a scale of zero would divide by zero, so the child falls back to scale one and
        // position zero instead of taking on infinity or NaN.
        Assert.Equal(Vector3.One, child.LocalScale);
        Assert.Equal(Vector3.Zero, child.LocalPosition);
    }

    [Theory]
    [InlineData(0, 0, 30)]
    [InlineData(0, 0, -90)]
    [InlineData(20, 40, 60)]
    [InlineData(-80, 170, 350)]
    public void Angles_come_back_from_0_to_360(float x, float y, float z)
    {
        var transform = new GameObject("thing").Transform;
        transform.EulerAngles = new Vector3(x, y, z);
        var angles = transform.EulerAngles;
        Assert.InRange(angles.z, 0, 360);
        // Rotations are compared, not angles, because several triples describe the same turn: -90
        // has to come back as 270.
        Assert.True(Quaternion.Angle(Quaternion.Euler(x, y, z), Quaternion.Euler(angles)) < 0.1f, angles.ToString());
    }

    [Fact]
    public void A_rectangle_follows_its_parents_rectangle()
    {
        var panel = new GameObject("panel").Add<RectTransform>();
        panel.SizeDelta = new Vector2(10, 6);
        var button = new GameObject("button", panel).Add<RectTransform>();
        (button.AnchorMin, button.AnchorMax, button.Pivot) = (new Vector2(1, 0), new Vector2(1, 0), new Vector2(1, 0));
        (button.SizeDelta, button.AnchoredPosition) = (new Vector2(2, 1), new Vector2(-1, 1));
        // The lower right corner of the 10 by 6 panel lies at (5, -3) from its middle; the
        // anchored offset (-1, 1) leads to (4, -2).
        Assert.Equal(new Vector3(4, -2), button.LocalPosition);

        panel.SizeDelta = new Vector2(20, 6);
        // Twice the width moves that corner to x = 10, so the button goes to 9 while its anchored
        // offset stays as set.
        Assert.Equal(new Vector3(9, -2), button.LocalPosition);
        Assert.Equal(new Vector2(-1, 1), button.AnchoredPosition);

        (button.AnchorMin, button.AnchorMax) = (new Vector2(0, 0), new Vector2(1, 1));
        (button.OffsetMin, button.OffsetMax) = (new Vector2(1, 1), new Vector2(-1, -1));
        // Anchored to opposite corners, the button takes the panel's 20 by 6 less 1 on each side.
        Assert.Equal(new Vector2(18, 4), button.Rect.Size);
        Assert.Same(button, button.GameObject.Transform);
        // Adding a RectTransform takes the place of the Transform the object was made with, so the
        // panel's list of children has to point to the new one.
        Assert.Same(button, panel.GetChild(0));
    }

    private static void AssertClose(IEnumerable<Vector3> expected, IEnumerable<Vector3> actual)
    {
        // Zip pairs by order and stops at the shorter sequence, so both must be of equal length;
        // the calls above pass three points each.
        foreach (var (a, b) in expected.Zip(actual)) Assert.True(Vector3.Distance(a, b) < 1e-3f, $"{a} is not {b}");
    }
}
