/*
 * Shifts a list of colours along a row of sprite renderers, one place per interval while it is on.
 * Taps and the frame check both go through ChangeColors, which also sets the time of the next
 * step.
 */
using Framework.Core;

namespace Framework.Custom;

/// <summary>Colours that run along a row of lamps, switched on and off by a tap.</summary>
public sealed class Zorvi2ChangeSrColor : Behaviour
{
    public List<SpriteRenderer?> itemsToColor = [];
    public List<Color> colors = [];

    /// <summary>Seconds between two steps.</summary>
    public float changeInterval = 0.2f;

    public Clickable? clickable;
    public bool isOn;

    private int offsetBetweenLists;
    private float _nextStep;

    protected override void WhenStarted() => clickable.OrNull()?.onPointerTap += ToggleColorChanging;

    protected override void WhenFrame()
    {
        if (isOn && Time.Now >= _nextStep) ChangeColors();
    }

    private void ToggleColorChanging(UpInputData data)
    {
        isOn = !isOn;
        if (isOn) ChangeColors();
    }

    private void ChangeColors()
    {
        // Also keeps the remainders below from dividing by zero.
        if (colors.Count == 0) return;

        // With three colours and offset 1, lamps 0 to 3 get colours 1, 2, 0, 1.
        for (var i = 0; i < itemsToColor.Count; i++) itemsToColor[i].OrNull()?.Color = colors[(i + offsetBetweenLists) % colors.Count];
        offsetBetweenLists = (offsetBetweenLists + 1) % colors.Count;
        _nextStep = Time.Now + changeInterval;
    }
}
