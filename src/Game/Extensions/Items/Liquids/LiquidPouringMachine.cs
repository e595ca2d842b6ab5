/*
 * Runs a tap with up to two routines: MachineWorking ends it after workDuration, and Fill adds
 * liquid to the cup and ends it when the cup takes no more. Buttons, code and both routines go
 * through StartTap and StopTap, which isOn guards. Serve fits sound, stream and filling to what
 * the socket holds, at the start and whenever something is put in or removed. The particle stream
 * is lent to the cup and put back when the cup is removed.
 */
using System.Collections;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Taps with a button each. A tap runs for a while, or until the cup under it is full of its colour.</summary>
public sealed class LiquidPouringMachine : Behaviour, IPutToRest
{
    public JuiceTap[] juiceTaps = [];

    /// <summary>Amount for each second.</summary>
    public float fillingSpeed;

    /// <summary>So many seconds a tap runs at most.</summary>
    public float workDuration = 5;

    public void ToggleTap(JuiceTap juiceTap)
    {
        if (juiceTap.isOn) StopTap(juiceTap);
        else StartTap(juiceTap);
    }

    /// <summary>
    /// The flag must be set before Serve, which starts nothing for a tap that is off. The time
    /// limit begins here and is not renewed when the cup is changed.
    /// </summary>
    public void StartTap(JuiceTap juiceTap)
    {
        if (juiceTap.isOn) return;

        juiceTap.TellBegin();
        juiceTap.isOn = true;
        juiceTap.Working = StartRoutine(MachineWorking(juiceTap));
        juiceTap.particleSystem.OrNull()?.Play();
        Serve(juiceTap);
    }

    /// <summary>
    /// Both routines call this as their last step, so stopping them here cuts nothing short. The
    /// stream stays in the cup until PutPsBack fetches it.
    /// </summary>
    public void StopTap(JuiceTap juiceTap)
    {
        if (!juiceTap.isOn) return;

        juiceTap.Working?.Stop();
        juiceTap.Filling?.Stop();
        juiceTap.soundAC.OrNull()?.Stop();
        juiceTap.TellEnd();
        juiceTap.particleSystem.OrNull()?.Stop();
        juiceTap.isOn = false;
    }

    public void StartAllTaps() => Array.ForEach(juiceTaps, StartTap);

    public void StopAllTaps() => Array.ForEach(juiceTaps, StopTap);

    public void PutPsInside(JuiceTap juiceTap)
    {
        if (juiceTap.Cup is { } cup) juiceTap.Stream.PutInto(cup, juiceTap.particleSystem, this);
    }

    public void PutPsBack(JuiceTap juiceTap) => juiceTap.Stream.PutBack(this, juiceTap.socket);

    /// <summary>No cup is saved with a stream in it. The taps run on.</summary>
    public void PutToRest()
    {
        Array.ForEach(juiceTaps, PutPsBack);
        CallLater(nameof(LendStreamsAgain), 0);
    }

    public void LetGoOf(GameObject leaving)
    {
        foreach (var tap in juiceTaps)
        {
            if (tap.Stream.IsIn(leaving)) PutPsBack(tap);
        }
    }

    protected override void WhenStarted()
    {
        foreach (var tap in juiceTaps)
        {
            tap.particleSystem.OrNull()?.ChangeColor(tap.color);
            tap.owner = this;
            tap.soundAC = (tap.socket.OrNull() ?? (Component)this).KeepSound(tap.withoutCupPouringSound, loops: true);
            tap.clickable.OrNull()?.onPointerDown += Clickable_onPointerDown;
            tap.socket.Listen(Socket_onReceivedHandlerBase, Socket_onRemovedHandlerBase);
            if (!tap.isOn) continue;

            // It was left running.
            tap.Working?.Stop();
            // StartTap returns at once for a tap that is on, so the flag is cleared first. The tap
            // then gets a whole workDuration again.
            tap.isOn = false;
            StartTap(tap);
        }
    }

    protected override void WhenDestroyed()
    {
        foreach (var tap in juiceTaps)
        {
            tap.clickable.OrNull()?.onPointerDown -= Clickable_onPointerDown;
            tap.socket.StopListening(Socket_onReceivedHandlerBase, Socket_onRemovedHandlerBase);
        }
    }

    private void Clickable_onPointerDown(DownInputData data)
    {
        foreach (var tap in juiceTaps)
        {
            if (ReferenceEquals(tap.clickable, data.target)) ToggleTap(tap);
        }
    }

    private void Socket_onReceivedHandlerBase(Socket socket, SocketHandlerBase? socketHandlerBase)
    {
        foreach (var tap in juiceTaps)
        {
            if (tap.socket == socket) Serve(tap);
        }
    }

    private void Socket_onRemovedHandlerBase(Socket socket, SocketHandlerBase? socketHandlerBase)
    {
        foreach (var tap in juiceTaps)
        {
            if (tap.socket != socket) continue;

            // The stream must be out of the removed cup before Serve lends it to another one that
            // the socket may still hold.
            PutPsBack(tap);
            Serve(tap);
        }
    }

    /// <summary>A running tap sounds like what stands under it now, and fills it if it is a cup.</summary>
    private void Serve(JuiceTap tap)
    {
        tap.Filling?.Stop();
        if (!tap.isOn) return;

        // Anything in the socket, cup or not, brings the sound for a cup; if that clip is missing,
        // the other one is used.
        var sound = (tap.socket.FirstHeld() is null ? null : tap.withCupPouringSound.OrNull()) ?? tap.withoutCupPouringSound;
        if (sound != null) tap.soundAC.OrNull()?.Play(sound!, 0);
        if (tap.Cup is null) return;

        PutPsInside(tap);
        tap.Filling = StartRoutine(Fill(tap));
    }

    private void LendStreamsAgain()
    {
        foreach (var tap in juiceTaps)
        {
            if (tap.isOn) PutPsInside(tap);
        }
    }

    private IEnumerator MachineWorking(JuiceTap juiceTap)
    {
        yield return Wait.Seconds(workDuration);
        StopTap(juiceTap);
    }

    private IEnumerator Fill(JuiceTap juiceTap)
    {
        // Read once, since Serve starts a new routine when the socket changes. A frame of no
        // length waits, as its 0 would pass for a full cup. At fillingSpeed 0.25 an empty cup of
        // volume 1 is full after 4 seconds; at 0.1 the default limit of 5 seconds leaves it half
        // full.
        var cup = juiceTap.Cup;
        while (cup != null && (Time.Delta <= 0 || cup.ChangeAmount(fillingSpeed, juiceTap.color) > 0)) yield return null;
        StopTap(juiceTap);
    }

    [Serializable]
    public sealed class JuiceTap
    {
        public Clickable? clickable;

        /// <summary>Where the cup stands.</summary>
        public Socket? socket;

        /// <summary>The stream; it needs a sorting group.</summary>
        public ParticleSystemEntity? particleSystem;

        public Color color = Color.White;
        /// <summary>
        /// If it is set before WhenStarted, the tap starts then; set by hand later, it starts no
        /// routine, so use StartTap.
        /// </summary>
        public bool isOn;

        /// <summary>Without it the tap makes no sound at all.</summary>
        public AudioClip? withoutCupPouringSound;

        public AudioClip? withCupPouringSound;
        public AudioController? soundAC;
        public FrameworkEvent BeginPouring = new();
        public FrameworkEvent EndPouring = new();
        public LiquidPouringMachine? owner;

        public event Action<JuiceTap>? OnBeginPouring;

        public event Action<JuiceTap>? OnEndPouring;

        internal TapStream Stream { get; } = new();

        internal Routine? Filling { get; set; }

        internal Routine? Working { get; set; }

        /// <summary>
        /// Looked up afresh at each read; null when nothing stands there or what stands there has
        /// no liquid.
        /// </summary>
        internal LiquidItem? Cup => socket.FirstHeld()?.GetBelow<LiquidItem>();

        public void TogglePouring() => owner.OrNull()?.ToggleTap(this);

        internal void TellBegin()
        {
            BeginPouring?.Invoke();
            OnBeginPouring?.Invoke(this);
        }

        /// <summary>
        /// The tap still counts as on while listeners run, since StopTap clears isOn last.
        /// </summary>
        internal void TellEnd()
        {
            EndPouring?.Invoke();
            OnEndPouring?.Invoke(this);
        }
    }
}
