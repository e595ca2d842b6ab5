using Framework.Core;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>A button of a <see cref="ContextMenu"/>.</summary>
public abstract class ContextMenuBase : Behaviour
{
    public FrameworkEvent tapped = new();

    private int index;

    /// <summary>Tells the button and its number in the menu.</summary>
    public event Action<ContextMenuBase, int>? OnTap;

    public void Init(int index) => this.index = index;

    public virtual void Tap()
    {
        tapped?.Invoke();
        OnTap?.Invoke(this, index);
    }

    public virtual Bounds GetBounds() => default;

    /// <summary>Whether it takes touches.</summary>
    public virtual void SetActive(bool active)
    {
    }
}

/// <summary>A button in the room; it fires as soon as the finger is down.</summary>
public class ContextMenuClickable : ContextMenuBase
{
    // Asked for also while the button has never been shown.
    private Clickable? clickable => Get<Clickable>();

    public override Bounds GetBounds() => clickable?.clickableCollider.OrNull()?.WorldBounds ?? default;

    public override void SetActive(bool active)
    {
        if (clickable is { } touched) touched.Enabled = active;
    }

    protected override void WhenCreated()
    {
        if (clickable is { } touched) touched.onPointerDown += PointerDown;
    }

    protected override void WhenDestroyed()
    {
        if (clickable is { } touched) touched.onPointerDown -= PointerDown;
    }

    private void PointerDown(DownInputData data) => Tap();
}

/// <summary>A button on the screen.</summary>
[Needs(typeof(Button))]
public class ContextMenuUIButton : ContextMenuBase
{
    private Button? button => Get<Button>();

    public override void SetActive(bool active)
    {
        if (button is { } control) control.IsInteractable = active;
    }

    protected override void WhenCreated()
    {
        if (button is { } control) control.OnClicked += Tap;
    }

    protected override void WhenDestroyed()
    {
        if (button is { } control) control.OnClicked -= Tap;
    }
}
