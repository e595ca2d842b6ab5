/*
 * Each late frame this centres the weather on the main camera, shows its particle pictures only in
 * outdoor rooms, and lets the sound follow whether the particle group is on.
 */
using Framework.Core;
using Framework.Core.Managers;

namespace Content.Common;

/// <summary>Keeps rain, snow or leaves before the view. Indoors they go on, but are neither seen nor heard.</summary>
[SavedLast, Needs(typeof(EnvironmentParticles)), RunOrder(100)]
public class Weather : Behaviour
{
    private const float SwellSeconds = 0.8f;

    private EnvironmentParticles? _group;
    private List<ParticleRenderer> _pictures = [];
    private RoomManager? _rooms;
    private AudioSource? _sound;

    protected override void WhenStarted()
    {
        (_group, _pictures, _sound) = (Get<EnvironmentParticles>(), GetAllBelow<ParticleRenderer>(), Get<AudioSource>());
        _rooms = ManagerRunner.FindManager<RoomManager>();
    }

    protected override void WhenLateFrame()
    {
        if (Camera.Main.OrNull() is { } view) Transform.Position = (Vector2)view.Transform.Position;

        // While no room is known the comparison is false, which counts as indoors: hidden and
        // silent.
        var isOutdoors = _rooms?.CurrentRoom?.environmentType == EnvironmentType.Outdoors;
        foreach (var picture in _pictures) picture.Enabled = isOutdoors;
        if (_sound is null) return;

        // A frame of 0.08 seconds moves the volume by 0.1, so a full swell or fade takes 0.8;
        // indoors it is cut at once.
        _sound.Volume = isOutdoors ? Math.Clamp(_sound.Volume + (_group!.IsOn ? 1 : -1) * Time.Delta / SwellSeconds, 0, 1) : 0;
        // The clamp ends a fade at exactly 0, so this equality is met.
        if (_sound.Volume == 0) _sound.Stop();
        else if (!_sound.IsPlaying) _sound.Play();
    }
}
