using Framework.Core;

namespace Framework.Custom;

/// <summary>Sends a sign along a path. Its sound never stops once it has begun, so that should be very soft.</summary>
[SavedLast]
public sealed class Zorvi1PinkHatSign : Behaviour, IPutToRest
{
    /// <summary>Within the sign's parent.</summary>
    public Vector3[] points = [];

    public GameObject? theObject;
    public float timeToMove;
    public AudioClip? sound;

    private AudioController? ac;
    private Tween _ride;

    /// <summary>From wherever the sign is.</summary>
    public void Execute()
    {
        ac.PlayUnlessPlaying();
        _ride.Kill();
        if (theObject != null && points.Length > 0) _ride = theObject.Transform.TweenLocalPath(points, timeToMove);
    }

    /// <summary>On its way it may pass behind something, where no finger would find it again.</summary>
    public void PutToRest() => _ride.Kill(complete: true);

    protected override void WhenStarted() => ac = this.KeepSound(sound, loops: true);
}
