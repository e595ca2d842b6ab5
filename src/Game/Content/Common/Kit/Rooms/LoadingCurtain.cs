namespace Content.Common;

/// <summary>The curtain that falls while rooms change.</summary>
[SavedLast]
public class LoadingCurtain : Behaviour
{
    /// <summary>Sways while the player waits.</summary>
    public Transform? Picture;

    protected override void WhenFrame()
    {
        if (Picture != null) Picture.LocalRotation = Quaternion.AboutZ(5 * MathF.Sin(4 * Time.Now));
    }
}
