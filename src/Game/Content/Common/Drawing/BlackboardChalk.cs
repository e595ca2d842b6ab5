using System.Collections;
using Framework.Core;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>A piece of chalk or the sponge in a board's tray. Touched, it hops and is the one to draw with.</summary>
[Needs(typeof(Clickable))]
public sealed class BlackboardChalk : Behaviour, IPutToRest
{
    /// <summary>Up, and as long down again.</summary>
    private const float SecondsUp = 0.15f;

    // The most in a thirtieth of a second.
    private const float Lift = 0.08f;
    private const float Turn = 30;

    private const float TurnPace = 2.5f;

    [RequiredField]
    public Blackboard? board;

    public Blackboard.Chalk chalk = new();

    /// <summary>How it lies after its hop, in degrees.</summary>
    public Vector3 rotation;

    private Clickable? clickable;
    private float initialWorldYPos;

    public SpriteRenderer? Sprite { get; private set; }

    /// <summary>Saved anywhere else, it would take that place for its tray.</summary>
    public void PutToRest()
    {
        StopRoutines();
        Transform.EulerAngles = rotation;
        chalk.LayAt(chalk.ogPos);
    }

    protected override void WhenStarted()
    {
        (chalk.obj, chalk.ogPos, initialWorldYPos) = (this, Transform.LocalPosition, Transform.Position.y);
        (Sprite, clickable) = (GetBelow<SpriteRenderer>(), Get<Clickable>());
        clickable?.onPointerUp += HandleClick;
    }

    protected override void WhenDestroyed() => clickable?.onPointerUp -= HandleClick;

    private void HandleClick(UpInputData inputData)
    {
        if (board == null) return;

        board.CallYGoBack();
        board.currentChalk = chalk;
        StartRoutine(Animate());
    }

    private IEnumerator Animate()
    {
        for (var time = 0f; time < 2 * SecondsUp; time += Time.Delta)
        {
            var (frames, y) = (Time.ReferenceFrames, this.GetYPosition());
            this.SetRotation(this.GetRotation() + MathF.Sin(time * TurnPace) * Turn * frames);
            this.SetYPosition(time < SecondsUp
                ? y + Lift * time / SecondsUp * frames
                : Maths.Lerp(initialWorldYPos, y, MathF.Pow(2 - time / SecondsUp, frames)));
            yield return null;
        }

        this.SetYPosition(initialWorldYPos);
        Transform.EulerAngles = rotation;
    }
}
