/*
 * Runs one outing of the swarm per tap: Tapped picks a person, Fly takes the swarm there,
 * HandleComplete tints the face, and FlyHomeAfter ends in StopParticles. The hive's collider is
 * off from the tap until StopParticles, so a second tap cannot start an outing on top of the
 * first. Follow keeps closestCharacter and the drag subscription in step. A drag before arrival
 * skips the tint and goes straight to the flight home.
 */
using Framework.Core;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>A tap sends the swarm to the nearest face, which it tints until somebody washes it. Whoever is carried off in time leaves the bees puzzled.</summary>
public sealed class Zorvi2BeeHive : Behaviour, IPutToRest
{
    private const float Speed = 1.5f;
    private const float TimeToTint = 0.5f;
    private const float PuzzledAtHome = 1;
    private const float PuzzledOnTheWay = 1.5f;

    /// <summary>The swarm.</summary>
    public Transform? targetToMove;

    /// <summary>A face that has its red, its green or its blue already is left as it is.</summary>
    public Color color;

    public ParticleSystem? beePs;
    public ParticleSystem? questionbeePs;
    public AudioClip? beesSound;

    private CharacterController? closestCharacter;
    private AudioController? beesAC;
    private Tween _tinting;

    public void PutToRest()
    {
        // Completing the tint, instead of dropping it, leaves the face in the full colour and not
        // halfway.
        _tinting.Kill(complete: true);
        Follow(null);
        this.KillTweens();
        targetToMove!.KillTweens();
        targetToMove!.Position = Transform.Position;
        StopParticles();
    }

    void IPutToRest.LetGoOf(GameObject leaving) => _tinting.Kill(complete: true);

    protected override void WhenStarted()
    {
        GetBelow<Clickable>()?.onPointerTap += Tapped;
        beesAC = this.KeepSound(beesSound, loops: true);
    }

    protected override void WhenDestroyed() => Follow(null);

    private static bool ShareAChannel(Color a, Color b) => Same(a.r, b.r) || Same(a.g, b.g) || Same(a.b, b.b);

    /// <summary>
    /// Compares in whole steps of 255, cut off and not rounded: 0.5 gives 127.5 and 0.499 gives
    /// 127.245, so both count as 127 and are the same.
    /// </summary>
    private static bool Same(float a, float b) => (int)(a * 255) == (int)(b * 255);

    private void Tapped(UpInputData data)
    {
        Follow(GetClosestCharacter());
        beePs.OrNull()?.Play();
        SetTappable(false);
        if (closestCharacter is null)
        {
            questionbeePs.OrNull()?.Play();
            this.TweenTimer(PuzzledAtHome).OnCompleted(StopParticles);
            return;
        }

        beesAC.PlayUnlessPlaying();
        Fly((closestCharacter.socketData.face.OrNull()?.Transform ?? closestCharacter.Transform).Position).OnCompleted(HandleComplete);
    }

    /// <summary>
    /// With nobody to choose from, MinBy gives null, which sends Tapped into its puzzled branch.
    /// </summary>
    private CharacterController? GetClosestCharacter() => GameObject.Scene.GetAll<CharacterController>()
        .Where(static person => person.Transform.Parent is not null)
        .MinBy(person => ((Vector2)(person.Transform.Position - Transform.Position)).Length);

    /// <summary>
    /// Lets go of the last person before taking the next, so at most one drag handler is attached.
    /// Null only lets go.
    /// </summary>
    private void Follow(CharacterController? person)
    {
        closestCharacter.OrNull()?.Get<Draggable>()?.onPointerMoved -= Zorvi2BeeHive_onPointerMoved;
        closestCharacter = person;
        person?.Get<Draggable>()?.onPointerMoved += Zorvi2BeeHive_onPointerMoved;
    }

    private void Zorvi2BeeHive_onPointerMoved(DragInputData data)
    {
        // Letting go first makes one move enough: further moves of the same drag do not restart
        // the flight home.
        Follow(null);
        questionbeePs.OrNull()?.Play();
        targetToMove!.KillTweens();
        FlyHomeAfter(PuzzledOnTheWay);
    }

    private void HandleComplete()
    {
        // Looked up before Follow(null), which forgets the person.
        var face = closestCharacter.OrNull() is { IsActiveAndEnabled: true } person ? person.GetBelow<CharacterFace>()?.Get<SpriteRenderer>() : null;
        Follow(null);
        if (face is not null && !ShareAChannel(face.Color, color)) _tinting = face.TweenColor(color, TimeToTint);
        // The wait is as long as the tint, so the swarm leaves a finished face.
        FlyHomeAfter(TimeToTint);
    }

    private void FlyHomeAfter(float seconds) => Fly(Transform.Position).Delay(seconds).OnCompleted(StopParticles);

    private Tween Fly(Vector3 to) => targetToMove!.TweenMove(to).AtSpeed(Speed).Ease(Ease.Linear);

    private void StopParticles()
    {
        beePs.OrNull()?.Stop(clear: true);
        questionbeePs.OrNull()?.Stop();
        beesAC.StopIfPlaying();
        SetTappable(true);
    }

    private void SetTappable(bool tappable) => GetBelow<CircleCollider2D>()?.Enabled = tappable;
}
