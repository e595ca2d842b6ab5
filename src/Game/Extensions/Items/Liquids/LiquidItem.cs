using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// What a cup, a jug or a basin holds: an amount and a colour. Held over another one it pours, held before a mouth it is
/// drunk. Without a draggable it is only filled and emptied by others.
/// </summary>
public partial class LiquidItem : Behaviour
{
    public FrameworkEvent PouringStart = new();
    public FrameworkEvent PouringEnd = new();
    public FrameworkEvent DrinkingStart = new();
    public FrameworkEvent DrinkingEnd = new();
    public FrameworkEvent BecameEmpty = new();
    public FrameworkEvent BecameFull = new();

    /// <summary>It pours into vessels whose socket has one of these.</summary>
    public SocketTag?[] tagsPour = [];

    /// <summary>Only kept for saves.</summary>
    public SocketTag?[] tagsDrink = [];

    /// <summary>The stream.</summary>
    public ParticleSystemEntity? psEntity;

    public ModuleLiquidLevels levels = new();
    public ModuleLiquidTransform transf = new();

    /// <summary>Shown while it is full.</summary>
    public GameObject? topObject;

    /// <summary>Grows with the amount.</summary>
    public GameObject? splashObject;

    /// <summary>Whether the stream and the two modules take its colour.</summary>
    public bool tintEntity = true;

    public bool tintLevels = true;
    public bool tintTransf = true;
    public bool respawnFull;
    public Color color = Color.White;

    /// <summary>Nothing mixes with it; its stream and its pictures stay as designed.</summary>
    public bool constantColor;

    /// <summary>While it pours, its first child is at the other's socket less this.</summary>
    public Vector2 snapPoint;

    public float volume = 1;

    /// <summary>These two are amounts for each second.</summary>
    public float pouringSpeed = 0.1f;

    public float drinkingSpeed = 0.1f;

    /// <summary>How far it tilts to pour, clockwise.</summary>
    public float rotation = -90;

    public AudioClip? pouringClip;
    public AudioClip? drinkingClip;

    /// <summary>What it comes back with; left clear, its first colour.</summary>
    public Color originalColor = Color.Clear;

    [Saved]
    private float _amount = 1;

    /// <summary>It fills or empties by itself, by so much a second.</summary>
    public bool changing;

    public float changingAmount;

    /// <summary>So many seconds after it was emptied it has its own drink again; 0 for never.</summary>
    [SavedLast]
    public float refillsAfter;

    private SpriteRenderer[] topRenderers = [];
    private SpriteRenderer[] splashRenderers = [];
    private Draggable? draggable;

    /// <summary>How the level's picture is turned within its vessel.</summary>
    private float? _levelTurn;

    public void StartAutoFill() => StartAutoChange(pouringSpeed);

    public void StartAutoEmpty() => StartAutoChange(-pouringSpeed);

    public void StartAutoChange(float amount)
    {
        changing = amount < 0 ? !IsEmpty : amount > 0 && !IsFull;
        if (changing) changingAmount = amount;
    }

    public void StopAutoChange() => changing = false;

    /// <summary>One frame's work; also for those who take a picture of it out of turn.</summary>
    public void Update()
    {
        SnapAmount();
        if (changing && Time.Delta > 0) changing = !Maths.NearlyEqual(ChangeAmount(changingAmount), 0);

        var size = Vector3.One * percent;
        if (splashObject.OrNull()?.Transform is { } splash && splash.LocalScale != size) splash.LocalScale = size;
        ShowLevel();
        transf.Update();
    }

    public void UpdateTop() => topObject.OrNull()?.SetActive(IsFull);

    protected override void WhenCreated()
    {
        if (volume <= 0) Log.Warning($"{GetType().FullName} on {Name} has no volume and stays empty", this);
        _amount = Math.Clamp(_amount, 0, MathF.Max(volume, 0));

        // A tap may reach it before its own first frame.
        (topRenderers, splashRenderers) = (PicturesOf(topObject), PicturesOf(splashObject));
        if (Maths.NearlyEqual(originalColor.a, 0)) originalColor = color;

        draggable = Get<Draggable>();
        if (draggable is null) return;

        draggable.onRespawned += Respawned;
        ListenToHand(true);
    }

    protected override void WhenStarted()
    {
        ChangeAmountInternal(0, force: true);
        if (IsEmpty) AwaitRefill();
    }

    /// <summary>Late, so that the level fits the turn and size that the vessel is drawn with.</summary>
    protected override void WhenLateFrame() => Update();

    protected override void WhenDestroyed()
    {
        if (draggable == null) return;

        draggable.onRespawned -= Respawned;
        ListenToHand(false);
    }

    private static SpriteRenderer[] PicturesOf(GameObject? part) => part == null ? [] : [.. part.GetAllBelow<SpriteRenderer>(includeInactive: true)];

    private void Respawned(Draggable draggable)
    {
        color = originalColor;
        amount = respawnFull || refillsAfter > 0 ? volume : 0;
        ChangeAmountInternal(0, force: true);
    }

    private void AwaitRefill()
    {
        CancelCall(nameof(Refill));
        if (refillsAfter > 0) CallLater(nameof(Refill), refillsAfter);
    }

    private void Refill()
    {
        if (!IsEmpty) return;

        color = originalColor;
        StartAutoFill();
    }

    /// <summary>Read back from the leaning picture in each frame, its turn would drift with every pour.</summary>
    private void ShowLevel()
    {
        if (levels.target.OrNull() is not { } picture) return;

        var vessel = picture.Parent?.EulerAngles.z ?? 0;
        _levelTurn ??= MathF.Round(picture.EulerAngles.z - vessel);
        levels.Update(vessel + _levelTurn.Value);
    }

    private void ShowColor()
    {
        if (!constantColor)
        {
            if (tintEntity) psEntity.OrNull()?.ChangeColor(color);
            if (tintLevels) levels.Tint(color);
            if (tintTransf) transf.Tint(color);
        }

        foreach (var picture in topRenderers) picture.OrNull()?.Color = color;
        foreach (var picture in splashRenderers) picture.OrNull()?.Color = color;
    }
}
