using System.Collections;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// A tap over a basin, which is the liquid beside it. The water fills the dish that stands under it, of several the one that came last,
/// and then the basin; the basin drains whenever nothing runs into it.
/// </summary>
public sealed class Sink : Behaviour, IPutToRest
{
    public Clickable? tapClickable;
    public Socket? dishSocket;

    /// <summary>The stream; it needs a sorting group.</summary>
    public ParticleSystemEntity? psEntity;

    public Color color;
    public bool isOn;

    /// <summary>These two are amounts for each second.</summary>
    public float sinkFillingSpeed;

    public float dishFillingSpeed;
    public LiquidItem? dishLiquidItem;
    public AudioClip? withoutCupPouringSound;
    public AudioClip? withCupPouringSound;
    public FrameworkEvent BeginPouring = new();
    public FrameworkEvent EndPouring = new();

    private readonly TapStream _stream = new();
    private AudioController? soundAC;
    private LiquidItem? selfLiquidItem;
    private Routine? fillingSink;
    private Routine? fillingDish;

    public event Action? OnBeginPouring;

    public event Action? OnEndPouring;

    public void StartSink()
    {
        EventPair.RaiseWiredFirst(BeginPouring, OnBeginPouring);
        isOn = true;
        psEntity.OrNull()?.Play();
        Run();
    }

    public void StopSink()
    {
        EventPair.RaiseWiredFirst(EndPouring, OnEndPouring);
        isOn = false;
        soundAC.OrNull()?.Stop();
        psEntity.OrNull()?.Stop();
        fillingDish?.Stop();
        ChangeBasin(-sinkFillingSpeed);
    }

    /// <summary>No dish is saved with the stream in it. The water runs on.</summary>
    public void PutToRest()
    {
        _stream.PutBack(this, dishSocket);
        CallLater(nameof(LendStream), 0);
    }

    public void LetGoOf(GameObject leaving)
    {
        if (_stream.IsIn(leaving)) _stream.PutBack(this, dishSocket);
    }

    protected override void WhenStarted()
    {
        soundAC = this.KeepSound(withoutCupPouringSound, loops: true);
        selfLiquidItem = Get<LiquidItem>();
        tapClickable.OrNull()?.onPointerTap += Toggle;
        dishSocket.Listen(DishChanged, DishChanged);
        dishSocket.OrNull()?.onAfterRecevingTry += ShowSmallestFirst;
        ReadSocket();
        if (isOn) StartSink();
        else ChangeBasin(-sinkFillingSpeed);
    }

    protected override void WhenDestroyed()
    {
        tapClickable.OrNull()?.onPointerTap -= Toggle;
        dishSocket.StopListening(DishChanged, DishChanged);
        dishSocket?.onAfterRecevingTry -= ShowSmallestFirst;
    }

    /// <summary>All that lies in a basin is on one spot, where a pot would hide a mug.</summary>
    private static void ShowSmallestFirst(Socket socket, SocketHandlerBase? dish) =>
        socket.UpdateSorting([.. socket.elements.OrderByDescending(static thing => thing.OrNull()?.Get<Draggable>()?.TouchArea)]);

    /// <summary>Until the liquid takes or gives no more.</summary>
    private IEnumerator Flow(LiquidItem liquid, float speed, Action? then)
    {
        while (liquid != null && (Time.Delta <= 0 || !Maths.NearlyEqual(liquid.ChangeAmount(speed, color), 0))) yield return null;
        then?.Invoke();
    }

    private void Toggle(UpInputData data)
    {
        if (isOn) StopSink();
        else StartSink();
    }

    private void DishChanged(Socket socket, SocketHandlerBase? dish)
    {
        ReadSocket();
        if (isOn) Run();
    }

    private void ReadSocket()
    {
        _stream.PutBack(this, dishSocket);
        dishLiquidItem = dishSocket.OrNull()?.elements.Select(static thing => thing.OrNull()?.Get<LiquidItem>()).LastOrDefault(static liquid => liquid is not null);
        LendStream();
    }

    private void LendStream()
    {
        if (dishLiquidItem != null) _stream.PutInto(dishLiquidItem!, psEntity, this);
    }

    /// <summary>The water goes into what is under the tap now.</summary>
    private void Run()
    {
        var sound = (dishSocket.FirstHeld() is null ? null : withCupPouringSound.OrNull()) ?? withoutCupPouringSound;
        if (sound != null) soundAC.OrNull()?.Play(sound!, 0);

        fillingDish?.Stop();
        ChangeBasin(dishLiquidItem == null ? sinkFillingSpeed : -sinkFillingSpeed);
        if (dishLiquidItem != null) fillingDish = StartRoutine(Flow(dishLiquidItem!, dishFillingSpeed, () => ChangeBasin(sinkFillingSpeed)));
    }

    private void ChangeBasin(float speed)
    {
        fillingSink?.Stop();
        if (selfLiquidItem != null) fillingSink = StartRoutine(Flow(selfLiquidItem!, speed, null));
    }
}
