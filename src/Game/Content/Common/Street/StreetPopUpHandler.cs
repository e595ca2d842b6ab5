/*
 * Opens a pop-up above a tapped house, lets it grow, stay and shrink, then destroys it.
 * WhenStarted connects the houses to Clicked, which passes the tap's place and the house to
 * GenerateNewWindow. That copies the template, wires its button and name, and starts a routine for
 * its lifetime. The open windows are kept in _windows, through which the overlay side reports
 * whether one is open and folds them away early.
 */
using System.Collections;
using Framework.Actions;
using Framework.Core;
using Framework.Core.App;
using Framework.Extensions;
using Framework.Utility;
using LanguageLocalization.Core;

namespace Framework.Custom;

/// <summary>Each tap on a house that is for sale brings a pop-up with the name of its game and a button for the store.</summary>
public sealed class StreetPopUpHandler : Behaviour, IOverlay
{
    private const float AboveTap = 1;

    /// <summary>A template with the button below its first child.</summary>
    public GameObject? popUpWindow;

    /// <summary>Each has the key of its game's name in a <see cref="DataHolderString"/>.</summary>
    public Clickable?[] clickables = [];

    public Canvas? canvas;

    /// <summary>So long a pop-up stays fully open.</summary>
    public float waitTime;

    public float animationDuration;
    public Vector2 endScale;
    public ActionAudioControl? sound;

    /// <summary>Marks the text that gets the name.</summary>
    public KeyTag? gameNameKeyTag;

    private readonly List<GameObject> _windows = [];

    /// <summary>
    /// Windows that have run their time stay in the list until the next one is made, so entries
    /// that are gone must not count.
    /// </summary>
    bool IOverlay.IsOpen => _windows.Exists(static window => window != null);

    bool IOverlay.MakesWay => true;

    public void GenerateNewWindow(Vector2 clickPos, Transform clickable)
    {
        var window = Copy(popUpWindow!, canvas!.Transform);
        window.Transform.Position = new Vector3(clickPos.x, clickPos.y + AboveTap, 0);
        sound.OrNull()?.Execute();
        SetStoreButton(window, clickable);
        StartRoutine(AnimateButton(window.Transform));
        Overlays.Add(this);
        _windows.RemoveAll(static old => old == null);
        _windows.Add(window);
    }

    protected override void WhenStarted()
    {
        Log.Info($"canvas: {canvas}mainCamera: {Camera.Main}");
        if (canvas != null && Camera.Main != null) canvas.EventCamera = Camera.Main;
        foreach (var house in clickables) house.OrNull()?.onPointerTap += Clicked;
    }

    protected override void WhenDestroyed()
    {
        foreach (var house in clickables) house?.onPointerTap -= Clicked;
    }

    /// <summary>
    /// The routines stop first, or AnimateButton would go on scaling and destroying windows that
    /// are already folding away.
    /// </summary>
    void IOverlay.Close()
    {
        StopRoutines();
        foreach (var window in _windows)
        {
            if (window != null) window.Transform.FoldAway().OnCompleted(() => Destroy(window));
        }

        _windows.Clear();
    }

    private void Clicked(UpInputData inputData) => GenerateNewWindow(inputData.worldPosition, ((Clickable)inputData.target).Transform);

    /// <summary>
    /// The button is connected before the name is looked up, so a house without a name key still
    /// leads to its store.
    /// </summary>
    private void SetStoreButton(GameObject newWindow, Transform clickable)
    {
        if (clickable.GetAbove<AppNavigationController>() is not { } house) return;

        newWindow.Transform.GetChild(0).GetBelow<Button>()?.OnClicked += house.DisplayStoreWindow;
        if (clickable.Get<DataHolderString>()?.GetValue(0) is not { } nameKey) return;

        if (newWindow.GetBelow<DataHolderKeyTag>() is { } mark && mark.ValueExists(gameNameKeyTag)) mark.Get<LocalizedText>()?.Key = nameKey;
    }

    /// <summary>
    /// With an animationDuration of 0.5 and a waitTime of 2, it is open at 0.5 seconds, begins to
    /// shrink at 2.5 and is destroyed at 3.
    /// </summary>
    private IEnumerator AnimateButton(Transform newWindow)
    {
        Grow(endScale, Ease.OutBounce);
        yield return Wait.Seconds(animationDuration + waitTime);

        Grow(Vector2.Zero, Ease.InBounce);
        yield return Wait.Seconds(animationDuration);

        Destroy(newWindow.GameObject);

        void Grow(Vector2 to, Ease ease) => newWindow.TweenScale(new Vector3(to.x, to.y, newWindow.LocalScale.z), animationDuration).Ease(ease);
    }
}
