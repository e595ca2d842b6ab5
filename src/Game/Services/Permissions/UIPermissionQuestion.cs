/*
 * Puts a permission question to the player and returns the choice through a callback. Ask,
 * registered when the popup is created, stores the callback and shows the popup. The buttons and
 * the overlay's Close all end in Answer, where closing counts as Deny.
 */
using Framework.Core;
using Services.UI;

namespace Services.Permissions.UI;

/// <summary>Where the settings leave a permission to the player, this asks for it.</summary>
[NotSaved]
public class UIPermissionQuestion : UIPopup, IOverlay
{
    public Button? Allow;
    public Button? Deny;
    public Button? DenyForGood;

    private Action<PermissionAnswer>? _whenAnswered;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Stage.Current.Outside.PermissionQuestion = Ask;
        Allow?.OnClicked += () => Answer(PermissionAnswer.Allow);
        Deny?.OnClicked += () => Answer(PermissionAnswer.Deny);
        DenyForGood?.OnClicked += () => Answer(PermissionAnswer.DenyForGood);
    }

    void IOverlay.Close() => Answer(PermissionAnswer.Deny);

    private void Ask(Action<PermissionAnswer> whenAnswered)
    {
        _whenAnswered = whenAnswered;
        Show();
    }

    private void Answer(PermissionAnswer answer)
    {
        Hide();
        // Cleared before the call, so a callback that asks again does not lose its new one.
        var told = _whenAnswered;
        _whenAnswered = null;
        told?.Invoke(answer);
    }
}
