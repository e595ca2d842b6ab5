/*
 * Runs one pop-up panel through growing, waiting and shrinking, each a tween whose completion
 * calls the next step. OpenWindow leads through ScheduledOpen and SetTimer to AutoClose, and
 * CloseWindow ends in ScheduledClose. All of them share the single tweener, so starting any step
 * replaces the one in progress.
 */
using System.Runtime.CompilerServices;
using Framework.Core;
using Framework.Extensions;

/// <summary>A panel that grows for one face and shrinks away after a while. A scene has one; its first child is what is seen.</summary>
public class EmotionsUI : Behaviour, IOverlay
{
    private const float InstantDuration = 0.1f;

    private static readonly ConditionalWeakTable<Stage, EmotionsUI> s_instances = [];

    public Transform? mainPanel;

    /// <summary>Seconds that it stays.</summary>
    public float autoClose = 3;

    /// <summary>Seconds that it takes to grow or to shrink.</summary>
    public float openTimer = 1;

    public AnimationCurve? animationCurve;

    /// <summary>Whom it is open for.</summary>
    public CharacterFace? characterFace;

    /// <summary>
    /// True from the start of growing until shrinking has ended, so a panel that is on its way out
    /// still counts as open.
    /// </summary>
    public bool open;

    private Tween tweener;

    public event Action<CharacterFace?>? WindowOpened;

    public event Action<CharacterFace?>? WindowClosed;

    public static EmotionsUI? Instance => s_instances.TryGetValue(Stage.Current, out var latest) ? latest : null;

    bool IOverlay.IsOpen => open;

    public void OpenWindow(CharacterFace face)
    {
        if (mainPanel.OrNull() is not { } panel) return;

        // Compare before characterFace is overwritten. Another face first shrinks the panel, then
        // it grows again, without WindowClosed for the earlier face.
        var isAnothers = open && characterFace != face;
        characterFace = face;
        panel.GameObject.SetActive(true);
        if (isAnothers)
        {
            Play(panel.TweenScale(0, openTimer), ScheduledOpen);
            return;
        }

        // Only a closed panel starts from nothing; reopening for the same face grows on from the
        // present scale and restarts the wait.
        if (!open) panel.LocalScale = Vector3.Zero;
        ScheduledOpen();
    }

    public void CloseWindow(bool instant)
    {
        if (mainPanel != null) Play(mainPanel.TweenScale(0, instant ? InstantDuration : openTimer).Ease(animationCurve), ScheduledClose);
    }

    void IOverlay.Close() => CloseWindow(instant: false);

    protected override void WhenCreated()
    {
        if (Instance != null)
        {
            Destroy(GameObject);
            return;
        }

        s_instances.AddOrUpdate(Stage.Current, this);
        mainPanel = Transform.ChildCount > 0 ? Transform.GetChild(0) : null;
        // Even this takes 0.1 seconds, after which ScheduledClose switches the panel off and
        // raises WindowClosed.
        CloseWindow(instant: true);
    }

    private void ScheduledOpen()
    {
        open = true;
        Overlays.Add(this, folds: false);
        Play(mainPanel!.TweenScale(1, openTimer).Ease(animationCurve), SetTimer);
    }

    private void SetTimer()
    {
        Play(this.TweenTimer(autoClose), AutoClose);
        WindowOpened?.Invoke(characterFace);
    }

    private void AutoClose() => CloseWindow(instant: false);

    private void ScheduledClose()
    {
        open = false;
        mainPanel!.GameObject.SetActive(false);
        WindowClosed?.Invoke(characterFace);
    }

    private void Play(Tween next, TweenCallback then)
    {
        tweener.Kill();
        tweener = next.OnCompleted(then);
    }
}
