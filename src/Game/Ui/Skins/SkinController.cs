/*
 * Steps an index through an ordered set of looks and reports the one that is applied. SetItemSkins
 * must come first: it hands over the looks, draws the starting one and connects the three buttons.
 * The arrow buttons move `_currentIndex` and leave it to Show to wrap it and draw the picture.
 * Applying raises the selection events and disconnects the buttons, which stay dead until
 * SetItemSkins or ToggleEvents connects them again.
 */
using Framework.Utility;

namespace Framework.Core.Skins;

/// <summary>The picker: leafs through the looks of one thing, round and round, until one is taken.</summary>
public sealed class SkinController : Behaviour
{
    public Clickable? previousSkinButton;
    public Clickable? nextSkinButton;
    public Clickable? applySkinButton;
    public SpriteRenderer? skinPreviewIcon;

    [NotSaved]
    public Action? OnShowNextSkin;

    [NotSaved]
    public Action? OnShowPreviousSkin;

    [NotSaved]
    public Action<SkinTag>? OnSkinSelected;

    public FrameworkEvent ShowNextSkin = new();
    public FrameworkEvent ShowPreviousSkin = new();

    [NotSaved]
    public FrameworkEvent<SkinTag> SkinSelected = new();

    private OrderedDictionary<SkinTag, Sprite?> _itemSkins = [];
    /// <summary>
    /// May lie one step outside the looks between a move and the Show that follows, so listeners to
    /// the next and previous events must not rely on it being wrapped.
    /// </summary>
    private int _currentIndex;

    /// <param name="itemSkins">The looks to choose from, with their pictures.</param>
    /// <param name="currentlyActiveSkin">The one to begin with.</param>
    public void SetItemSkins(OrderedDictionary<SkinTag, Sprite?> itemSkins, int currentlyActiveSkin)
    {
        (_itemSkins, _currentIndex) = (itemSkins, currentlyActiveSkin);
        Show();
        ToggleEvents(add: true);
    }

    public void ShowNext()
    {
        _currentIndex++;
        EventPair.Raise(OnShowNextSkin, ShowNextSkin);
        Show();
    }

    public void ShowPrevious()
    {
        _currentIndex--;
        EventPair.Raise(OnShowPreviousSkin, ShowPreviousSkin);
        Show();
    }

    public void Show()
    {
        if (_itemSkins.Count == 0) return;

        // With three looks, -1 becomes 2 and 3 becomes 0.
        if (_currentIndex < 0) _currentIndex = _itemSkins.Count - 1;
        else if (_currentIndex >= _itemSkins.Count) _currentIndex = 0;
        if (skinPreviewIcon.OrNull() is { } preview) preview.Sprite = _itemSkins.GetAt(_currentIndex).Value;
    }

    public void ToggleEvents(bool add)
    {
        Listen(previousSkinButton, PreviousSkinButton_onPointerUp, add);
        Listen(nextSkinButton, NextSkinButton_onPointerUp, add);
        Listen(applySkinButton, ApplySkinButton_onPointerUp, add);
    }

    protected override void WhenDestroyed() => ToggleEvents(add: false);

    private static void Listen(Clickable? button, Clickable.UpInputDelegate listener, bool add)
    {
        if (button is null) return;

        // Removing first keeps one listener per button, however often SetItemSkins is called.
        // Otherwise one tap would skip looks.
        button.onPointerUp -= listener;
        if (add) button.onPointerUp += listener;
    }

    private void PreviousSkinButton_onPointerUp(UpInputData inputData) => ShowPrevious();

    private void NextSkinButton_onPointerUp(UpInputData inputData) => ShowNext();

    private void ApplySkinButton_onPointerUp(UpInputData inputData)
    {
        if (_itemSkins.Count == 0) return;

        // The index is in range here, because Show has wrapped it after each change.
        var chosen = _itemSkins.GetAt(_currentIndex).Key;
        OnSkinSelected?.Invoke(chosen);
        SkinSelected?.Invoke(chosen);
        ToggleEvents(add: false);
    }
}
