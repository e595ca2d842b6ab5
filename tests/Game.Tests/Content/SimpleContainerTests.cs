/*
 * Clamps, levels and events of a container held between 2 and 6 are checked in one pass per given
 * value.
 */
using Framework.Extensions;

namespace Game.Tests.Content;

public sealed class SimpleContainerTests
{
    /// <summary>
    /// A kept 3 gives (3 - 2) / (6 - 2) = 0.25, and 6 reaches the bound without raising OnFull.
    /// </summary>
    [Theory]
    [InlineData(7, 6, 1, "full")]
    [InlineData(6, 6, 1, "")]
    [InlineData(3, 3, 0.25f, "")]
    [InlineData(1, 2, 0, "empty")]
    public void It_keeps_within_its_bounds_and_tells_only_of_what_goes_beyond(float given, float kept, float percent, string told)
    {
        var (container, heard) = (new SimpleContainer { minimum = 2, maximum = 6 }, "");
        container.OnFull += () => heard += "full";
        container.OnEmpty += () => heard += "empty";
        container.Current = given;
        Assert.Equal((kept, percent, told), (container.Current, container.Percent, heard));
        Assert.Equal((percent == 0, percent == 1), (container.isEmpty, container.isFull));
    }
}
