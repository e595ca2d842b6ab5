using System.Collections;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;

/// <summary>Plays particles all over a picture or an outline, with a sound, and lets them ebb away: foam on a head.</summary>
[Serializable, SavedModule("Extensions")]
public sealed class ShapedParticleSystemPlayer
{
    public ParticleSystemEntity? particleEntity;
    public AudioClip? audioClip;

    /// <summary>Seconds from the last particle of a fade-out to the stop.</summary>
    public float stopDelay = 5;

    public ParticleShape shapeType = ParticleShape.Mesh;
    public MeshBirth meshShapeType = MeshBirth.Triangle;

    private bool _shouldDestroyParticles;

    /// <summary>Counts plays and stops: a fade-out is over once another one has come.</summary>
    private int _commands;

    /// <summary>Its own, from the first sound until the entity is gone.</summary>
    public AudioController? AudioController { get; private set; }

    /// <param name="shapeRenderer">Its sprite is the shape.</param>
    /// <param name="position">Where the particles are; null for the place of the picture.</param>
    public void PlayParticle(SpriteRenderer? shapeRenderer, Vector3? position = null)
    {
        if (HasAll(shapeRenderer, "sprite renderer")) PlayAt(SpriteToMesh(shapeRenderer!.Sprite), position ?? shapeRenderer.Transform.Position);
    }

    public void PlayParticle(PolygonCollider2D? shapeCollider, Vector3? position = null)
    {
        if (HasAll(shapeCollider, "polygon collider")) PlayAt(PolygonToMesh(shapeCollider!), position ?? shapeCollider!.Transform.Position);
    }

    public void PlayParticle(Mesh? mesh)
    {
        if (mesh == null || particleEntity == null)
        {
            Warn(mesh == null ? "null Mesh received. Particle will not be played!" : "missing particle entity!");
            return;
        }

        _commands++;
        var system = particleEntity.particleSystem;
        (system.ShapeEnabled, system.Shape, system.MeshBirth, system.ShapeMesh) = (true, shapeType, meshShapeType, mesh);
        system.Play();
        PlayAudio();
    }

    /// <param name="instant">Otherwise it fades out. The lowered rate stays until the entity sets its own again.</param>
    /// <param name="host">What the fade-out runs on.</param>
    public void StopParticle(bool instant, Component? host = null)
    {
        if (particleEntity == null) return;

        if (!instant && host is { IsActiveAndEnabled: true })
        {
            _shouldDestroyParticles = true;
            host.StartRoutine(FadeOut(particleEntity.particleSystem, ++_commands));
            return;
        }

        if (!instant) Warn("has no active component to fade out on, and stops at once.");
        StopAtOnce();
    }

    /// <summary>Ends a fade-out that is still thinning the particles.</summary>
    public void CancelStopParticle() => _shouldDestroyParticles = false;

    public void PlayAudio()
    {
        if (AudioController == null && audioClip != null && particleEntity != null)
        {
            AudioController = SoundManager.GetSoundManager()?.Allocate(audioClip, lockController: true, is3D: true, particleEntity.Transform);
        }

        AudioController.PlayUnlessPlaying();
    }

    public void StopAudio() => AudioController.StopIfPlaying();

    public Mesh? SpriteToMesh(Sprite? sprite) => sprite == null
        ? null
        : OutlineMesh.Of(sprite.Vertices.ToArray(), sprite.Uv, sprite.Triangles.ToArray().Select(static corner => (int)corner));

    public Mesh PolygonToMesh(PolygonCollider2D collider) => OutlineMesh.Of(collider.Points);

    private static void Warn(string text) => Log.Warning($"{nameof(ShapedParticleSystemPlayer)} {text}");

    private bool HasAll(Component? shape, string kind)
    {
        if (shape != null && particleEntity != null) return true;

        Warn($"null {kind} or particle entity received. Particle will not be played!");
        return false;
    }

    private void PlayAt(Mesh? mesh, Vector3 position)
    {
        PlayParticle(mesh);
        particleEntity!.particleSystem.Transform.Position = position;
    }

    private void StopAtOnce()
    {
        _commands++;
        _shouldDestroyParticles = false;
        particleEntity.OrNull()?.particleSystem.Stop(clear: true);
        StopAudio();
    }

    private IEnumerator FadeOut(ParticleSystem system, int command)
    {
        var rate = system.EmissionRate.max;
        while (system.OrNull() is { IsPlaying: true, Count: > 0 })
        {
            if (!_shouldDestroyParticles || command != _commands) yield break;

            system.EmissionRate = rate /= 2;
            yield return Wait.Seconds(1);
        }

        yield return Wait.Seconds(stopDelay);
        if (command == _commands) StopAtOnce();
    }
}
