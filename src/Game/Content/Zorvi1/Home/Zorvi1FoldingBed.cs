using System.Collections;
using Content.Common;
using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;
using Matrix3x2 = System.Numerics.Matrix3x2;

namespace Framework.Custom;

/// <summary>A bed that folds into the wall and is a cupboard then. Sleepers drop out; what stands on its shelves waits out of view.</summary>
[SavedLast]
public class Zorvi1FoldingBed : Behaviour, IPutToRest
{
    private const float OutOfView = 10;

    public float frameTime = 0.1f;

    /// <summary>Where <see cref="shelfSockets"/> hangs while the bed is folded.</summary>
    public Vector2 moveShelvesHere;

    public Vector2 bedCollOffset;
    public Vector2 shelfCollOffset;

    [RequiredField]
    public Clickable? mainClickable;

    [RequiredField]
    public BoxCollider2D? mainCollider;

    [RequiredField]
    public SpriteRenderer? mainSpriteRenderer;

    /// <summary>Shelves, half-way, bed.</summary>
    public Sprite?[] stateSprites = [];

    /// <summary>Its animators are set back, so that it comes back shut.</summary>
    public GameObject? doors;

    public GameObject?[] topLights = [];
    public GameObject?[] blankets = [];
    public Socket?[] sleepSockets = [];
    public Socket?[] pillowSockets = [];
    public GameObject? shelfSockets;

    /// <summary>It is folded, and the next touch unfolds it.</summary>
    public bool changeToBed;

    private IEnumerator? _change;

    public void PutToRest()
    {
        while (_change?.MoveNext() == true)
        {
        }
    }

    protected override void WhenStarted()
    {
        if (stateSprites.Length < 3)
        {
            Log.Warning($"{Name} needs three pictures and will not fold.", this);
            return;
        }

        mainClickable?.onPointerDown += Pressed;
        mainClickable?.onPointerTap += ChangeStateClick;
    }

    protected override void WhenDestroyed()
    {
        mainClickable?.onPointerDown -= Pressed;
        mainClickable?.onPointerTap -= ChangeStateClick;
    }

    /// <summary>A finger may yet slide the view, and has to tap. Whatever else presses the bed may never let go.</summary>
    private void Pressed(DownInputData press)
    {
        if (!mainClickable!.IsPressed) StartChange();
    }

    private void ChangeStateClick(UpInputData tap) => StartChange();

    private void StartChange()
    {
        if (_change is not null) return;
        mainCollider.OrNull()?.Enabled = false;
        _change = changeToBed ? Unfold() : Fold();
        StartRoutine(StepThrough(_change));
    }

    /// <summary>The steps are not the routine itself, so that they can be finished at once when that has been stopped.</summary>
    private static IEnumerator StepThrough(IEnumerator steps)
    {
        while (steps.MoveNext()) yield return steps.Current;
    }

    private IEnumerator Unfold()
    {
        mainCollider.OrNull()?.Offset = bedCollOffset;
        topLights.SetActive(true);
        TipFront(1, 0);
        yield return ShowState(1);

        ShutDoors<ActionSpriteAnimator>();
        if (shelfSockets.OrNull()?.Transform is { } shelves) shelves.LocalPosition = new Vector3(shelves.LocalPosition.x, OutOfView, 0);
        doors.OrNull()?.SetActive(false);
        ShowBedding(true);
        ShutDoors<ActionGameObjectAnimator>();
        doors.OrNull()?.Get<Switch>()?.SetQuietly(false);
        yield return ShowState(2);

        EndChange();
    }

    private IEnumerator Fold()
    {
        ShowBedding(false);
        yield return ShowState(1);

        mainCollider.OrNull()?.Offset = shelfCollOffset;
        topLights.SetActive(false);
        doors.OrNull()?.SetActive(true);
        shelfSockets.OrNull()?.Transform.LocalPosition = moveShelvesHere;
        foreach (var socket in sleepSockets) socket.OrNull()?.TryToRemoveAll(drop: true, supressErrors: false);
        TipFront(0, 1);
        yield return Wait.Seconds(frameTime);

        ShowState(0);
        EndChange();
    }

    /// <summary>The shelves and doors come down to the floor, with all they hold, or rise from it.</summary>
    private void TipFront(float from, float to) => this.TweenNumber(from, to, frameTime, ShowFront).From(from).Ease(Ease.InOutSine);

    private void ShowFront(float height)
    {
        Matrix3x2? shift = height == 1 ? null : Matrix3x2.CreateScale(1, height, new(Transform.Position.x, Transform.Position.y));
        shelfSockets.OrNull()?.Transform.DrawnShift = shift;
        doors.OrNull()?.Transform.DrawnShift = shift;
    }

    private Wait ShowState(int state)
    {
        mainSpriteRenderer.OrNull()?.Sprite = stateSprites[state];
        return Wait.Seconds(frameTime);
    }

    private void ShowBedding(bool shown) =>
        pillowSockets.Concat(sleepSockets).Select(static socket => socket.OrNull()?.GameObject).Concat(blankets).ToList().SetActive(shown);

    private void ShutDoors<T>() where T : ActionBaseAnimator
    {
        foreach (var animator in doors.OrNull()?.GetAll<T>() ?? [])
        {
            // A reset alone would take up its last run again on the next visit.
            animator.lastCommand = ActionBaseAnimator.LastCommand.None;
            animator.ResetAnimation(updateVisualState: true);
        }
    }

    private void EndChange()
    {
        this.KillTweens();
        ShowFront(1);
        mainCollider.OrNull()?.Enabled = true;
        (changeToBed, _change) = (!changeToBed, null);
    }
}
