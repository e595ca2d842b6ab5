using System.Collections;
using Framework.Actions;
using Framework.Core;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// A board to draw on with the chalk or sponge that was chosen last. The choice is saved, the drawing is not. Its raw image
/// is as large as its collider, and both are centred on it.
/// </summary>
[Needs(typeof(SortingGroup)), Needs(typeof(BoxCollider2D))]
public sealed class Blackboard : Behaviour, IInput, IBlocker, IPutToRest
{
    private const float LeastMove = 0.01f;
    private const float HeldTurn = 30;
    private const float LyingTurn = 90;
    private const float SecondsBack = 0.2f;
    private const float SecondsPerSqueak = 0.95f;
    private const float SecondsPerWipe = 0.5f;

    [SavedLast, RequiredField]
    public RawImage? raw;

    public Chalk currentChalk = new();
    public Material? drawMaterial;

    /// <summary>The sorting order of a piece that has been drawn with.</summary>
    public int chalkOrder = 31;

    public Color boardColor = Color.Black;
    public int textureWidth;
    public int textureHeight;
    public ActionAudioControl? writeSound;
    public ActionAudioControl? eraseSound;

    /// <summary>Where the stroke has got to.</summary>
    private Vector2 oldPos;

    private BoxCollider2D? bxCl;
    private RenderTexture? texture;
    private float endTime;
    private Vector2 _lastPosition;
    private Routine? _return;

    /// <summary>The one that draws; two would be joined by lines.</summary>
    private int? _finger;

    bool IInput.HeedsTremble => true;

    private RectTransform Surface => (RectTransform)raw!.Transform;

    public void PointerDown(Vector2 worldPosition, int pointerID, int pointerIndex)
    {
        if (_finger is null) (_finger, _lastPosition, oldPos) = (pointerID, worldPosition, worldPosition);
    }

    public void PointerHold(Vector2 worldPosition, int pointerID, int pointerIndex)
    {
        if (pointerID != _finger || Vector2.Distance(_lastPosition, worldPosition) <= LeastMove) return;

        _lastPosition = worldPosition;
        if (texture is null || currentChalk.obj.OrNull() is not { } piece) return;

        var (middle, half) = ((Vector2)raw!.Transform.Position, Surface.SizeDelta / 2);
        var tip = Rect.FromMinMax(middle - half, middle + half).Nearest(worldPosition);
        if (!currentChalk.isSponge) piece.SetLocalRotation(HeldTurn);
        piece.Transform.Position = tip;
        piece.Sprite.OrNull()?.SortingOrder = chalkOrder;

        var corner = (Vector2)Transform.Position - bxCl!.Size / 2;
        DrawLine(oldPos - corner, tip - corner, currentChalk.scale, currentChalk.color, smooth: !currentChalk.isSponge);
        oldPos = tip;
    }

    public void PointerUp(Vector2 worldPosition, int pointerID, int pointerIndex, bool discarded)
    {
        if (pointerID != _finger) return;

        _finger = null;
        _return?.Stop();
        _return = StartRoutine(YGoBack(currentChalk));
    }

    /// <summary>Paints a piece of a stroke. The scale is half its width, as a part of the whole board.</summary>
    public void DrawLine(Vector2 localStart, Vector2 localEnd, float scale, Color drawcol, bool smooth)
    {
        if (texture is null) return;

        Squeak();
        texture.PaintStroke(drawMaterial, Surface.Rect.Size, localStart, localEnd, scale, drawcol, smooth);
    }

    /// <summary>Sends the chosen piece back to its tray.</summary>
    public void CallYGoBack() => StartRoutine(YGoBack(currentChalk));

    /// <summary>Each piece lies down by itself.</summary>
    public void PutToRest() => StopRoutines();

    public bool ShouldIgnoreBackground(Vector2 worldPosition, int pointerID, int pointerIndex) => true;

    public SortingGroup GetSortingGroup() => Get<SortingGroup>()!;

    public Collider2D? GetCollider() => bxCl;

    public bool CanBlock(IBlocker toBlock) => true;

    public bool CanBeBlockedBy(IReadOnlyList<IBlocker> blockers) => true;

    public bool IsValidBlocker() => true;

    protected override void WhenStarted()
    {
        if (currentChalk.obj.OrNull() is { } piece) currentChalk.ogPos = piece.Transform.LocalPosition;
        bxCl = Get<BoxCollider2D>();
        if (raw == null || bxCl is null || textureWidth <= 0 || textureHeight <= 0)
        {
            Log.Warning($"{Name} has no surface to draw on.", this);
            return;
        }

        texture = new RenderTexture(textureWidth, textureHeight, depthBits: 16) { Name = "blackboard", HideFlags = DoNotSave };
        texture.Clear(boardColor);
        raw.Texture = texture;
    }

    protected override void WhenDestroyed() => texture?.Dispose();

    private static IEnumerator YGoBack(Chalk chalk)
    {
        if (chalk.obj.OrNull() is not { } piece) yield break;

        var from = piece.Transform.LocalPosition;
        for (var way = 0f; way < 1 && piece != null;)
        {
            way = MathF.Min(way + Time.Delta / SecondsBack, 1);
            chalk.LayAt(Vector3.Lerp(from, chalk.ogPos, way));
            yield return null;
        }
    }

    private void Squeak()
    {
        if (Time.Now <= endTime + (currentChalk.isSponge ? SecondsPerWipe : SecondsPerSqueak)) return;

        (currentChalk.isSponge ? eraseSound : writeSound).OrNull()?.Execute();
        endTime = Time.Now;
    }

    /// <summary>One tool. The sponge too only paints: it wipes by having the board's colour.</summary>
    [Serializable]
    public class Chalk
    {
        public BlackboardChalk? obj;
        public Color color = Color.White;

        /// <summary>Half the width of its stroke, as a part of the whole board.</summary>
        public float scale = 0.002f;

        public bool isSponge;

        /// <summary>Where its piece rests.</summary>
        public Vector3 ogPos;

        internal void LayAt(Vector3 place)
        {
            obj!.Transform.LocalPosition = place;
            if (!isSponge) obj.SetLocalRotation(LyingTurn);
        }
    }
}
