namespace Desktop.Tests;

[Collection(nameof(Census))]
public sealed class CensusTests
{
    [Fact]
    public void Who_moves_in_while_it_counts_is_counted_once()
    {
        var folder = Directory.CreateTempSubdirectory("roomfolk-fresh-");
        var found = Census.Take(folder.FullName, []);
        folder.Delete();
        Assert.Equal(1, found["hugo"]);
    }
}
