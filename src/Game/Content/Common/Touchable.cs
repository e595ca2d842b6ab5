namespace Content.Common;

/// <summary>Something in the room that answers when it is touched.</summary>
[SavedLast, Needs(typeof(SortingGroup)), Needs(typeof(AudioSource))]
public abstract class Touchable : Behaviour
{
    /// <summary>How much a sound may differ from one time to the next, so that it never tires.</summary>
    private const float PitchRange = 0.08f;

    private AudioSource _source = null!;

    /// <summary>The thing was touched and let go again right away.</summary>
    public event Action? OnTapped;

    public SortingGroup Group { get; private set; } = null!;

    /// <summary>The area of all its pictures as they are now.</summary>
    public Rect Area
    {
        get
        {
            Rect? area = null;
            foreach (var picture in GetAllBelow<SpriteRenderer>())
            {
                if (!picture.Enabled) continue;

                var bounds = picture.WorldBounds;
                var (min, max) = ((Vector2)bounds.Min, (Vector2)bounds.Max);
                if (area is { } known) (min, max) = (Vector2.Min(known.Min, min), Vector2.Max(known.Max, max));
                area = Rect.FromMinMax(min, max);
            }

            return area ?? new Rect(Transform.Position.x, Transform.Position.y, 0, 0);
        }
    }

    public virtual void Tap() => OnTapped?.Invoke();

    protected override void WhenCreated()
    {
        Group = Get<SortingGroup>()!;
        _source = Get<AudioSource>()!;
        _source.PlaysOnWake = false;
    }

    protected void Play(AudioClip? sound)
    {
        if (sound is null) return;

        _source.Clip = sound;
        _source.Pitch = 1 + Dice.Shared.Float(-PitchRange, PitchRange);
        _source.Play();
    }
}
