using Framework.Core;
using Framework.Core.Managers;

namespace Framework.Extensions;

/// <summary>Shows off a new picture: it grows before turning rays, flies to its place, and a burst marks where it lands.</summary>
[NotSaved]
public class GiftShow : Behaviour, IOverlay
{
    private const float Darkness = 0.5f;
    private const float FadeDuration = 1;

    /// <summary>Carries the picture, and grows and flies with it.</summary>
    public Transform? itemParent;

    public Rotator[] rotators = [];

    /// <summary>The burst.</summary>
    public Transform? enterEffect;

    public AnimationCurve? scaleCurveRay, scaleCurveItem, positionCurve;

    /// <summary>Seconds of the flight, and of the burst after it.</summary>
    public float showoffTime = 2;

    public AudioClip? audioClip;

    /// <summary>Left out, it is the first image.</summary>
    public Image? darkBG;

    /// <summary>In its own space: the canvas goes wherever the view does.</summary>
    private Vector2 effectPosition;

    private bool _isFlying;

    public event Action? onShow;

    public event Action? onHide;

    public bool isPlaying { get; private set; }

    bool IOverlay.IsOpen => _isFlying;

    /// <param name="item">Belongs to the show from now on, and is destroyed with its end; at once if another one is still on.</param>
    /// <param name="position">Where it lands, in the world as the view is now.</param>
    /// <param name="endScale">Its size there.</param>
    /// <param name="doEffect">Not used: there is always a burst.</param>
    /// <param name="resetPivotAndAnchor">On the way it takes its own pivot and anchors again, to fit a place in the book.</param>
    public void Play(Transform item, Vector3 position, float endScale, bool doEffect, bool resetPivotAndAnchor)
    {
        if (isPlaying)
        {
            Destroy(item.GameObject);
            return;
        }

        GameObject.SetActive(true);
        effectPosition = Transform.WorldToLocal(position);
        darkBG = darkBG.OrNull() ?? GetBelow<Image>();
        darkBG?.TweenAlpha(Darkness, FadeDuration);
        DestroyItems();
        foreach (var rotator in rotators) rotator.Rotate(showoffTime, scaleCurveRay);

        Hold(item, resetPivotAndAnchor);
        enterEffect!.LocalScale = Vector3.Zero;
        (itemParent!.LocalPosition, itemParent.LocalScale) = (Vector3.Zero, Vector3.Zero);
        if (scaleCurveItem is { Count: > 0 } curve) curve[^1] = curve[^1] with { value = endScale };
        itemParent.TweenScale(1, showoffTime).Ease(scaleCurveItem);
        itemParent.TweenLocalMove(effectPosition, showoffTime).Ease(positionCurve).OnCompleted(EndEffect);
        SoundManager.GetSoundManager()?.Play(audioClip);
        isPlaying = _isFlying = true;
        Overlays.Add(this, folds: false);
        onShow?.Invoke();
    }

    public void EndEffect()
    {
        _isFlying = false;
        darkBG?.TweenAlpha(0, FadeDuration);
        foreach (var image in itemParent!.GetAllBelow<Image>()) image.TweenAlpha(0, FadeDuration);
        (enterEffect!.LocalPosition, enterEffect.LocalScale) = (effectPosition, Vector3.One);
        enterEffect.TweenScale(2, showoffTime).OnCompleted(Stop);
        foreach (var image in enterEffect.GetAllBelow<Image>()) image.TweenAlpha(0, showoffTime).From(1);
    }

    public void Stop()
    {
        itemParent!.KillTweens();
        enterEffect!.KillTweens();
        DestroyItems();
        foreach (var rotator in rotators) rotator.Stop();
        isPlaying = _isFlying = false;
        onHide?.Invoke();
        GameObject.SetActive(false);
    }

    void IOverlay.Close() => Stop();

    private void Hold(Transform item, bool resetPivotAndAnchor)
    {
        item.SetParent(itemParent, keepWorld: false);
        foreach (var graphic in item.GetAllBelow<Graphic>()) graphic.TakesHits = false;
        if (item is RectTransform rect)
        {
            var (anchorMin, anchorMax, pivot) = (rect.AnchorMin, rect.AnchorMax, rect.Pivot);
            rect.Pivot = rect.AnchorMax = rect.AnchorMin = new Vector2(0.5f, 0.5f);
            if (resetPivotAndAnchor)
            {
                rect.TweenAnchorMin(anchorMin, showoffTime).Ease(positionCurve);
                rect.TweenAnchorMax(anchorMax, showoffTime).Ease(positionCurve);
                rect.TweenPivot(pivot, showoffTime).Ease(positionCurve);
            }
        }

        (item.LocalPosition, item.LocalScale) = (Vector3.Zero, Vector3.One);
    }

    private void DestroyItems()
    {
        foreach (var item in itemParent!.Children) Destroy(item.GameObject);
    }

    /// <summary>A wheel of rays.</summary>
    [Serializable, NotSaved]
    public class Rotator
    {
        public Transform? transform;

        /// <summary>Seconds for one turn.</summary>
        public float duration;

        public void Rotate(float showoffTime, AnimationCurve? scaleCurve)
        {
            if (transform.OrNull() is not { } rays) return;

            rays.LocalScale = Vector3.Zero;
            rays.TweenScale(1, showoffTime).Ease(scaleCurve);
            rays.TweenLocalTurn(360f, duration, TurnMode.AddLocally).Ease(Ease.Linear).Loop();
        }

        public void Stop() => transform.OrNull()?.KillTweens();
    }
}
