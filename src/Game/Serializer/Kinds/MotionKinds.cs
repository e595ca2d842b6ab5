/*
 * Lists the properties by which audio, animation, particle and mesh objects are saved. Register
 * hands each list to SavedKind, which runs it later, when the kind is first needed. A property
 * gets the next free tag by its place in the list, and the tag, not the name, goes into the file.
 * A new property therefore belongs at the end of its list, and each one needs both a getter and a
 * setter.
 */
namespace FastSerializer;

/// <summary>Sounds, animations and particles. Whether they play, and where they are, starts anew on every visit.</summary>
internal static class MotionKinds
{
    public static void Register()
    {
        // Enabled is written first but has tag 18, because From(1) sets the count back for the
        // seventeen settings from IsMuted to MaxDistance. From(19) then steps over 18, as a tag
        // given twice would make the building of the tag table throw. Clip is 19, MixerGroup 20
        // and RolloffCurve 21; the curve is written only when there is one.
        SavedKind.Register<AudioSource>(static kind => kind
            .From(18).Add(source => source.Enabled)
            .From(1).Add(
                source => source.IsMuted, source => source.BypassesEffects, source => source.BypassesListenerEffects,
                source => source.BypassesReverbZones, source => source.PlaysOnWake, source => source.Loops, source => source.Priority,
                source => source.Volume, source => source.Pitch, source => source.StereoPan, source => source.SpatialBlend,
                source => source.ReverbZoneMix, source => source.DopplerLevel, source => source.Spread, source => source.Rolloff,
                source => source.MinDistance, source => source.MaxDistance)
            .From(19).Add(source => source.Clip, source => source.MixerGroup)
            .AddIf(source => source.RolloffCurve is not null, source => source.RolloffCurve));
        SavedKind.Register<AudioListener>(static kind => kind.Add(listener => listener.Enabled));
        // Tags run from Controller 1 to Culling 15.
        SavedKind.Register<Animator>(static kind => kind.Add(
            animator => animator.Controller, animator => animator.RootPosition, animator => animator.RootRotation,
            animator => animator.BlendsLinearVelocity, animator => animator.AppliesRootMotion, animator => animator.LayersAffectMassCentre,
            animator => animator.LogsWarnings, animator => animator.FiresCalls, animator => animator.Enabled,
            animator => animator.FeetPivotWeight, animator => animator.Speed, animator => animator.RecorderStartTime,
            animator => animator.RecorderStopTime, animator => animator.UpdateMode, animator => animator.Culling));
        // Tags run from Duration 1 to ColorOverLife 33. A property put in after Shape, which is
        // 17, would shift ShapeRadius from 18 to 19, and older records would be read into the
        // wrong settings.
        SavedKind.Register<ParticleSystem>(static kind => kind.Add(
            system => system.Duration, system => system.Loops, system => system.PlaysWhenEnabled, system => system.StartLifetime,
            system => system.StartSpeed, system => system.StartSize, system => system.StartRotation, system => system.StartColor,
            system => system.GravityModifier, system => system.Space, system => system.SimulationSpeed, system => system.Scaling,
            system => system.StopAction, system => system.MaxCount, system => system.EmissionRate, system => system.ShapeEnabled,
            system => system.Shape, system => system.ShapeRadius, system => system.ShapeThickness, system => system.ShapeDonutRadius,
            system => system.ShapeArc, system => system.ShapeAngle, system => system.ShapeSize, system => system.ShapeMesh,
            system => system.MeshBirth, system => system.Drag, system => system.Sway, system => system.Spin, system => system.Tumble,
            system => system.FadeIn, system => system.FadeOut, system => system.SizeOverLife, system => system.ColorOverLife));
        SavedKind.Register<ParticleRenderer>(static kind => kind.Add(
            renderer => renderer.Enabled, renderer => renderer.Materials, renderer => renderer.Sprite, renderer => renderer.Mode,
            renderer => renderer.CameraVelocityScale, renderer => renderer.VelocityScale, renderer => renderer.LengthScale,
            renderer => renderer.SortingLayerName, renderer => renderer.SortingOrder, renderer => renderer.MaskInteraction));
        // Setters run in the order of the record, so the vertices are in place before the
        // triangles that point at them.
        SavedKind.Register<Mesh>(static kind => kind.Add(
            mesh => mesh.Name, mesh => mesh.Vertices, mesh => mesh.TextureCoordinates, mesh => mesh.Triangles));
    }
}
