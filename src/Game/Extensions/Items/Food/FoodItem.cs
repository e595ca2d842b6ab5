using Framework.ActionModules;
using Framework.Actions;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// Makes a thing cookable and edible. The animator beside it has a picture for each bite; designers wire
/// <see cref="consuming"/> to it, and when it has run out the food is eaten.
/// </summary>
public sealed partial class FoodItem : DraggableEventSubscriber, IPutToRest
{
    /// <summary>Eaten only from a plate, from which no finger takes it again.</summary>
    public bool isPlated;

    /// <summary>Seconds between two bites; the very first comes after half of it.</summary>
    public float hoveringTime = 0.5f;

    public Condiment[] condiments = [];

    /// <summary>Shows its first picture as soon as it is eaten up.</summary>
    public bool respawnFull = true;

    /// <summary>Browns it. Its revert colour is that of fresh food.</summary>
    public ActionModuleSpriteTint foodTintModule = new();

    public ParticleSystemEntity? eatPSEntity;
    public ParticleSystemEntity? cookedPSEntity;
    public ParticleSystemEntity? overcookedPSEntity;
    public DefaultConsumeSounds consumeSound;
    public AudioClip? customConsumeSound;

    /// <summary>The last picture is what is left over: a stick, a bone.</summary>
    public bool stopOnLastState;

    /// <summary>Seconds until that goes, too, and the food comes back; 0 for never.</summary>
    [SavedLast]
    public float leftoverLasts;

    public Color cookTint = new Color32(210, 125, 108, 255);
    public Color overcookTint = new Color32(104, 47, 36, 255);
    public FrameworkEvent cookingStarted = new();
    public FrameworkEvent cookingEnded = new();

    /// <summary>Each bite.</summary>
    public FrameworkEvent consuming = new();

    public FrameworkEvent consumed = new();
    public FrameworkEvent overcooked = new();

    /// <summary>Gets the mouth when the food comes before it and when it leaves.</summary>
    public FrameworkEventTransform sendConsumeTarget = new();

    public bool isCooked;
    public bool isBurned;

    /// <summary>The last plate it was put on.</summary>
    [Saved]
    private Socket? _plateSocket;

    private DraggableSocketHandler? _socketHandler;
    private BoxCollider2D? _boxCollider;
    private ActionBaseAnimator? _animator;

    /// <summary>Nobody has bitten into it.</summary>
    public bool IsFull => BiteState == 0;

    private int BiteState => _animator == null ? 0 : _animator.currentIndex;

    /// <summary>Takes it off its plate, unless it belongs there.</summary>
    public void Discard()
    {
        if (isPlated) return;

        _boxCollider.OrNull()?.Enabled = true;
        if (_socketHandler != null) _plateSocket.OrNull()?.TryToRemove(_socketHandler!, drop: true, supressErrors: true);
    }

    /// <summary>What has had its last bite is gone at once. Cooking goes on: a save may be only a pause.</summary>
    public void PutToRest()
    {
        StopEating();
        if (!IsCallPending(nameof(DestroyDraggable))) return;

        CancelCall(nameof(DestroyDraggable));
        DestroyDraggable();
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        (_socketHandler, _boxCollider) = (Get<DraggableSocketHandler>(), Get<BoxCollider2D>());
        var animator = (ActionBaseAnimator?)Get<ActionSpriteAnimator>() ?? Get<ActionGameObjectAnimator>();
        var lack = _socketHandler is null ? " Requires DraggableSocketHandler!"
            : _boxCollider is null ? " Requires BoxCollider2D!"
            : animator is null ? " Requires ActionSpriteAnimator or ActionGameObjectAnimator!"
            : null;
        if (lack is not null)
        {
            Log.Error(GetType().FullName + lack, this);
            return;
        }

        _animator = animator!;
        _animator.OnAnimationEnd += Animator_OnAnimationEnd;
        foreach (var condiment in condiments) SetCondiment(condiment.keyTag, condiment.wasActivated);

        // Not only on its first frame: food that was saved eaten has none before it comes back.
        if (Owner is { } draggable) draggable.onRespawned += Draggable_OnRespawned;
    }

    protected override void WhenStarted()
    {
        foreach (var condiment in condiments) condiment.spriteRenderer.OrNull()?.GameObject.SetActive(true);
        AwaitClearing();
    }

    protected override void WhenDestroyed()
    {
        if (Owner is { } draggable) draggable.onRespawned -= Draggable_OnRespawned;
        if (_animator != null) _animator.OnAnimationEnd -= Animator_OnAnimationEnd;
        base.WhenDestroyed();
    }

    protected override void OnSocketReceived(Socket socket)
    {
        if (!Enabled || !socket.HasTag(nameof(SocketTagValues.KITCHEN_PLATE), exactComparison: true)) return;

        if (isPlated) Owner?.Enabled = false;
        _plateSocket = socket;
    }

    protected override void OnSocketRemove(Socket socket)
    {
        // Taken off a plate, it does not hear any more when that leaves a mouth.
        StopEating();
        if (socket.HasTag(nameof(SocketTagValues.KITCHEN_OVEN), exactComparison: true)) CancelCall(nameof(Overcook));
        if (!isPlated || !ReferenceEquals(socket, _plateSocket)) return;

        // Fallen off a plate that broke, it would lie where no finger can take it.
        _plateSocket = null;
        Owner?.Enabled = true;
    }

    /// <summary>It comes back whole, raw and without sauce.</summary>
    private void Draggable_OnRespawned(Draggable draggable)
    {
        StopEating();
        StopCooking();
        _animator.OrNull()?.ResetAnimation(updateVisualState: true);
        CancelCall(nameof(DestroyDraggable));
        (_ate, isCooked, isBurned, _plateSocket) = (false, false, false, null);
        if (_socketHandler.OrNull()?.CurrentSocket is { } home) OnSocketReceived(home);

        if (foodTintModule.lastTarget != null)
        {
            foreach (var picture in GetAllBelow<SpriteRenderer>(includeInactive: true)) picture.Color = foodTintModule.revertValue;
        }

        foreach (var condiment in condiments)
        {
            condiment.wasActivated = false;
            DisableCondiment(condiment.keyTag);
        }
    }

    private static bool PlayParticles(ParticleSystemEntity? entity, ActionModuleParticleSystemControl control)
    {
        if (entity == null) return false;

        control.Execute(entity.particleSystem.Transform, cookingTime, 0);
        return true;
    }
}
