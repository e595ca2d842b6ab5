namespace Platform;

/// <summary>Settings of bodies with bones, which this stage has none of. They are kept for others who play the same rooms.</summary>
public sealed partial class Animator
{
    public Vector3 RootPosition { get; set; }

    public Quaternion RootRotation { get; set; } = Quaternion.Identity;

    public bool BlendsLinearVelocity { get; set; }

    public bool AppliesRootMotion { get; set; }

    public bool LayersAffectMassCentre { get; set; }

    public bool LogsWarnings { get; set; } = true;

    public float FeetPivotWeight { get; set; }

    public float RecorderStartTime { get; set; }

    public float RecorderStopTime { get; set; }
}
