using Framework.Core;

namespace Framework.Extensions;

/// <summary>
/// What the tail does to its wearer. None of it may reach a file, so it lasts only while the tail is seen: it is undone
/// before each save, and done again before the next frame is drawn.
/// </summary>
public partial class CharacterFishTail : IPutToRest
{
    /// <summary>The pants button of the ring.</summary>
    public const int CHARACTER_OUTFIT_HIDE = 9;

    private const float WaterDrag = 2;

    private bool _hasChangedWearer;
    private Rigidbody2D? _rigidBody;
    private float _savedDrag;
    private ContextMenu? _menu;
    private bool _savedMenuEnabledPants;
    private Color _savedMenuDisableColor;
    private ContextMenu.Module.TintUsage _savedMenuDisableUsage;

    private ContextMenu.Module? PantsButton => _menu?.modules is { Length: > CHARACTER_OUTFIT_HIDE } buttons ? buttons[CHARACTER_OUTFIT_HIDE] : null;

    void IPutToRest.PutToRest() => RestoreWearer();

    protected override void WhenEnabled() => ChangeWearer();

    protected override void WhenLateFrame() => ChangeWearer();

    protected override void WhenDisabled()
    {
        skipUpdate = false;
        RestoreWearer();
    }

    private void ChangeWearer()
    {
        if (!_equiped) return;
        if (!_hasChangedWearer) BeginChange();

        // The wearer's first frame sets these two as well, and each change of clothes the button.
        if (_orlanneManager?.orlanneManagerData is { } water && _rigidBody is { } body && body.GravityScale != water.underwaterGravity) body.GravityScale = water.underwaterGravity;
        if (PantsButton is not { enabled: true }) return;

        _savedMenuEnabledPants = true;
        _menu!.ChangeButtonState(CHARACTER_OUTFIT_HIDE, enabled: false, active: false);
    }

    private void BeginChange()
    {
        _hasChangedWearer = true;
        ShowLegs(false);
        if (inited && (_rigidBody = _character!.Get<Rigidbody2D>()) is { } body) (_savedDrag, body.LinearDrag) = (body.LinearDrag, WaterDrag);

        _menu = _character!.GetBelow<ContextMenu>(includeInactive: true);
        if (PantsButton is not { } button) return;

        (_savedMenuEnabledPants, _savedMenuDisableColor, _savedMenuDisableUsage) = (button.enabled, button.disabledTint, button.disabledTintUsage);
        _menu!.ChangeButtonDisableTint(CHARACTER_OUTFIT_HIDE, default);
        _menu.ChangeButtonState(CHARACTER_OUTFIT_HIDE, enabled: false, active: false);
    }

    private void RestoreWearer()
    {
        if (!_hasChangedWearer || _character is not { IsLeaving: false } || GameObject.Scene.IsUnloading) return;

        _hasChangedWearer = false;
        ShowLegs(true);

        // A hop would end at the height where it began.
        _target!.KillTweens(complete: true);
        _target!.LocalPosition = Vector3.Zero;
        if (_rigidBody is { } body) (body.GravityScale, body.LinearDrag) = (_draggable?.gravityScale ?? 1, _savedDrag);
        if (PantsButton is not { } button) return;

        (button.disabledTint, button.disabledTintUsage) = (_savedMenuDisableColor, _savedMenuDisableUsage);
        _menu!.ChangeButtonState(CHARACTER_OUTFIT_HIDE, _savedMenuEnabledPants, active: false);
    }

    private void ShowLegs(bool shown)
    {
        _character!.LegLeft?.GameObject.SetActive(shown);
        _character.LegRight?.GameObject.SetActive(shown);
    }
}
