namespace Platform;

/// <summary>A component that can be switched off.</summary>
public abstract class Behaviour : Component
{
    private bool _enabled = true;
    private bool _standsDown;

    public bool Enabled
    {
        get => _enabled;
        set
        {
            _standsDown = false;
            if (_enabled == value) return;

            _enabled = value;
            if (OwnerOrNull is null || IsDestroyed) return;

            WhenSwitched();
            if (!value)
            {
                Lower();
            }
            else if (!Stage.Current.Loads.Postpone(this))
            {
                Raise();
            }
        }
    }

    /// <summary>What saves keep: whether it is on, or would be if it had not stood down.</summary>
    public bool IsMeantToBeOn => _enabled || _standsDown;

    private protected override bool IsSwitchedOn => _enabled;

    /// <summary>Switches itself off for lack of a companion. Saves call it on, so that it tries again on the next visit.</summary>
    protected void StandDown()
    {
        bool wasMeantToBeOn = IsMeantToBeOn;
        Enabled = false;
        _standsDown = wasMeantToBeOn;
    }

    /// <summary>For the layer's own kinds, before the hooks run.</summary>
    private protected virtual void WhenSwitched()
    {
    }
}
