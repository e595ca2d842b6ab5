/*
 * Runs a sneeze as a routine: Wonder for 0.7 seconds, then Laugh with closed eyes for 0.5. A
 * filled _mood also marks a sneeze under way, so another cannot start until PutToRest, which ends
 * it early or on time, has cleared it.
 */
using System.Collections;
using Framework.Core;
using Framework.Extensions;

namespace Content.Common;

/// <summary>Has the face beside it draw breath and sneeze, and then be in its old mood again.</summary>
[SavedLast]
public class Sneezer : Behaviour, IPutToRest
{
    private const float Breath = 0.7f;
    private const float Blast = 0.5f;

    public AudioClip? Sound;

    /// <summary>What flies from the nose.</summary>
    public GameObject? Cloud;

    private int? _mood;
    private Tween _nod;

    public void Sneeze()
    {
        if (_mood is null && IsActiveAndEnabled && Get<CharacterFace>() is { } face) StartRoutine(Run(face));
    }

    public void PutToRest()
    {
        StopRoutines();
        // Completed, not just stopped, so that the head is not left squashed midway.
        _nod.Kill(complete: true);
        if (_mood is { } mood) Get<CharacterFace>()?.ChangeEmotion(mood, silent: true);
        _mood = null;
    }

    protected override void WhenDisabled()
    {
        if (!GameObject.Scene.IsUnloading) PutToRest();
    }

    private IEnumerator Run(CharacterFace face)
    {
        // Ends a running laugh first, or Laugh would be stored as the old mood.
        Get<Laughter>()?.PutToRest();
        _mood = face.currentEmotion;
        this.Say(Sound);
        face.ChangeEmotion(CharacterEmotionType.Wonder, silent: true);
        yield return Wait.Seconds(Breath);

        face.ChangeEmotion(CharacterEmotionType.Laugh, silent: true);
        face.EyesClose();
        // The punch goes with the head's own scale: at 0.5 it is 0.1 across and -0.125 up.
        if (Transform.Parent is { } head) _nod = head.PunchScale(Vector3.Scale(head.LocalScale, new Vector3(0.2f, -0.25f, 0)), Blast, vibrato: 6, elasticity: 0.6f);
        if (Cloud != null) this.LetFly(Cloud!, Transform.Position);
        yield return Wait.Seconds(Blast);

        PutToRest();
    }
}
