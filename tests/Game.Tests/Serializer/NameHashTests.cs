/*
 * Holds name hashes to fixed numbers: starting from 23, each character multiplies by 31 and adds
 * its code, so "a" gives 23 * 31 + 97 = 810.
 */
using FastSerializer;

namespace Game.Tests.Serializer;

public class NameHashTests
{
    [Theory]
    [InlineData("", 23L)]
    [InlineData("a", 810L)]
    [InlineData("abc", 781547L)]
    [InlineData("appInfoAppInfoData[]", -65264773508841405L)]
    [InlineData("CoreFramework.Core.Room", -1544945657027988060L)]
    public void Names_have_the_numbers_that_saves_use(string name, long hash)
    {
        Assert.Equal(hash, name.GetInt64Hash());
        // The lower 32 bits of the long hash.
        Assert.Equal(unchecked((int)hash), name.GetInt32Hash());
    }
}
