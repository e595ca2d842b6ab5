using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Lets arms and legs dangle: they swing against the way their owner is moved, and come to rest again.</summary>
public class Limbs : Behaviour
{
    /// <summary>Speeds are given for frames of this rate, whatever the real one is.</summary>
    private const float FramesPerSecond = 60;

    private const float Sideways = 90;

    public Module[] limbs = [];

    /// <summary>Slower than so many units a frame, it counts as still.</summary>
    public float minSpeedFactor = 0.1f;

    /// <summary>At so many units a frame, limbs swing as fast as they can.</summary>
    public float maxSpeedFactor = 3;

    /// <summary>The limbs have been put at rest once; a saved room brings back their pose.</summary>
    public bool isSaved;

    public bool isMoving;
    public Vector2 moveDelta;
    public bool freeze;
    public FlipConsidering considerFlip;

    /// <summary>Unknown before the first step and after a break, so that the way made meanwhile jerks nothing.</summary>
    private Vector2? lastPosition;

    /// <summary>Whose mirroring counts.</summary>
    public enum FlipConsidering
    {
        Parent = 0,
        Self = 1,
        None = 2,
    }

    public bool IsFlipped => considerFlip switch
    {
        FlipConsidering.Parent => Transform.Parent is { LocalScale.x: < 0 },
        FlipConsidering.Self => Transform.LocalScale.x < 0,
        _ => false,
    };

    public void SetFreeze(bool freeze) => (this.freeze, lastPosition) = (freeze, null);

    public void SetToDefaults(bool capturePose)
    {
        if (capturePose) CapturePose();
        foreach (var limb in limbs) limb.TurnTo(limb.defaultRotation);
    }

    public void CapturePose()
    {
        foreach (var limb in limbs)
        {
            if (limb.transform != null) limb.capturedRotation = limb.transform.GetRotation();
        }
    }

    public void SetFromCapture()
    {
        foreach (var limb in limbs) limb.TurnTo(limb.capturedRotation);
    }

    protected override void WhenEnabled() => lastPosition = null;

    protected override void WhenStarted()
    {
        if (isSaved) return;

        isSaved = true;
        SetToDefaults(capturePose: false);
        for (var i = 0; i < limbs.Length; i++)
        {
            if (limbs[i].transform == null) Log.Error($"Limb #{i} is not assigned on {(Transform.Parent is { } parent ? parent.Name + "/" : "")}{Name}.", this);
        }
    }

    protected override void WhenFrame()
    {
        if (freeze) lastPosition = null;
        if (freeze || Time.Delta <= 0) return;

        var frames = Time.Delta * FramesPerSecond;
        Vector2 position = Transform.Position;
        var step = (position - (lastPosition ?? position)) / frames;
        lastPosition = position;
        isMoving = step.Length >= minSpeedFactor;
        if (isMoving)
        {
            Swing(step, frames);
            return;
        }

        var flipped = IsFlipped;
        foreach (var limb in limbs) limb.Rotate(Time.Delta, relativeInertia: true, flipped);
    }

    private void Swing(Vector2 step, float frames)
    {
        moveDelta = step;
        var speed = Maths.InverseLerp(0, maxSpeedFactor, step.Length) * frames;
        var flipped = IsFlipped;
        foreach (var limb in limbs)
        {
            var angle = step.x > minSpeedFactor ? -Sideways
                : step.x < -minSpeedFactor ? Sideways
                : step.y < -minSpeedFactor ? limb.horizontalBalance * Sideways
                : 0;
            limb.Rotate(speed, angle, relativeInertia: flipped, flipped: false);
        }
    }

    /// <summary>One limb. Its angles are degrees in the world, so it hangs down however its owner leans.</summary>
    [Serializable]
    public sealed class Module
    {
        private const float NearEnough = 0.1f;

        public bool active = true;
        public Transform? transform;
        public float defaultRotation;
        public float capturedRotation;
        public float lowerLimit = -45;
        public float upperLimit = 45;

        /// <summary>It is left alone once it is where it wants to be.</summary>
        public bool discreetUpdate = true;

        public float rotationSpeed = 1;

        /// <summary>How far it flies up in a fall: 1 to the right, -1 to the left.</summary>
        public float horizontalBalance;

        public bool mirrorInertia;
        public float offset;

        /// <summary>It points there instead, as far as its limits allow.</summary>
        public Transform? lookAtTransform;

        public Module()
        {
        }

        public Module(
            Transform transform, float defaultRotation, float lowerLimit, float upperLimit, float rotationSpeed, float horizontalBalance,
            bool mirrorInertia, bool discreetUpdate)
        {
            (this.transform, this.defaultRotation, capturedRotation) = (transform, defaultRotation, defaultRotation);
            (this.lowerLimit, this.upperLimit, this.rotationSpeed) = (lowerLimit, upperLimit, rotationSpeed);
            (this.horizontalBalance, this.mirrorInertia, this.discreetUpdate) = (horizontalBalance, mirrorInertia, discreetUpdate);
        }

        /// <summary>A step towards its rest.</summary>
        public bool Rotate(float speed, bool relativeInertia, bool flipped) => Rotate(speed, defaultRotation, relativeInertia, flipped);

        /// <summary>A step towards an angle. False when it did not move.</summary>
        public bool Rotate(float speed, float angle, bool relativeInertia, bool flipped)
        {
            if (!active || transform.OrNull() is not { } limb) return false;

            if (relativeInertia && mirrorInertia) angle = -angle;
            if (lookAtTransform.OrNull() is { } seen) angle = ((Vector2)(seen.Position - limb.Position)).Degrees;

            // Asked anew each time: a load, a bed or a somersault may have turned it since its last step.
            var target = SafeAngle(angle, flipped);
            if (discreetUpdate && MathF.Abs(MathF.IEEERemainder(limb.GetRotation() - target, 360)) < NearEnough) return false;

            limb.Rotation = Quaternion.Lerp(limb.Rotation, Quaternion.AboutZ(target), rotationSpeed * speed);
            return true;
        }

        public float SafeAngle(float angle, bool flipped) => MathF.Min(MathF.Max(angle + offset, lowerLimit), upperLimit) * (flipped ? -1 : 1);

        internal void TurnTo(float degrees)
        {
            if (transform != null) transform.Rotation = Quaternion.AboutZ(degrees);
        }
    }
}
