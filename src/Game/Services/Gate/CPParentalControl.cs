/*
 * Shows the sum that stands between the player and the store, and opens the selected game after a
 * right answer. MathBoardAnswers reports a tap to Answer, which either draws a new sum through the
 * board or hides the gate and goes on to the store. The gate also hides itself on a change of
 * focus and before a room is saved.
 */
using Framework.Utility;
using System.Runtime.CompilerServices;
using Framework.Core;
using Framework.Core.Managers;

namespace Services.CrossPromo.UI;

/// <summary>The gate before the store: a sum that small children cannot do. It closes whenever the player turns away.</summary>
public class CPParentalControl : UIObject
{
    /// <summary>
    /// One gate for each stage, held weakly, so that an entry does not keep its stage alive.
    /// </summary>
    private static readonly ConditionalWeakTable<Stage, CPParentalControl> s_instances = [];

    public CPMathBoard? MathBoard;

    private RoomManager? _rooms;

    public static CPParentalControl? Instance => s_instances.TryGetValue(Stage.Current, out var first) ? first : null;

    protected override bool IsSheet => true;

    public override void Show()
    {
        base.Show();
        MathBoard!.Show();
        Overlays.Add(this);
        this.PopIn();
        // The gate can be shown many times, but subscribes once. If no room manager was found, the
        // next Show looks again.
        if (_rooms is not null) return;

        _rooms = ManagerRunner.FindManager<RoomManager>();
        _rooms?.OnRoomBeforeSave += HandleRoomSave;
    }

    public void ReTry() => MathBoard!.Retry();

    /// <summary>An answer that was still shaking when the gate closed counts for nothing.</summary>
    internal void Answer(bool isCorrect)
    {
        if (IsHidden) return;

        if (!isCorrect)
        {
            ReTry();
            return;
        }

        Hide();
        UIScreenManager.Instance!.OpenSelected();
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Transform.Root.GameObject.KeepAcrossScenes();
        // The first gate stays the instance; a later one on the same stage does not replace it.
        s_instances.TryAdd(Stage.Current, this);
    }

    /// <summary>
    /// Hides on gaining the focus as well as on losing it.
    /// </summary>
    protected override void WhenFocused(bool focused) => Hide();

    protected override void WhenGone()
    {
        base.WhenGone();
        MathBoard?.Hide();
    }

    protected override void WhenDestroyed()
    {
        _rooms?.OnRoomBeforeSave -= HandleRoomSave;
        base.WhenDestroyed();
    }

    private void HandleRoomSave(Room room) => Hide();
}
