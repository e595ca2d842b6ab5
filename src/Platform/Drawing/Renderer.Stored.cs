namespace Platform;

/// <summary>
/// Settings for worlds with depth and shadows. Nothing in a flat one looks at them; they are kept so that what was
/// stored with a thing comes back with it.
/// </summary>
public abstract partial class Renderer
{
    public int ShadowCasting { get; set; }

    public bool ReceivesShadows { get; set; }

    public bool MayBeOccluded { get; set; } = true;

    public int MotionVectors { get; set; }

    public int LightProbes { get; set; }

    public int ReflectionProbes { get; set; }

    public Transform? ProbeAnchor { get; set; }

    public GameObject? ProbeVolume { get; set; }
}
