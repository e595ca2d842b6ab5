using System.Collections;
using Framework.Core;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>A piece of chalk or the sponge in a board's tray. Touched, it hops and is the one to draw with.</summary>
[Needs(typeof(Clickable))]
public sealed class BlackboardChalk : Behaviour, IPutToRest
{
    private const float SecondsOfHop = 0.3f;
    private const float Height = 0.25f;

    /// <summary>How far it stands up on the way.</summary>
    private const float Turn = 40;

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
        for (var time = 0f; time < SecondsOfHop; time += Time.Delta)
        {
            var share = MathF.Sin(time / SecondsOfHop * MathF.PI);
            Transform.EulerAngles = rotation with { z = rotation.z - Turn * share };
            this.SetYPosition(initialWorldYPos + Height * share);
            yield return null;
        }

        this.SetYPosition(initialWorldYPos);
        Transform.EulerAngles = rotation;
    }
}
