namespace Platform.Tests.Physics;

public sealed class BodyTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void A_crate_falls_and_comes_to_rest_on_the_floor()
    {
        var floor = new GameObject("floor").Add<EdgeCollider2D>();
        floor.Points = [new(-10, 0), new(10, 0)];
        var crate = new GameObject("crate");
        crate.Transform.Position = new Vector3(0, 5, 3);
        crate.Add<BoxCollider2D>();
        var body = crate.Add<Rigidbody2D>();
        Run(3);
        Assert.Equal(0.5f, crate.Transform.Position.y, 0.02f);
        Assert.Equal(3, crate.Transform.Position.z);
        Assert.True(body.IsSleeping);
    }

    private void Run(float seconds)
    {
        for (var i = 0; i < seconds * 50; i++) _stage.RunFrame(0.02f);
    }
}
