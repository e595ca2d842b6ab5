using Framework.Utility;

namespace Framework.UI;

/// <summary>Lets designers wire what the button beside it does.</summary>
[SavedLast, Needs(typeof(Button))]
public class ClickEvent : Behaviour
{
    public FrameworkEvent Clicked = new();

    protected override void WhenCreated() => Get<Button>()!.OnClicked += Raise;

    protected override void WhenDestroyed()
    {
        if (Get<Button>() is { } button) button.OnClicked -= Raise;
    }

    private void Raise() => Clicked.Invoke();
}
