using System.Collections;
using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>
/// A burner on which a kettle comes to the boil. The bool holder beside it says whether it is on. A kettle has "kettle" in its
/// string holder, a liquid, and a particle control for its steam.
/// </summary>
[SavedLast, Needs(typeof(Socket))]
public class Zorvi1StoveKettle : Behaviour, IPutToRest
{
    private const float HeatSeconds = 3;
    private const float CoolSeconds = 5;

    /// <summary>The kettle must hold more than this.</summary>
    public float amountValue = 0.35f;

    public ActionAudioControl? whistleSound;

    private Socket? socket;

    /// <summary>The kettle that heats, boils or cools.</summary>
    private Draggable? draggable;

    private Routine? playCoroutine;
    private Routine? stopCoroutine;

    private ActionParticleSystemControl? Steam => draggable.OrNull()?.Get<ActionParticleSystemControl>();

    /// <summary>Another burner has taken it over, and its steam is that one's business now.</summary>
    private bool IsOnAnother => draggable.OrNull()?.GetAbove<Zorvi1StoveKettle>() is { } other && !ReferenceEquals(other, this) && ReferenceEquals(other.draggable, draggable);

    private bool CanBoil =>
        Get<DataHolderBool>()?.CheckAnyTrue() == true
        && GetBelow<DataHolderString>()?.ValueExists("kettle") == true
        && GetBelow<LiquidItem>()?.amount > amountValue;

    /// <summary>Heats the kettle that stands here, if it has water and the burner is on.</summary>
    public void Play()
    {
        playCoroutine?.Stop();
        if (!CanBoil) return;
        var kettle = GetBelow<Draggable>();
        if (!ReferenceEquals(kettle, draggable)) Quieten();
        draggable = kettle;
        stopCoroutine?.Stop();
        playCoroutine = StartRoutine(PlayParticles());
    }

    /// <summary>Lets the last kettle cool, wherever it is.</summary>
    public void Stop()
    {
        if (draggable is null) return;
        playCoroutine?.Stop();
        stopCoroutine?.Stop();
        stopCoroutine = StartRoutine(StopParticles());
    }

    public void PutToRest()
    {
        if (stopCoroutine is { IsRunning: true }) Quieten();
    }

    public void LetGoOf(GameObject leaving)
    {
        if (draggable.OrNull()?.Transform.IsChildOf(leaving.Transform) == true) Quieten();
    }

    protected override void WhenStarted()
    {
        socket = Get<Socket>()!;
        socket.TakeStock();
        socket.Listen(OnReceived, OnRemoved);
        draggable = socket.FirstHeld()?.Get<Draggable>();
        if (!CanBoil) Quieten();
        else if (Steam is { isOn: true }) Boil();
        else Play();
    }

    /// <summary>One that is filled where it stands boils as well.</summary>
    protected override void WhenFrame()
    {
        if (draggable is null && socket is { Count: > 0 } && CanBoil) Play();
    }

    protected override void WhenDestroyed() => socket.StopListening(OnReceived, OnRemoved);

    private void OnReceived(Socket from, SocketHandlerBase? thing) => Play();

    private void OnRemoved(Socket from, SocketHandlerBase? thing)
    {
        if (this != null && IsActiveAndEnabled) Stop();
    }

    private IEnumerator PlayParticles()
    {
        yield return Wait.Seconds(HeatSeconds);
        Boil();
    }

    private IEnumerator StopParticles()
    {
        yield return Wait.Seconds(CoolSeconds);
        Quieten();
    }

    private void Boil()
    {
        Steam?.Execute();
        whistleSound.OrNull()?.Execute();
    }

    private void Quieten()
    {
        StopRoutines();
        if (Steam is { } steam && !IsOnAnother)
        {
            steam.Revert();

            // Also for one that is shut away just now, or leaves before the next frame.
            steam.isOn = false;
            steam.control.Complete();
        }

        whistleSound.OrNull()?.Revert();
        draggable = null;
    }
}
