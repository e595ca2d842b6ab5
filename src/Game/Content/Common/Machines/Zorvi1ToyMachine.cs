/*
 * Ties a button, two spawners and two lights to one stored day. WhenStarted settles whether a
 * present is due and which spawner stands in place, and a tap then goes by those two fields alone.
 * A tap that gives a present stores today and clears canSpawn, so later taps only get the refusal.
 * PutToRest cuts short what still moves.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>
/// A capsule machine that gives one present a day: a toy while it has any, and then a sweet. It looks at the calendar only when
/// its room loads. Both spawners lie at the middle of their parent, which is where presents come out.
/// </summary>
public class Zorvi1ToyMachine : Behaviour, IPutToRest
{
    private const string KEY_TOYSPAWNER_TIMER = "toyspawnertimer";

    private static readonly Vector3 OutOfSight = new(0, 100, 0);

    [RequiredField]
    public SocketCustomDisplay? toySpawner;

    [RequiredField]
    public SimpleSpawner? candySpawner;

    [RequiredField]
    public Clickable? triggerButton;

    public SpriteRenderer? greenSr;
    public SpriteRenderer? redSr;

    /// <summary>Its children rattle.</summary>
    public Transform? balls;

    public AudioClip? spawnSound;
    public AudioClip? cantSpawnSound;

    private readonly StoredDay _lastPresent = new(KEY_TOYSPAWNER_TIMER);
    private readonly List<Tween> _shakes = [];
    /// <summary>
    /// Settled in WhenStarted, and only when a present is due, so it means nothing while canSpawn
    /// is false.
    /// </summary>
    private bool toySpawnerActive;
    private bool canSpawn;

    /// <summary>Whether a present is due.</summary>
    public bool CheckPassedDay() => _lastPresent.HasPassed;

    public void PutToRest()
    {
        foreach (var shake in _shakes) shake.Kill(complete: true);
        _shakes.Clear();
        if (triggerButton.OrNull()?.Transform is not { } button) return;

        // The way back starts only when the way there is completed, so a turn killed half way
        // leaves the button askew. The rotation is therefore set by hand.
        button.KillTweens();
        button.LocalRotation = Quaternion.Identity;
    }

    protected override void WhenStarted()
    {
        if (toySpawner == null || candySpawner == null || triggerButton == null) return;

        // Wired before the early return below, so that a tap is still answered when no present is
        // due.
        triggerButton.onPointerTap += TriggerButton_onPointerTap;
        candySpawner.OnItemSpawned += static sweet => sweet.Get<Draggable>()?.ComesByItself = true;
        ShowDue(CheckPassedDay());
        if (!canSpawn) return;

        toySpawner.socket.OrNull()?.TakeStock();
        toySpawnerActive = toySpawner.CanSpawn;
        // One spawner gets the middle and the other is parked 100 units up, so two presents never
        // share the opening.
        toySpawner.Transform.LocalPosition = toySpawnerActive ? Vector3.Zero : OutOfSight;
        candySpawner.Transform.LocalPosition = toySpawnerActive ? OutOfSight : Vector3.Zero;
    }

    protected override void WhenDestroyed() => triggerButton?.onPointerTap -= TriggerButton_onPointerTap;

    private void TriggerButton_onPointerTap(UpInputData inputData)
    {
        // canSpawn changes only at the end of this method, so the sound, the turn and the present
        // agree.
        SoundManager.GetSoundManager()?.Play(canSpawn ? spawnSound : cantSpawnSound);
        if (!canSpawn)
        {
            TurnButton(-30, seconds: 0.2f);
            return;
        }

        TurnButton(-90, seconds: 0.4f);
        // Both spawners are known to be set: the tap is wired only after WhenStarted has checked
        // them.
        if (toySpawnerActive) toySpawner!.Spawn();
        else candySpawner!.SpawnItem();

        foreach (var ball in balls.OrNull()?.Children ?? []) _shakes.Add(ball.ShakeRotation(new Vector3(0, 0, 90), seconds: 0.5f));
        _lastPresent.SetToToday();
        ShowDue(false);
    }

    /// <summary>There and back.</summary>
    private void TurnButton(float degrees, float seconds)
    {
        var button = triggerButton!.Transform;
        // The same time is spent each way: a present takes 0.4 + 0.4 = 0.8 seconds, a refusal 0.2
        // + 0.2 = 0.4.
        button.TweenLocalTurn(degrees, seconds).OnCompleted(() => button.TweenLocalTurn(0, seconds));
    }

    /// <summary>
    /// Nothing else writes canSpawn, so the lights cannot disagree with it.
    /// </summary>
    private void ShowDue(bool isDue)
    {
        canSpawn = isDue;
        greenSr.OrNull()?.Enabled = isDue;
        redSr.OrNull()?.Enabled = !isDue;
    }
}
