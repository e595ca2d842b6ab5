using Framework.Core;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>A toy car that stays on its ground. A tap opens the pad that steers it. As drawn it faces right.</summary>
public sealed class Zorvi2StaticRemoteControlledToy : Behaviour
{
    private const float EngineVolume = 0.6f;

    /// <summary>Its square is the way made in a thirtieth of a second.</summary>
    public float speed = 0.25f;

    /// <summary>Only kept.</summary>
    public float roomLimitOffset = 1;

    public Clickable? clickable;

    /// <summary>Where it may drive.</summary>
    public Collider2D? limitCollider;

    /// <summary>The pad is open.</summary>
    public bool isPlaying;

    public AudioClip? movingSound;
    public ParticleSystemEntity? psEntity;

    private Zorvi2StaticRemoteController? controller;
    private SortingGroup? sortingGroup;
    private AudioController? ac;

    public void MoveToy(Vector2 direction)
    {
        ToggleSound(true);
        Transform.LocalScale = new Vector3(direction.x != 0 ? direction.x : Transform.LocalScale.x, 1, 1);

        var place = (Vector2)Transform.Position + direction * (speed * speed * Time.ReferenceFrames);
        if (limitCollider.OrNull()?.Contains(place) != true) return;

        Transform.Position = place;
        ToyPad.Trail(Transform);
        Sort();
    }

    public void ToggleSound(bool play)
    {
        if (!play)
        {
            psEntity.OrNull()?.Stop();
            ac.StopIfPlaying();
        }
        else if (ac.OrNull() is not { IsPlaying: true })
        {
            psEntity.OrNull()?.Play();
            ac.PlayUnlessPlaying();
        }
    }

    protected override void WhenStarted()
    {
        ac = this.KeepSound(movingSound, loops: true);
        ac?.Volume = EngineVolume;
        if (clickable == null) clickable = Get<Clickable>();
        clickable!.onPointerTap += Tapped;
        controller = GetBelow<Zorvi2StaticRemoteController>(includeInactive: true);
        controller?.toy = this;
        sortingGroup = Get<SortingGroup>();
        isPlaying = false;
        Sort();
    }

    // An open pad hangs on the camera, which outlives the room.
    protected override void WhenDestroyed()
    {
        if (isPlaying) Destroy(controller.OrNull()?.GameObject);
    }

    private void Tapped(UpInputData data)
    {
        // The press that closed the pad is dropped, and would count as a tap that opens it again.
        if (controller is null or { WasJustClosed: true }) return;

        if (!isPlaying) controller.Init();
        controller.Toggle(!isPlaying);
    }

    private void Sort() => sortingGroup?.SortingOrder = ComponentExtensions.GetOrderByY(clickable!.clickableCollider!.WorldBounds.Min.y);
}
