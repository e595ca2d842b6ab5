using Framework.Core.Managers;

namespace Framework.Core;

/// <summary>A toy that has no size until it is given, and then grows into view. Meanwhile nothing can touch or move it.</summary>
[RunOrder(1)]
public sealed class DailyGiftScalableDraggbale : DailyGiftDraggable, IPutToRest
{
    private const float GrowingSeconds = 1;

    public AudioClip? audioClip;

    private Tween _growing;

    public override void GiveGift()
    {
        Scale(up: true);
        ManagerRunner.FindManager<SoundManager>()?.Play(audioClip);
        base.GiveGift();
    }

    public void Scale(bool up)
    {
        _growing.RemoveEnded(EndGrowing).Kill();
        _growing = Transform.TweenScale(up ? 1f : 0f, GrowingSeconds);
        if (up) _growing.OnEnded(EndGrowing);
        else SetInPlay(false);
    }

    public void PutToRest() => _growing.Kill(complete: true);

    protected override void WhenStarted()
    {
        if (ManagerRunner.FindManagerRunner() is not { } runner) return;

        if (runner.GetManager<DailyGiftManager>()?.GiftReceived(this) != false)
        {
            // Once it is the child's, a hand or a bag may have given it another size.
            if (active || Transform.LocalScale == Vector3.Zero) Scale(up: true);
        }
        else if (active)
        {
            SetInPlay(false);
            Transform.LocalScale = Vector3.Zero;
        }
    }

    /// <summary>Also when it is cut short: no toy stays half grown.</summary>
    private void EndGrowing()
    {
        if (IsLeaving) return;

        Transform.LocalScale = Vector3.One;
        SetInPlay(true);
        Get<Draggable>()?.RefreshColliders();
    }

    private void SetInPlay(bool isInPlay)
    {
        if (Get<Draggable>() is not { } thing || thing.Enabled == isInPlay) return;

        thing.ComeToRest();
        thing.Enabled = isInPlay;
        foreach (var collider in GetAll<Collider2D>()) collider.Enabled = isInPlay;
    }
}
