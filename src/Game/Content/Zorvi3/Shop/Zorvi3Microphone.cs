/*
 * Ties the touch events of the Clickable on the same object to two images and a sound: a press
 * shows the microphone, each hold event adds to the ring, and the release clears both before the
 * AudioSource plays.
 */
using Framework.Core;

namespace Framework.Custom;

/// <summary>A ring fills while it is held, and its announcement plays when it is let go. It records nothing.</summary>
[SavedLast, Needs(typeof(Clickable)), Needs(typeof(AudioSource))]
public class Zorvi3Microphone : Behaviour
{
    /// <summary>
    /// Counted in reference frames: 500 of them fill an empty ring, as 500 × 0.002 = 1.
    /// </summary>
    private const float FillPerFrame = 0.002f;

    public Canvas? canvas;

    /// <summary>The ring.</summary>
    public Image? loadingScreen;

    /// <summary>Shown while it is held.</summary>
    public Image? microphoneImage;

    private Clickable? clickable;

    protected override void WhenStarted()
    {
        clickable = Get<Clickable>()!;
        clickable.onPointerDown += Press;
        clickable.onPointerHold += Hold;
        clickable.onPointerUp += Release;
        canvas.OrNull()?.FollowsCamera = false;
        // The saved scene may show either image; begin as after a release.
        HideRing();
    }

    protected override void WhenDestroyed()
    {
        // Null if this goes before it has started, when nothing was attached.
        clickable?.onPointerDown -= Press;
        clickable?.onPointerHold -= Hold;
        clickable?.onPointerUp -= Release;
    }

    private void Press(DownInputData touch) => microphoneImage.OrNull()?.GameObject.SetActive(true);

    private void Hold(HoldInputData touch) => loadingScreen.OrNull()?.FillAmount += FillPerFrame * Time.ReferenceFrames;

    private void Release(UpInputData touch)
    {
        HideRing();
        Get<AudioSource>()!.Play();
    }

    private void HideRing()
    {
        microphoneImage.OrNull()?.GameObject.SetActive(false);
        loadingScreen.OrNull()?.FillAmount = 0;
    }
}
