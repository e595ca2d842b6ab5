namespace Content.Common;

/// <summary>A ribbon that is pulled along behind its object, and catches up when that rests.</summary>
[NotSaved, Needs(typeof(LineRenderer))]
public class Trail : Behaviour
{
    private const int Links = 12;

    /// <summary>About so many seconds its end lags behind.</summary>
    public float Lag = 0.2f;

    private LineRenderer _ribbon = null!;

    protected override void WhenCreated()
    {
        _ribbon = Get<LineRenderer>()!;
        _ribbon.Points = [.. Enumerable.Repeat(Transform.Position, Links)];
    }

    protected override void WhenLateFrame()
    {
        var pull = Time.Delta / (Time.Delta + Lag / Links);
        _ribbon.SetPoint(0, Transform.Position);
        for (var i = 1; i < Links; i++) _ribbon.SetPoint(i, Vector3.Lerp(_ribbon.GetPoint(i), _ribbon.GetPoint(i - 1), pull));
    }
}
