using Framework.ActionModules;
using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>A place where what is sown grows, picture by picture, and bears fruit. A tap clears it.</summary>
[RunOrder(1)] // After its animator, which shows a picture in its first frame.
public partial class SeedPlant : Behaviour
{
    /// <summary>Seconds from one picture to the next.</summary>
    public float stateChangeInterval = 2;

    /// <summary>Seconds until a picked fruit has grown again.</summary>
    public float generateItemsInterval = 10;

    public SpriteRenderer? plantSpriteRenderer;

    /// <summary>Goes step by step, without an interval, and stops at its end.</summary>
    public ActionBaseAnimator? animator;

    public AudioClip? growSound;
    public bool destroyOnTap = true;
    public ParticleSystemEntity? destroyParticleEntity;

    /// <summary>A seed goes home as soon as it is sown, for one that no tap clears.</summary>
    [SavedLast]
    public bool returnsSeeds;

    /// <summary>It will go on where it was halted.</summary>
    [NotSaved]
    public bool hasStoppedGrowing;

    /// <summary>Stays true when it has grown.</summary>
    public bool growStarted;

    public bool grown;
    public Sprite?[] plantSpriteStates = [];
    public GameObject?[] plantGameObjectStates = [];
    public GameObject? fruit;
    public SeedBase.FruitSetup[] fruitPositions = [];
    public FrameworkEvent StartGrowing = new();
    public FrameworkEvent StateChange = new();
    public FrameworkEvent StopGrowing = new();
    public FrameworkEvent Destroyed = new();
    public FrameworkEvent FruitCreated = new();
    public FrameworkEvent FruitRemoved = new();

    private readonly ActionModuleParticleSystemControl _actionModuleParticleSystemControl = new();
    private DraggableSocketHandler? _handler;
    private Bounds _before;

    /// <summary>Something of it was to be seen at the end of the last visit.</summary>
    private bool _isSeen;

    private AudioController? _audioController;

    public event Action? OnStartGrowing;

    public event Action? OnStateChange;

    /// <summary>It is ripe.</summary>
    public event Action? OnStopGrowing;

    /// <summary>It has been cleared.</summary>
    public event Action? OnDestroyed;

    public void SetupPlant(Sprite?[] plantStates, GameObject? fruitTemplate, SeedBase.FruitSetup[] slots)
    {
        if (!Enabled) return;

        plantSpriteStates = [.. plantStates];
        Bear(fruitTemplate, slots);
        AnimatorAs<ActionSpriteAnimator>()?.sprites = [.. plantStates];
    }

    public void SetupPlant(GameObject?[] plantStates, GameObject? fruitTemplate, SeedBase.FruitSetup[] slots)
    {
        if (!Enabled) return;

        plantGameObjectStates = [.. plantStates];
        Bear(fruitTemplate, slots);
        plantSpriteRenderer.OrNull()?.GameObject.SetActive(true);
        AnimatorAs<ActionGameObjectAnimator>()?.gameObjects = [.. plantStates];
    }

    public virtual void StartGrowth()
    {
        if (!Enabled || growStarted || grown) return;

        plantSpriteRenderer.OrNull()?.GameObject.SetActive(true);
        if (!hasStoppedGrowing) animator.OrNull()?.Display(0, 1);
        plantSpriteRenderer.OrNull()?.Emerge();
        (hasStoppedGrowing, growStarted) = (false, true);
        KeepGrowing();
        PlaySound();
        EventPair.Raise(OnStartGrowing, StartGrowing);
    }

    public void StopGrowth()
    {
        CancelInvokes();
        StopListeningToAnimator();
        (hasStoppedGrowing, growStarted) = (true, false);
    }

    /// <summary>One step of growth.</summary>
    public void ChangeState()
    {
        _before = plantSpriteRenderer.OrNull()?.GetSeenBounds() ?? default;
        animator.OrNull()?.Execute();
        EventPair.Raise(OnStateChange, StateChange);
    }

    public virtual void ResetPlant()
    {
        // An animator that is reset in mid-step tells of its end, which would ripen the plant.
        StopListeningToAnimator();
        CancelInvokes();
        RemoveFruits();
        animator.OrNull()?.ResetAnimation(updateVisualState: true);
        ShowNothing();
        growStarted = grown = false;
        StopSound();
        EventPair.Raise(OnDestroyed, Destroyed);
    }

    public void PlaySound() => (_audioController ??= this.KeepSound(growSound, loops: false)).PlayUnlessPlaying();

    public void StopSound() => _audioController.StopIfPlaying();

    /// <summary>Before its animator shows a picture in any case.</summary>
    protected override void WhenCreated() =>
        _isSeen = plantSpriteRenderer.OrNull()?.Sprite != null || Array.Exists(plantGameObjectStates, static state => state.OrNull() is { IsActive: true });

    protected override void WhenStarted()
    {
        _handler = Get<DraggableSocketHandler>();
        _handler?.onReceivingBySocket += Handler_onReceivingBySocket;
        _handler?.onRemovedFromSocket += Handler_onRemovedFromSocket;
        foreach (var seed in GetAllBelow<Seed>(includeInactive: true)) seed.Wake();

        if (grown) CreateFruits();
        else if (growStarted) KeepGrowing();
        else if (!_isSeen) ShowNothing();

        var item = Get<Draggable>();
        item?.onDestroyed += Draggable_onDestroyed;
        if (destroyOnTap) ListenToTaps(item);
        if (_handler?.CurrentSocket.OrNull() is { } socket) Handler_onReceivingBySocket(socket);
    }

    protected override void WhenDestroyed() => RemoveEvents();

    protected virtual void RemoveEvents()
    {
        StopListeningToAnimator();
        _handler?.onReceivingBySocket -= Handler_onReceivingBySocket;
        _handler?.onRemovedFromSocket -= Handler_onRemovedFromSocket;
        Get<Draggable>()?.onDestroyed -= Draggable_onDestroyed;
        Get<Draggable>()?.onPointerTap -= Draggable_OnPointerTap;
        Get<Clickable>()?.onPointerTap -= Draggable_OnPointerTap;
    }

    protected virtual void ActionSpriteAnimator_OnAnimationEnd(object sender, int index, int length)
    {
        if (grown) return;

        grown = true;
        CancelCall(nameof(ChangeState));
        CreateFruits();
        StopSound();
        EventPair.Raise(OnStopGrowing, StopGrowing);
    }

    protected virtual void Draggable_OnPointerTap(UpInputData inputData)
    {
        if (destroyParticleEntity != null) _actionModuleParticleSystemControl.Execute(destroyParticleEntity.particleSystem.Transform, 0, 0);
        ResetPlant();
    }

    protected virtual void CancelInvokes()
    {
        CancelCall(nameof(ChangeState));
        CancelCall(nameof(CreateFruitInvoke));
    }

    private void ListenToTaps(Draggable? item)
    {
        if (item is not null) item.onPointerTap += Draggable_OnPointerTap;
        else if (Get<Clickable>() is { } clickable) clickable.onPointerTap += Draggable_OnPointerTap;
        else Log.Warning($"{GetType().FullName} Destroy on tap checked but no draggable!", this);
    }

    private T? AnimatorAs<T>() where T : ActionBaseAnimator
    {
        if (animator.OrNull() is T fitting) return fitting;

        Log.Warning($"{GetType().FullName} wrong parameter type for current animator.", this);
        return null;
    }

    private void KeepGrowing()
    {
        StopListeningToAnimator();
        animator?.OnAnimationEnd += ActionSpriteAnimator_OnAnimationEnd;
        animator?.OnAnimationChange += Stretch;
        CancelCall(nameof(ChangeState));
        CallRepeatedly(nameof(ChangeState), stateChangeInterval, stateChangeInterval);
    }

    private void StopListeningToAnimator()
    {
        animator?.OnAnimationEnd -= ActionSpriteAnimator_OnAnimationEnd;
        animator?.OnAnimationChange -= Stretch;
    }

    private void Stretch(object sender, int index, int length) => plantSpriteRenderer.OrNull()?.StretchFrom(_before);

    private void ShowNothing()
    {
        plantSpriteRenderer.OrNull()?.Sprite = null;
        foreach (var state in plantGameObjectStates) state.OrNull()?.SetActive(false);
    }

    private void Draggable_onDestroyed(Draggable item) => ResetPlant();

    /// <summary>Saves have it switched on all the same: a pot may be fetched home without hearing that it left the bin.</summary>
    private void Handler_onReceivingBySocket(Socket socket)
    {
        if (socket.HasTag(SocketTagValues.SANITARY_TRASHCAN)) StandDown();
    }

    private void Handler_onRemovedFromSocket(Socket socket)
    {
        if (socket.HasTag(SocketTagValues.SANITARY_TRASHCAN)) Enabled = true;
    }
}
