using Framework.Utility;

namespace Content.Common;

/// <summary>What comes with the night: stars, lit windows, the sheep over the bed, a lamp that switches itself on.</summary>
[SavedLast]
public class Twilight : DaylightFollower
{
    /// <summary>They fade in as it gets dark.</summary>
    public SpriteRenderer[] Pictures = [];

    /// <summary>Shown only at night.</summary>
    public GameObject[] ByNight = [];

    /// <summary>Once for each night that it sees, so that a lamp which a player has put out stays so until the next.</summary>
    public FrameworkEvent Dusk = new();

    public FrameworkEvent Dawn = new();

    public bool IsNight;

    private bool? _isDark;

    protected override void Show(float darkness)
    {
        foreach (var picture in Pictures) picture.Color = picture.Color.WithAlpha(darkness);

        var isNight = darkness > 0.5f;
        if (_isDark != isNight)
        {
            // A room that has just been entered is as it is at this hour.
            var isFirst = _isDark is null;
            _isDark = isNight;
            foreach (var part in ByNight)
            {
                if (isFirst) part.OrNull()?.SetActive(isNight);
                else part.OrNull()?.ComeOrGo(isNight);
            }
        }

        if (IsNight == isNight) return;

        IsNight = isNight;
        (isNight ? Dusk : Dawn).Invoke();
    }
}
