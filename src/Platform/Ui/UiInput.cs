using System.Runtime.InteropServices;

namespace Platform;

/// <summary>What the screen controls of a stage make of the touches.</summary>
public sealed class UiInput
{
    private readonly List<UiPointer> _pointers = [];
    private readonly List<Renderer> _shown = [];
    private readonly DrawOrder _order = new();

    /// <summary>A true null for the room behind.</summary>
    private readonly RecentTaps<GameObject?> _taps = new();

    internal UiInput()
    {
    }

    /// <summary>Whether there are any controls that could take a touch.</summary>
    public bool IsPresent
    {
        get
        {
            foreach (var canvas in Canvases)
            {
                if (canvas.IsActiveAndEnabled) return true;
            }

            return false;
        }
    }

    internal List<Canvas> Canvases { get; } = [];

    internal List<LayoutGroup> Layouts { get; } = [];

    /// <summary>
    /// Whether a touch lies on a screen control that takes it, so that the room behind leaves it alone. The answer stays
    /// the same for the whole frame, also when the touch has just closed the menu it was on.
    /// </summary>
    public bool IsPointerOver(int pointerId)
    {
        foreach (var pointer in _pointers)
        {
            if (pointer.Id == pointerId) return pointer.Under is not null || pointer.IsIgnored;
        }

        return pointerId == Touch.Mouse && Find(Stage.Current.Input.PointerPosition) is not null;
    }

    /// <summary>The foremost graphic that takes hits at a point of the screen.</summary>
    public Graphic? Find(Vector2 screenPoint)
    {
        if (!IsPresent) return null;

        ListShown();
        for (var i = _shown.Count - 1; i >= 0; i--)
        {
            if (_shown[i] is Graphic { TakesHits: true } graphic && graphic.IsUnder(screenPoint)) return graphic;
        }

        return null;
    }

    /// <summary>Tells the controls what the touches of this frame do.</summary>
    internal void Run()
    {
        if (_pointers.Count == 0 && Stage.Current.Input.Touches.Count == 0) return;

        Arrange();
        ForgetEnded();

        // First where everybody is, then what follows from it: a touch may change what lies under another one.
        var touches = Stage.Current.Input.Touches;
        for (var i = 0; i < touches.Count; i++) PointerOf(touches[i].Id).Under = Find(touches[i].Position);
        for (var i = 0; i < touches.Count; i++)
        {
            if (touches[i].Phase == TouchPhase.Began) PointerOf(touches[i].Id).IsIgnored = FallsThrough(touches[i].Position, PointerOf(touches[i].Id).Under);
        }

        for (var i = 0; i < touches.Count; i++)
        {
            var pointer = PointerOf(touches[i].Id);
            if (touches[i].Phase == TouchPhase.Ended && pointer.IsTap) _taps.Add(touches[i].Position, UiPointer.MeaningOf(pointer.Under));
            pointer.Follow(touches[i]);
        }
    }

    /// <summary>
    /// The first tap has closed or opened something, and the second one would hit what has come to light there: it was meant for
    /// what is gone.
    /// </summary>
    private bool FallsThrough(Vector2 position, Graphic? under) =>
        _taps.TryFind(position, out var first) && !IsMeant(first, under) && !IsMeant(first, Find(first.Position));

    private static bool IsMeant(in RecentTaps<GameObject?>.Tap tap, Graphic? graphic) => ReferenceEquals(UiPointer.MeaningOf(graphic), tap.Meaning);

    /// <summary>Puts all canvases before their cameras and everything in rows and lists in its place.</summary>
    internal void Arrange()
    {
        // Whoever hears of a new size may add or remove others.
        for (var i = 0; i < Canvases.Count; i++)
        {
            if (Canvases[i].IsActiveAndEnabled) Canvases[i].Follow();
        }

        for (var i = 0; i < Layouts.Count; i++)
        {
            if (Layouts[i].IsActiveAndEnabled && !Layouts[i].IsPartOfAnother) Layouts[i].LayOut();
        }
    }

    private void ForgetEnded()
    {
        for (var i = _pointers.Count - 1; i >= 0; i--)
        {
            if (Stage.Current.Input.Find(_pointers[i].Id) is null or { Phase: TouchPhase.Began }) _pointers.RemoveAt(i);
        }
    }

    private UiPointer PointerOf(int id)
    {
        foreach (var pointer in _pointers)
        {
            if (pointer.Id == id) return pointer;
        }

        var fresh = new UiPointer(id);
        _pointers.Add(fresh);
        return fresh;
    }

    private void ListShown()
    {
        _order.Begin();
        foreach (var canvas in CollectionsMarshal.AsSpan(Canvases))
        {
            if (canvas.IsActiveAndEnabled && canvas.IsOutermost) _order.CollectFrom(canvas.Transform);
        }

        _order.Sort();
        _shown.Clear();
        _order.ListTo(_shown);
    }
}
