using Framework.Utility;
using Matrix3x2 = System.Numerics.Matrix3x2;

namespace Content.Common;

/// <summary>
/// A door or a lid that is drawn twice, shut and open; the open one has its pivot on the hinge. As it turns it narrows to its edge, and widens
/// again on the other side; a curtain is pushed together, and a drawer comes towards the player. Turned back on its way, it comes back from
/// there. Boards under a lid show while that is up, and what they hold rises and sinks with it; so does what a drawer holds.
/// </summary>
internal sealed class Leaf(Component owner, Hinge hinge, IReadOnlyList<GameObject?> shut, IReadOnlyList<GameObject?> open, IReadOnlyList<GameObject?> boards)
{
    private const float SecondsToOpen = 0.32f;
    private const float SecondsToShut = 0.2f;

    /// <summary>Of the open one, when it begins to show.</summary>
    private const float Edge = 0.02f;

    /// <summary>Of the width of a drawn curtain, when it hangs at the side.</summary>
    private const float Gathered = 0.44f;

    /// <summary>Off at once, and a little too far before it stands.</summary>
    private static readonly AnimationCurve s_swing = new(new Keyframe(0, 0, 0, 1.2f), new Keyframe(0.8f, 1.07f), new Keyframe(1, 1));

    private Tween _turn;

    /// <summary>From 0, shut, to 1, open.</summary>
    private float _way;

    /// <summary>It shows the boards itself while it turns.</summary>
    public bool RaisesBoards => hinge is Hinge.Level or Hinge.Runners;

    public void Show(bool isOpen) => Place(isOpen ? 1 : 0);

    public Tween Turn(bool isOpen)
    {
        _turn.Kill();
        _turn = owner.TweenNumber(_way, isOpen ? 1 : 0, isOpen ? SecondsToOpen : SecondsToShut, Swing).From(_way);
        return isOpen ? _turn.Ease(s_swing) : _turn.Ease(Ease.InOutSine);
    }

    /// <summary>At once where it turns to.</summary>
    public void End() => _turn.Kill(complete: true);

    private void Swing(float way)
    {
        Place(way);
        if (!RaisesBoards) return;

        var isUp = hinge == Hinge.Level ? way >= 0.5f : way > 0;
        boards.SetActive(isUp);
        foreach (var board in boards)
        {
            if (board.OrNull()?.Transform is not { } place) continue;
            foreach (var thing in place.Children) thing.DrawnShift = isUp ? Flatten(hinge == Hinge.Level ? ShareAt(way) : way, place.Position) : null;
        }
    }

    private void Place(float way)
    {
        _way = way;
        if (hinge == Hinge.Curtain)
        {
            Widen(shut, way < 1, Maths.Lerp(1, Gathered, way));
            Widen(open, way >= 1, 1);
            return;
        }

        if (hinge == Hinge.Runners)
        {
            Pull(way);
            return;
        }

        var isBeyondEdge = way >= 0.5f;
        Widen(shut, !isBeyondEdge, 1 - 2 * way);
        Widen(open, isBeyondEdge, ShareAt(way));
    }

    /// <summary>Of the open one, beyond the edge.</summary>
    private static float ShareAt(float way) => MathF.Max(2 * way - 1, Edge);

    /// <summary>The open one starts where and as large as the shut one was.</summary>
    private void Pull(float way)
    {
        shut.SetActive(way <= 0);
        open.SetActive(way > 0);
        for (var i = 0; i < shut.Count; i++)
        {
            if (open[i].OrNull()?.Transform is not { } front || shut[i].OrNull()?.Transform is not { } home) continue;

            front.DrawnShift = way is 0 or 1 || !Matrix3x2.Invert(front.GetPlace(), out var toOwn) ? null : toOwn * Matrix3x2.Lerp(home.GetPlace(), front.GetPlace(), way);
        }
    }

    private void Widen(IReadOnlyList<GameObject?> parts, bool isSeen, float width)
    {
        parts.SetActive(isSeen);
        for (var i = 0; i < parts.Count; i++)
        {
            if (parts[i].OrNull()?.Transform is not { } part || open[i].OrNull()?.Transform.Position is not { } pivot) continue;

            part.DrawnShift = isSeen ? Flatten(width, pivot) : null;
        }
    }

    private Matrix3x2? Flatten(float share, Vector2 pivot) => share == 1 ? null
        : RaisesBoards ? Matrix3x2.CreateScale(1, share, new(pivot.x, pivot.y))
        : Matrix3x2.CreateScale(share, 1, new(pivot.x, pivot.y));
}

/// <summary>Which way a hinge lies.</summary>
public enum Hinge
{
    None = 0,

    /// <summary>Of a door.</summary>
    Upright = 1,

    /// <summary>Of a lid.</summary>
    Level = 2,

    /// <summary>None, but a rod to be drawn along.</summary>
    Curtain = 3,

    /// <summary>None, but runners for a drawer.</summary>
    Runners = 4,
}
