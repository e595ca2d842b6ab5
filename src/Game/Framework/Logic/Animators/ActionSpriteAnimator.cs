/*
 * Turns the states of the base animator into sprites. The base decides when to step and which way;
 * ShowStep then writes the sprite at currentIndex, or a random one without moving currentIndex, to
 * the target's SpriteRenderer. If target or renderer is missing, an error is logged and nothing is
 * drawn.
 */
namespace Framework.Actions;

/// <summary>Shows one picture after the other in the sprite renderer of its target.</summary>
public sealed class ActionSpriteAnimator : ActionBaseAnimator
{
    public Sprite?[] sprites = [];

    private SpriteRenderer? _targetSprite;

    public override int AnimationStatesCount => sprites.Length;

    public override void Display(int newIndex, int newDirection)
    {
        base.Display(newIndex, newDirection);
        // The base has stored the index by now: with 4 sprites, 9 is clamped to 4, which is no
        // picture, so the old one stays.
        if (currentIndex < 0 || currentIndex >= sprites.Length)
        {
            Log.Error("Incorrect Sprite index given to Display for ActionSpriteAnimator on " + Name, this);
            return;
        }

        Show(currentIndex);
    }

    protected override void Init()
    {
        if (FindRenderer()) Display(-1, 0);
    }

    protected override void ShowStep() => Show(random ? Dice.Shared.Int(sprites.Length) : currentIndex);

    private void Show(int index)
    {
        // The renderer found is kept, so a changed target counts only after Init or once the kept
        // one compares as null.
        if (_targetSprite != null || FindRenderer()) _targetSprite!.Sprite = sprites[index];
    }

    private bool FindRenderer()
    {
        if (target == null)
        {
            Log.Error($"{GetType().FullName} target is null, make sure animator has target on <b>{Name}</b>", this);
            return false;
        }

        _targetSprite = target.Get<SpriteRenderer>();
        if (_targetSprite is not null) return true;

        Log.Error($"{GetType().FullName} SpriteRenderer is null, make sure Target has a SpriteRenderer component on <b>{Name}</b>", this);
        return false;
    }
}
