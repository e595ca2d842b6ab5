/*
 * Turns the sprites towards a socket that the thing merely hovers over, with a looping sound and
 * particles for as long as that lasts. WhenStarted finds the parts and hooks the socket events;
 * each drag event then runs one step of ExecuteModules, and leaving the socket or being put to
 * rest runs StopModules. _isLooking tells the first step from later ones and lets a stop happen
 * once, while _isBlowing does the same for the particles.
 */
using Framework.ActionModules;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;
using Matrix3x2 = System.Numerics.Matrix3x2;

namespace Framework.Extensions;

/// <summary>The thing turns to the socket that it hovers over, and works on it with a sound and particles: a hair dryer.</summary>
public class DraggableLookAt : Behaviour, IPutToRest, IMovesLook
{
    /// <summary>What turns, drawn pointing to the right; left out, the first child.</summary>
    public Transform? sprites;

    public AudioClip? sound;
    public ParticleSystemEntity? particleEntity;
    public float clampMinDegrees = -90;
    public float clampMaxDegrees = 90;
    /// <summary>
    /// Handed to the look-at module once, at the start, so a later change has no effect.
    /// </summary>
    public float animateSpeed = 12;

    private readonly ActionModuleParticleSystemControl _particleSystemController = new();
    private DraggableSocketHandler? draggableSocketHandler;
    private ModuleDraggableLookAt? lookAtModule;
    private AudioController? _audioController;
    private bool _isLooking;
    private bool _isBlowing;

    /// <summary>
    /// Size belongs to it because looking to the other side can change the horizontal scale.
    /// </summary>
    LookParts IMovesLook.MovedParts => _isLooking ? LookParts.Turn | LookParts.Size : LookParts.None;

    public virtual void ToggleEvents(bool add)
    {
        if (draggableSocketHandler.OrNull() is not { } handler) return;

        // Unhooking first means that adding twice still leaves one subscription, and one step for
        // each drag event.
        handler.onOverSocketDrag -= DraggableSocketHandler_OnOverSocketDrag;
        handler.onOverSocketExit -= Draggable_OnOverSocketExit;
        if (!add) return;

        handler.onOverSocketDrag += DraggableSocketHandler_OnOverSocketDrag;
        handler.onOverSocketExit += Draggable_OnOverSocketExit;
    }

    /// <summary>One step of turning to the target.</summary>
    public void ExecuteModules(Component target)
    {
        // Its size is remembered now, and is not to be that of a bounce.
        if (!_isLooking) sprites!.KillTweens(complete: true);

        _isLooking = true;
        PlaySound();
        StartParticles();

        // Place and scale are read before LookAt changes them. If the scale goes from 1 to -1, the
        // picture has flipped over in one step, and TurnFrom glides it there from the old place.
        var seen = sprites!.GetSeenPlace();
        var side = sprites!.LocalScale.x;
        lookAtModule?.LookAt(target, sprites!, new Vector2(clampMinDegrees, clampMaxDegrees));
        if (sprites!.LocalScale.x != side) TurnFrom(seen);
    }

    public void StopModules()
    {
        if (!_isLooking) return;

        _isLooking = false;
        StopSound();
        StopParticles();
        // Checked only now, so that sound and particles stop even when the sprites are gone.
        if (sprites == null) return;

        var seen = sprites!.GetSeenPlace();
        lookAtModule?.StopLookAt();
        TurnFrom(seen);
    }

    public void PlaySound() => _audioController.PlayUnlessPlaying();

    public void StopSound() => _audioController.StopIfPlaying();

    public void StartParticles()
    {
        // Particles that have run out by themselves while _isBlowing is still set are started
        // again at the next step.
        if (particleEntity == null || (_isBlowing && particleEntity.IsPlaying)) return;

        _isBlowing = true;
        _particleSystemController.Execute(particleEntity.particleSystem.Transform, 0, 0);
        _particleSystemController.Complete();
    }

    public void StopParticles()
    {
        if (particleEntity == null || !_isBlowing) return;

        _isBlowing = false;
        _particleSystemController.Revert(particleEntity.particleSystem.Transform, 0, 0);
        _particleSystemController.Complete();
    }

    void IPutToRest.PutToRest() => StopModules();

    protected override void WhenStarted()
    {
        // Has to precede the check below, which would otherwise report sprites that were merely
        // left out of the settings.
        if (sprites == null && Transform.ChildCount > 0) sprites = Transform.GetChild(0);

        var handler = Get<DraggableSocketHandler>();
        var missing = Get<Draggable>() is null ? "a draggable component" : handler is null ? "a draggable socket handler component" : sprites == null ? "Sprites GO" : null;
        if (missing is not null)
        {
            Log.Warning($"{GetType().FullName} could not find {missing} on {Name}", this);
            return;
        }

        // Its own player: a shared one would be playing somebody else's sound by the time it is needed.
        _audioController = this.KeepSound(sound, loops: true);
        (draggableSocketHandler, lookAtModule) = (handler, new ModuleDraggableLookAt(animateSpeed));
        // Hooked up last, since the handlers use the fields set just above. After a warning
        // nothing is hooked, and ToggleEvents finds no handler to work on.
        ToggleEvents(true);
    }

    protected override void WhenDestroyed() => ToggleEvents(false);

    protected virtual void DraggableSocketHandler_OnOverSocketDrag(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (draggableSocketHandler!.OnlyHoverAndDontReceive(socket)) ExecuteModules(socket);
    }

    protected virtual void Draggable_OnOverSocketExit(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        // The same test as for dragging, so leaving a socket that would take the thing does not
        // end the work.
        if (draggableSocketHandler!.OnlyHoverAndDontReceive(socket)) StopModules();
    }

    /// <summary>What turns over or back at once is drawn on its way.</summary>
    private void TurnFrom(in Matrix3x2 seen)
    {
        // Finds where the item would have to be for its sprites to appear at the old place, and
        // glides it from there. Along one axis, with the item at 5, the sprites now at 6 and seen
        // before at 4, that is 5 - 6 + 4 = 3. The order of the factors matters, and a place that
        // cannot be inverted, such as one with a scale of 0, gets no glide.
        if (draggableSocketHandler.OrNull()?.draggable.OrNull() is { } item && Matrix3x2.Invert(sprites!.GetPlace(), out var toLook)) item.GlideFrom(item.GetPlace() * toLook * seen);
    }
}
