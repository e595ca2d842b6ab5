using Framework.Core.Sockets;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>
/// A bed under a colour lamp. It offers those of its colours that are no lighter than whoever lies there, and lends the
/// chosen one for a while.
/// </summary>
[SavedLast]
public class Zorvi3Solarium : Behaviour
{
    public Color[] colors = [];

    /// <summary>The sample.</summary>
    public SpriteRenderer? colorSprite;

    /// <summary>Hands over the wait after which the person's own colour comes back.</summary>
    public EventDelayerCopier? delayer;

    public Socket? socket;

    private readonly List<Color> tempColors = [];
    private int curIndex;
    private CharacterController? car;
    private Color _offeredTo;

    private Color Skin => car.OrNull()?.Head.OrNull()?.Color ?? Color.White;

    public static float GetColorBrigthness(Color color) => (color.r * 299 + color.g * 587 + color.b * 114) / 1000;

    public static float GetColorDifference(Color c1, Color c2) => GetColorBrigthness(c1) - GetColorBrigthness(c2);

    public void SetColorRange()
    {
        _offeredTo = Skin;
        tempColors.Clear();
        tempColors.AddRange(colors.Where(color => car == null || GetColorDifference(_offeredTo, color) >= 0));
        if (car != null || curIndex >= tempColors.Count) curIndex = 0;

        ShowSample();
    }

    /// <summary>For the socket's events.</summary>
    public void UpdateSocket(bool recieve)
    {
        car = recieve ? GetChararacter() : null;
        SetColorRange();
    }

    public void ChangeColors(bool changeUp)
    {
        // The own colour may have come back meanwhile.
        if (Skin != _offeredTo) SetColorRange();
        if (tempColors.Count == 0) return;

        curIndex = (curIndex + (changeUp ? 1 : tempColors.Count - 1)) % tempColors.Count;
        ShowSample();
    }

    public void SetColors()
    {
        if (car.OrNull() is not { } person || delayer == null || tempColors.Count == 0) return;

        foreach (var earlier in person.GetAll<EventDelayer>().Where(IsFromHere))
        {
            earlier.StopRoutines();
            DestroyNow(earlier);
        }

        delayer.CopyDelay();
        person.SetSkinColor(tempColors[curIndex], save: false);
        SetColorRange();
    }

    public CharacterController? GetChararacter() => socket.FirstHeld()?.GetBelow<CharacterController>();

    public void GetCharacterColor()
    {
        if (GetChararacter() is { } person) Log.Info($"{GetColorBrigthness(person.skinColor)}");
    }

    protected override void WhenStarted()
    {
        // The sample was saved as it was left, and with it the choice.
        var chosen = colorSprite.OrNull()?.Color;
        UpdateSocket(recieve: true);
        curIndex = Math.Max(0, tempColors.FindIndex(color => color == chosen));
        ShowSample();
    }

    private static IEnumerable<string?> Calls(EventDelayer? clock) =>
        clock.OrNull()?.modules is [var first, ..] ? first.events.listeners.Select(static listener => listener.methodName) : [];

    /// <summary>Known by what it calls, since the person may have been round the town with it.</summary>
    private bool IsFromHere(EventDelayer clock) => Calls(clock).Any() && Calls(clock).SequenceEqual(Calls(delayer!.delayer));

    private void ShowSample()
    {
        if (tempColors.Count > 0) colorSprite.OrNull()?.Color = tempColors[curIndex];
    }
}
