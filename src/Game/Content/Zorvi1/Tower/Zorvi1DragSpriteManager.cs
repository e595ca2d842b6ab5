/*
 * Swaps the picture of a sprite renderer below this object while a finger is held on the clickable
 * below it. Each hold event runs through the levels in array order, and each level tests the
 * finger against its four limits. A level that holds the finger sets its sprite and may move the
 * shared target. Where no level matches, the last picture stays.
 */
using Framework.Core;

namespace Framework.Custom;

/// <summary>Something with a few drawn positions, a blind or a lever: it shows the one in whose region the held finger is.</summary>
[SavedLast]
public class Zorvi1DragSpriteManager : Behaviour
{
    public bool enableOnStart = true;

    /// <summary>Goes to the place of each level.</summary>
    public Transform? moveTarget;

    /// <summary>Where regions overlap, the later one counts.</summary>
    public Level[] levels = [];

    /// <summary>
    /// Null until the start, so SetEnabled has no effect before then and enableOnStart alone
    /// decides.
    /// </summary>
    private Clickable? clickable;
    private SpriteRenderer? spriteRenderer;

    public void SetEnabled(bool value)
    {
        // Removing first keeps a repeated call with true from subscribing twice.
        clickable?.onPointerHold -= OnHold;
        if (value) clickable?.onPointerHold += OnHold;
    }

    protected override void WhenStarted()
    {
        (spriteRenderer, clickable) = (GetBelow<SpriteRenderer>(includeInactive: true), GetBelow<Clickable>(includeInactive: true));
        if (enableOnStart) SetEnabled(true);
    }

    protected override void WhenDestroyed() => SetEnabled(false);

    private void OnHold(HoldInputData hold)
    {
        // There is no early exit, so a later match overwrites the sprite and place set by an
        // earlier one.
        foreach (var level in levels) level.CheckByPosition(hold.worldPosition, spriteRenderer, moveTarget);
    }

    [Serializable, SavedLast]
    public class Level
    {
        public Sprite? sprite;
        public Transform? targetPosition;
        public LimitLeft limitLeft = new();
        public LimitRight limitRight = new();
        public LimitBot limitBot = new();
        public LimitTop limitTop = new();

        public void CheckByPosition(Vector2 position, SpriteRenderer? renderer, Transform? moveTarget)
        {
            // Without a renderer nothing happens, not even the move of the target.
            if (renderer == null || IsCrossed(position)) return;
            renderer.Sprite = sprite;
            if (moveTarget != null && targetPosition != null) moveTarget.Position = targetPosition.Position;
        }

        private bool IsCrossed(Vector2 position) =>
            limitLeft.Excludes(position) || limitRight.Excludes(position) || limitBot.Excludes(position) || limitTop.Excludes(position);
    }

    /// <summary>One side of a region. A finger right on it is inside.</summary>
    [Serializable, SavedLast]
    public abstract class Limit
    {
        public bool enabled;
        public Transform? transform;

        public abstract bool IsCrossed(Vector2 position);

        /// <summary>
        /// The overrides dereference the transform unchecked and rely on this test. A limit that is
        /// off or has no transform shuts nothing out, so a level without working limits matches
        /// everywhere.
        /// </summary>
        internal bool Excludes(Vector2 position) => enabled && transform != null && IsCrossed(position);
    }

    [Serializable, SavedLast]
    public class LimitLeft : Limit
    {
        /// <summary>
        /// With a left limit at x 2 and a right one at x 5, fingers at 2 and 5 are inside, and one
        /// at 5.1 is out.
        /// </summary>
        public override bool IsCrossed(Vector2 position) => position.x < transform!.Position.x;
    }

    [Serializable, SavedLast]
    public class LimitRight : Limit
    {
        public override bool IsCrossed(Vector2 position) => position.x > transform!.Position.x;
    }

    [Serializable, SavedLast]
    public class LimitBot : Limit
    {
        public override bool IsCrossed(Vector2 position) => position.y < transform!.Position.y;
    }

    [Serializable, SavedLast]
    public class LimitTop : Limit
    {
        public override bool IsCrossed(Vector2 position) => position.y > transform!.Position.y;
    }
}
