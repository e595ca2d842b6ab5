namespace Framework.Core.FlatLight;

/// <summary>
/// Gives or takes light, and remembers its switch. Hiding it puts it out but leaves the switch alone, so that a lamp which
/// was saved in a shut drawer shines when it is taken out.
/// </summary>
public abstract class FlatLightSwitchable : FlatLightPrimitive, IStoreHooks
{
    private bool _isRestored;

    public override bool IsOn
    {
        set => base.IsOn = WasEnabled = value;
    }

    /// <summary>The switch as saves hold it.</summary>
    protected abstract bool WasEnabled { get; set; }

    public void Toggle() => IsOn = !IsOn;

    public void OnBeforeSerialize() => WasEnabled = IsMeantToBeOn;

    public void OnAfterDeserialize()
    {
    }

    protected override void Prepare()
    {
        if (inited && !_isRestored && manager is not null) IsOn = WasEnabled;
        _isRestored = true;
    }
}
