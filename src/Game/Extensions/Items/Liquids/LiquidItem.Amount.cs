namespace Framework.Extensions;

/// <summary>How much it holds, and how colours mix. Whatever is within a drop of empty or full counts as that.</summary>
public partial class LiquidItem
{
    private const float Drop = 0.001f;

    /// <summary>What has come into an empty vessel, or left a full one, and is not yet a drop.</summary>
    private float _unseen;

    public event Action<LiquidItem>? OnBecameFull;

    public event Action<LiquidItem>? OnBecameEmpty;

    public float amount
    {
        get => _amount;
        set
        {
            if (volume <= 0) return;

            var kept = value >= volume - Drop ? volume : value <= Drop ? 0 : value;
            if (kept == volume && _amount < volume) BecomeFull();
            else if (kept == 0 && _amount > 0) BecomeEmpty();

            (_amount, _unseen) = (kept, 0);
            levels.amount = transf.amount = percent;
        }
    }

    /// <summary>From 0 to 1.</summary>
    public float percent => volume <= 0 || Approximately(_amount, 0) ? 0 : Approximately(_amount, volume) ? 1 : _amount / volume;

    public bool IsEmpty => percent == 0;

    public bool IsFull => percent == 1;

    private float Exactly => _amount + _unseen;

    public static bool Approximately(float f1, float f2) => MathF.Abs(f1 - f2) < Drop;

    /// <summary>This frame's share of so much a second.</summary>
    public float ChangeAmount(float amount, Color? tint = null, bool force = false) => ChangeAmountInternal(amount * Time.Delta, tint, force);

    public float AddAmount(float amount, bool force) => ChangeAmountInternal(amount, null, force);

    /// <summary>Adds or takes as much of it as there is room or liquid for, and answers how much that was.</summary>
    /// <param name="amount">Below 0 it takes.</param>
    /// <param name="tint">The colour of what is added.</param>
    /// <param name="force">Its pictures are brought up to date even if nothing changes.</param>
    public float ChangeAmountInternal(float amount, Color? tint = null, bool force = false)
    {
        SnapAmount();
        if (!force && (amount > 0 ? IsFull : amount < 0 && IsEmpty)) return 0;

        var change = volume <= 0 ? 0 : Math.Clamp(amount, -Exactly, volume - Exactly);
        var total = Exactly + change;
        Shift(change);
        if (!constantColor && change > 0 && tint is { } added) color = Color.Lerp(color, added, change / total);
        UpdateTop();
        ShowColor();
        return change;
    }

    protected virtual void BecomeFull()
    {
        OnBecameFull?.Invoke(this);
        BecameFull?.Invoke();
    }

    protected virtual void BecomeEmpty()
    {
        OnBecameEmpty?.Invoke(this);
        BecameEmpty?.Invoke();
        AwaitRefill();
    }

    private void Shift(float change)
    {
        var total = Exactly + change;
        amount = total;

        // A slow tap and quick frames must get past the first drop.
        if (change > 0 ? IsEmpty : change < 0 && IsFull) _unseen = total - _amount;
        levels.amount = transf.amount = percent;
    }

    /// <summary>For amounts that designers or saves have set.</summary>
    private void SnapAmount()
    {
        if (IsEmpty && _amount != 0) amount = 0;
        else if (IsFull && _amount != volume) amount = volume;
    }
}
