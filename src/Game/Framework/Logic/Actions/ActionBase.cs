using Framework.Core;

/// <summary>
/// What designers point their events at: an effect on a target that can be switched on, off and over. Whether it is on
/// is saved with the room.
/// </summary>
public abstract class ActionBase : Behaviour
{
    /// <summary>What it acts on; its own object unless set.</summary>
    public Transform? target;

    [Saved]
    private bool _isOn;

    private bool _isPrepared;

    public bool isOn
    {
        get => _isOn;
        set => _isOn = value;
    }

    /// <summary>Somebody has told it to act since it came into the room.</summary>
    protected bool WasCommanded { get; private set; }

    public virtual void Execute()
    {
        if (AcceptsCommand()) isOn = true;
    }

    public virtual void Revert()
    {
        if (AcceptsCommand()) isOn = false;
    }

    public virtual void ExecuteRevert()
    {
        if (isOn) Revert();
        else Execute();
    }

    public virtual void SetTarget(Transform? target)
    {
        Prepare();
        this.target = target;
    }

    protected override void WhenCreated() => Prepare();

    /// <summary>Finds what the action needs. Runs once: when it is created, or when it is told to act before that.</summary>
    protected virtual void WhenPrepared()
    {
        if (target == null) target = Transform;
    }

    /// <summary>Whether the action listens; the first time it also makes itself ready.</summary>
    protected bool AcceptsCommand()
    {
        if (!Enabled) return false;

        Prepare();
        WasCommanded = true;
        return true;
    }

    /// <summary>Shows again what the room was saved with. A command that came first has settled that already.</summary>
    protected void RestoreState()
    {
        if (WasCommanded) return;

        if (isOn) Execute();
        else Revert();
    }

    /// <summary>Fits the shape by which its object can be grabbed to the pictures that show now.</summary>
    protected void FitColliders()
    {
        if (TryGet<Draggable>(out var draggable)) draggable.CalculateColliders(draggable: true, support: true);
        else Log.Warning($"{GetType().FullName} no draggable found to update colliders on: {this}", this);
    }

    private void Prepare()
    {
        if (_isPrepared) return;

        _isPrepared = true;
        WhenPrepared();
    }
}
