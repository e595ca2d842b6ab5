using Framework.Utility;

namespace Framework.Actions;

/// <summary>Shows another picture while it is on.</summary>
public sealed class ActionSpriteSwap : ActionWithEvents
{
    /// <summary>The picture that shows when it is first needed, unless set: a room may have given its template another one.</summary>
    public Sprite? original;

    public Sprite? swap;

    /// <summary>Fits the shape that can be grabbed to each new picture.</summary>
    public bool updateColliders;

    private SpriteRenderer? _spriteRenderer;

    public override void Execute()
    {
        if (!AcceptsCommand() || !FindRenderer()) return;

        RaiseExecuteStart();
        Show(_spriteRenderer!, swap);
        isOn = true;
        RaiseExecuteEnd();
        if (updateColliders) FitColliders();
    }

    /// <summary>The original comes back on the target of this moment, which may have been replaced since.</summary>
    public override void Revert()
    {
        if (!AcceptsCommand() || !FindRenderer()) return;

        RaiseRevertStart();
        Show(target.OrNull()?.Get<SpriteRenderer>() ?? _spriteRenderer!, original);
        isOn = false;
        RaiseRevertEnd();
        if (updateColliders) FitColliders();
    }

    public void Toggle()
    {
        if (!AcceptsCommand()) return;

        RaiseToggleStart();
        ExecuteRevert();
        RaiseToggleEnd();
        if (updateColliders) FitColliders();
    }

    protected override void WhenStarted()
    {
        if (FindRenderer()) RestoreState();
        else Log.Warning($"{GetType().FullName} does not have a <b>SpriteRenderer</b> to swap sprites for <b>{Name}</b>", this);
    }

    private static void Show(SpriteRenderer renderer, Sprite? picture)
    {
        var before = renderer.GetSeenBounds();
        renderer.Sprite = picture;
        renderer.StretchFrom(before);
    }

    private bool FindRenderer()
    {
        if (_spriteRenderer != null) return true;

        _spriteRenderer = target.OrNull()?.Get<SpriteRenderer>();
        if (_spriteRenderer == null) return false;

        // One that was saved while it was on and still has none shows nothing when it is off.
        if (original == null && !(isOn && _spriteRenderer.Sprite == swap)) original = _spriteRenderer.Sprite;
        return true;
    }
}
