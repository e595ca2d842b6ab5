using Framework.Extensions;

namespace Framework;

/// <summary>
/// A pad to sign on, with any finger: a hand that rests on it writes nothing and stops nobody. It reads them anywhere in the view,
/// for which the drawing stands, and shows ink only on its raw image. A while after a finger was last lifted, the signature is done.
/// </summary>
[SavedLast]
public class Zorvi3Signature : Behaviour
{
    private const float LeastMove = 0.01f;

    public RawImage? drawArea;
    public Material? drawMaterial;

    /// <summary>Half the width of a stroke, as a part of the view.</summary>
    public float penWidth = 0.01f;

    public Color penColor = Color.Black;
    public float delay = 4;

    /// <summary>The drawing's size in pixels. A picture that designers give the raw image sets it.</summary>
    public int textureWidth = 1024;

    public int textureHeight = 576;

    /// <summary>Where each finger was in the last frame. The one that opened the cheque is none of them.</summary>
    private readonly Dictionary<int, Vector2> _fingers = [];

    private RenderTexture? texture;

    public delegate void SignatureEvent();

    public event SignatureEvent? OnFinished;

    private RenderTexture Drawing => texture ??= MakeDrawing();

    /// <summary>It follows the window.</summary>
    private Vector2 Size => ((RectTransform)drawArea!.Transform).Rect.Size;

    public void CleanBoard() => Drawing.Clear(Color.Clear);

    public void Finished()
    {
        Log.Info("FINISHED DRAWING");
        OnFinished?.Invoke();
    }

    protected override void WhenStarted() => CleanBoard();

    protected override void WhenFrame()
    {
        ShowCoveredPart();
        var touches = Stage.Current.Input.Touches;
        for (var i = 0; i < touches.Count; i++) Follow(touches[i]);
    }

    protected override void WhenDisabled()
    {
        _fingers.Clear();
        CancelCalls();
    }

    protected override void WhenDestroyed() => texture?.Dispose();

    private void Follow(in Touch touch)
    {
        var newPos = GetPos(touch.Position);
        if (touch.Phase == TouchPhase.Began)
        {
            Log.Info("DRAWSTART");
            _fingers[touch.Id] = newPos;
            CancelCalls();
            return;
        }

        if (!_fingers.TryGetValue(touch.Id, out var oldPos)) return;

        if (touch.IsOver)
        {
            Log.Info("DRAWSTOP");
            _fingers.Remove(touch.Id);
            CancelCalls();
            CallLater(nameof(Finished), delay);
            return;
        }

        _fingers[touch.Id] = newPos;
        if (drawArea == null || Vector2.Distance(oldPos, newPos) <= LeastMove) return;

        DrawLine(oldPos, newPos, penWidth, penColor, smooth: true);
        CancelCalls();
    }

    private void ShowCoveredPart()
    {
        if (drawArea == null || Camera.Main is not { } view) return;

        var (paper, area) = (drawArea.Transform, ((RectTransform)drawArea.Transform).Rect);
        Vector2 from = view.WorldToViewport(paper.LocalToWorld(area.Min));
        Vector2 to = view.WorldToViewport(paper.LocalToWorld(area.Max));
        drawArea.Part = Rect.FromMinMax(from, to);
    }

    private Vector2 GetPos(Vector2 pos) => drawArea != null && Camera.Main is { } view ? Vector2.Scale(view.ScreenToViewport(pos), Size) : Vector2.Zero;

    private void DrawLine(Vector2 localStart, Vector2 localEnd, float scale, Color drawcol, bool smooth) =>
        Drawing.PaintStroke(drawMaterial, Size, localStart, localEnd, scale, drawcol, smooth);

    private RenderTexture MakeDrawing()
    {
        if (drawArea.OrNull()?.Texture.OrNull() is { } given) (textureWidth, textureHeight) = (given.Width, given.Height);

        Log.Info($"w= {textureWidth} h={textureHeight}");
        var drawing = new RenderTexture(textureWidth, textureHeight, depthBits: 16) { Name = "signature", HideFlags = DoNotSave };
        drawArea.OrNull()?.Texture = drawing;
        return drawing;
    }
}
