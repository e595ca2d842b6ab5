/*
 * Lists what is saved of the 2D physics objects, one SavedKind registration for each type.
 * Register covers bodies, effectors and the surface material itself and calls RegisterColliders
 * and RegisterJoints for the rest. Tags count up from 1 in the order of the calls, so settings may
 * only be added at the end of a list. Reading applies the fields in the order in which they were
 * written, and the polygon's paths depend on that.
 */
namespace FastSerializer;

/// <summary>Bodies, colliders, joints, effectors and the material of surfaces.</summary>
internal static class PhysicsKinds
{
    public static void Register()
    {
        // Type is passed on as an int, so the check that enums get on reading does not apply to
        // it; the clamp stands in for it and turns 7 into 2 and -1 into 0. Type has tag 1, and the
        // list after it starts with Material at 2.
        SavedKind.Register<Rigidbody2D>(static kind => kind
            // A fixed body comes back as one that is moved by hand.
            .Add("Type", body => Math.Min((int)body.Type, (int)BodyType.Kinematic), (body, type) => body.Type = (BodyType)Math.Clamp(type, 0, 2))
            .Add(
                body => body.Material, body => body.Simulated, body => body.UsesAutoMass, body => body.Mass, body => body.LinearDrag,
                body => body.AngularDrag, body => body.GravityScale, body => body.Detection, body => body.SleepMode,
                body => body.Interpolation, body => body.Constraints));

        RegisterColliders();
        RegisterJoints();

        // ColliderMask has tag 10 and is left out when it covers all layers. A record without it
        // does not touch the mask that the object has.
        SavedKind.Register<AreaEffector2D>(static kind => kind
            .Add(
                area => area.UsesColliderMask, area => area.UsesGlobalAngle, area => area.ForceAngle, area => area.ForceMagnitude,
                area => area.ForceVariation, area => area.ForceTarget, area => area.LinearDrag, area => area.AngularDrag, area => area.Enabled)
            .AddIf(area => area.ColliderMask != LayerMask.All, area => area.ColliderMask));
        SavedKind.Register<SurfaceEffector2D>(static kind => kind.Add(
            belt => belt.UsesColliderMask, belt => belt.ColliderMask, belt => belt.Speed, belt => belt.SpeedVariation, belt => belt.ForceScale,
            belt => belt.UsesContactForce, belt => belt.UsesFriction, belt => belt.UsesBounce, belt => belt.Enabled));
        SavedKind.Register<PhysicsMaterial2D>(static kind => kind.Add(
            material => material.Bounciness, material => material.Friction, material => material.Name));
    }

    private static void RegisterColliders()
    {
        SavedKind.Register<BoxCollider2D>(static kind => kind.Add(
            box => box.Material, box => box.IsTrigger, box => box.UsedByEffector, box => box.UsedByComposite, box => box.AutoTiling,
            box => box.Offset, box => box.Size, box => box.EdgeRadius, box => box.Enabled));
        SavedKind.Register<CapsuleCollider2D>(static kind => kind.Add(
            capsule => capsule.Material, capsule => capsule.IsTrigger, capsule => capsule.UsedByEffector, capsule => capsule.Offset,
            capsule => capsule.Size, capsule => capsule.Direction, capsule => capsule.Enabled));
        SavedKind.Register<CircleCollider2D>(static kind => kind.Add(
            circle => circle.Material, circle => circle.IsTrigger, circle => circle.UsedByEffector, circle => circle.Offset,
            circle => circle.Radius, circle => circle.Enabled));
        SavedKind.Register<EdgeCollider2D>(static kind => kind.Add(
            edge => edge.Material, edge => edge.IsTrigger, edge => edge.UsedByEffector, edge => edge.Offset, edge => edge.EdgeRadius,
            edge => edge.Enabled, edge => edge.Points));
        // Points has tag 7 and FurtherPaths tag 9. Points must be read first, because SetOnlyPath
        // cuts the polygon down to one path and the further paths are then added behind it.
        SavedKind.Register<PolygonCollider2D>(static kind => kind
            .Add(
                polygon => polygon.Material, polygon => polygon.IsTrigger, polygon => polygon.UsedByEffector,
                polygon => polygon.UsedByComposite, polygon => polygon.AutoTiling, polygon => polygon.Offset)
            .Add("Points", polygon => polygon.Points, SetOnlyPath)
            .Add(polygon => polygon.Enabled)
            .AddOwn("FurtherPaths", WriteFurtherPaths, ReadFurtherPath));
    }

    private static void RegisterJoints()
    {
        // The break force goes through AddLimit, as a joint that never breaks has an endless one,
        // which the common rule for floats is not meant for.
        SavedKind.Register<DistanceJoint2D>(static kind => kind
            .Add(
                joint => joint.CollideConnected, joint => joint.ConnectedBody, joint => joint.AutoConnectedAnchor, joint => joint.Anchor,
                joint => joint.ConnectedAnchor, joint => joint.AutoDistance, joint => joint.Distance, joint => joint.MaxDistanceOnly)
            .AddLimit("BreakForce", joint => joint.BreakForce, (joint, force) => joint.BreakForce = force)
            .Add(joint => joint.Enabled));
        // The reset runs once, before the first field, so a motor or limit setting that the record
        // lacks ends up off or zero and not at what the joint had before. A record with no fields
        // skips the reset too.
        SavedKind.Register<HingeJoint2D>(static kind => kind
            .BeforeReading(static joint =>
            {
                joint.UsesMotor = joint.UsesLimits = false;
                joint.MotorSpeed = joint.MaxMotorTorque = joint.LowerLimit = joint.UpperLimit = 0;
            })
            .Add(
                joint => joint.MotorSpeed, joint => joint.MaxMotorTorque, joint => joint.UsesMotor, joint => joint.LowerLimit,
                joint => joint.UpperLimit, joint => joint.UsesLimits, joint => joint.Anchor, joint => joint.ConnectedAnchor,
                joint => joint.AutoConnectedAnchor)
            .AddLimit("BreakForce", joint => joint.BreakForce, (joint, force) => joint.BreakForce = force)
            .AddLimit("BreakTorque", joint => joint.BreakTorque, (joint, torque) => joint.BreakTorque = torque)
            .Add(joint => joint.ConnectedBody, joint => joint.CollideConnected, joint => joint.Enabled));
        SavedKind.Register<TargetJoint2D>(static kind => kind
            .Add(
                joint => joint.Anchor, joint => joint.Target, joint => joint.AutoTarget, joint => joint.MaxForce, joint => joint.DampingRatio,
                joint => joint.Frequency)
            .AddLimit("BreakForce", joint => joint.BreakForce, (joint, force) => joint.BreakForce = force)
            .Add(joint => joint.Enabled));
    }

    /// <summary>
    /// Dropping to one path first clears away further paths that the object already had; otherwise
    /// the saved ones would be added behind them.
    /// </summary>
    private static void SetOnlyPath(PolygonCollider2D polygon, Vector2[] points)
    {
        polygon.PathCount = 1;
        polygon.Points = points;
    }

    /// <summary>
    /// Each path after the first gets a record of its own, all under the same tag: three paths give
    /// two records, and one path gives none. Path 0 is left to the Points setting.
    /// </summary>
    private static void WriteFurtherPaths(PolygonCollider2D polygon, int tag, SerializationTree tree)
    {
        for (int i = 1; i < polygon.PathCount; i++)
        {
            tree.writer.WriteVector2ArrayField(tag, Measures.Storable(polygon.GetPath(i)));
        }
    }

    /// <summary>
    /// Called once for each record. The index is one past the last path, so after SetOnlyPath the
    /// first record goes to index 1; for the next to go to 2, SetPath has to raise PathCount.
    /// </summary>
    private static void ReadFurtherPath(PolygonCollider2D polygon, DeserializationTree tree) =>
        polygon.SetPath(polygon.PathCount, Measures.Checked(tree.reader.ReadVector2ArrayField(), tree.reader));
}
