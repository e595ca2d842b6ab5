using System.Collections;
using Content.Common;
using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;

namespace Framework.Custom;

/// <summary>A toy car that is put on the start drives down four ramps, jumping from each to the next, and rolls out.</summary>
[SavedLast]
public sealed class Zorvi3RaceTrack : Behaviour, IPutToRest
{
    private const int LastRamp = 3;
    private const int RollOut = 4;
    private const float SecondsToTurn = 0.12f;

    /// <summary>The track is drawn to these.</summary>
    private static readonly (float Degrees, bool IsMirrored)[] Sections = [(-12.155f, true), (8.622001f, false), (-10.101f, true), (26.117f, false), (0, false)];

    public float sectionDuration = 0.8f;
    public float timeToTakeCurve;

    /// <summary>Where the five sections end, from the socket.</summary>
    public Vector2[] positions = [];

    /// <summary>Where the second, third and fourth begin.</summary>
    public Vector2[] tpPositions = [];

    public ActionAudioControl? carLoopAC;
    public ActionAudioControl? carPassFinalStage;
    public Socket? socket;
    public ActionGameObjectAnimator? lights;

    private Transform? carEntered;

    /// <summary>No car is saved on the track.</summary>
    public void PutToRest()
    {
        EndRace();
        socket.OrNull()?.TryToRemoveAll(drop: true, supressErrors: false);
    }

    protected override void WhenStarted() => socket.Listen(SocketReceive, SocketRemove);

    protected override void WhenDestroyed() => socket.StopListening(SocketReceive, SocketRemove);

    /// <summary>The animator shows its first light on its own first frame, so this comes after it.</summary>
    protected override void WhenLateFrame()
    {
        if (carEntered is null && lights.OrNull()?.gameObjects is [{ IsActive: true } first, ..]) first.SetActive(false);
    }

    private void SocketReceive(Socket start, SocketHandlerBase? socketHandlerBase)
    {
        if (socketHandlerBase == null || positions.Length < Sections.Length || tpPositions.Length < LastRamp) return;

        EndRace();
        carEntered = socketHandlerBase.Transform;
        StartRoutine(Execute(carEntered));
    }

    private void SocketRemove(Socket start, SocketHandlerBase? socketHandlerBase)
    {
        if (socketHandlerBase.OrNull()?.Transform == carEntered) EndRace();
    }

    private IEnumerator Execute(Transform car)
    {
        carLoopAC.OrNull()?.Execute();
        lights.OrNull()?.Execute();
        SetTouchable(false);
        for (var i = 0; i < Sections.Length && car != null; i++)
        {
            car.KillTweens();
            if (i is > 0 and <= LastRamp) car.LocalPosition = tpPositions[i - 1];
            if (i == LastRamp) carPassFinalStage.OrNull()?.Execute();
            if (i == RollOut) Hush();

            // From one ramp to the next it turns out of sight.
            var seconds = i is 0 or RollOut ? SecondsToTurn : 0;
            car.TweenScale(new Vector3(Sections[i].IsMirrored ? -1 : 1, 1, 1), seconds);
            car.TweenLocalTurn(Sections[i].Degrees, seconds);
            car.TweenLocalMove(positions[i], sectionDuration).Ease(i == RollOut ? Ease.OutSine : Ease.InSine);
            yield return Wait.Seconds(sectionDuration);
        }

        EndRace();
    }

    private void EndRace()
    {
        if (carEntered is null) return;

        StopRoutines();
        Hush();
        SetTouchable(true);
        if (carEntered.OrNull() is { } car)
        {
            car.KillTweens();
            (car.LocalScale, car.LocalRotation) = (Vector3.One, Quaternion.Identity);
        }

        carEntered = null;
    }

    private void Hush()
    {
        carLoopAC.OrNull()?.Revert();
        lights.OrNull()?.Pause();
        lights.OrNull()?.gameObjects.SetActive(false);
    }

    /// <summary>Only the car: the start takes the next one also during a race.</summary>
    private void SetTouchable(bool on) => carEntered.OrNull()?.Get<BoxCollider2D>()?.Enabled = on;
}
