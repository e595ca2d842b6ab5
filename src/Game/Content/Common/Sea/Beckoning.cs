namespace Content.Common;

/// <summary>Glints that call from the edge of the view while their place is out of sight, so that a child slides there.</summary>
[SavedLast]
public class Beckoning : KeptInView
{
    protected override void WhenFrame() => FindRoom();
}
