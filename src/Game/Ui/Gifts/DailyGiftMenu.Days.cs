/*
 * Wraps, dresses and animates the day cards of the gift pop-up. FindDays runs once at the start
 * and makes an Icon of each child of giftParent. At each Show, DressDays sets the cards; once the
 * panel has grown, ShowGift dresses today's card and lets a copy swell in its place. ShowFinished
 * then removes the copy through EndShowOff and frees the accept button, while Still calls
 * EndShowOff to break off midway.
 */
using Framework.Core.Managers;
using LanguageLocalization.Core;

namespace Framework.Core;

/// <summary>The seven days of the pop-up: those that were collected, today, and those that keep their secret.</summary>
public partial class DailyGiftMenu
{
    /// <summary>
    /// These four are places in Icon.images, so the Image components of a day must be found in the
    /// order background, rays, gift, check mark.
    /// </summary>
    private const int ICON_BG_INDEX = 0;
    private const int ICON_FX_INDEX = 1;
    private const int ICON_IMAGE_INDEX = 2;
    private const int ICON_CHECK_INDEX = 3;

    private readonly Icon?[] icons = new Icon?[DailyGiftManagerData.Days];

    // How the designers have made the first day.
    private Sprite? iconSprite;
    private Sprite? bgSprite;
    private float iconScale = 1;

    /// <summary>A copy of today that lies before all other days while it swells.</summary>
    private Transform? showOffGift;

    /// <summary>
    /// Set just while showOffGift stands in for this card, whose own parts are then switched off.
    /// </summary>
    private Icon? _today;

    private void FindDays()
    {
        for (var day = 0; day < Math.Min(icons.Length, giftParent!.ChildCount); day++)
        {
            var icon = icons[day] = new Icon(giftParent.GetChild(day));
            icon.images[ICON_FX_INDEX].GameObject.SetActive(false);
            // The first card with a gift sprite sets the look for all; later ones are still
            // wrapped and have their rays put out, but are not measured.
            if (iconSprite is not null) continue;

            iconSprite = icon.images[ICON_IMAGE_INDEX].Sprite;
            iconScale = icon.images[ICON_IMAGE_INDEX].Transform.LocalScale.x;
            bgSprite = icon.images[ICON_BG_INDEX].Sprite;
            lockedIconBG ??= bgSprite;
        }
    }

    private void DressDays(int lastCollected)
    {
        var data = dailyGiftManager!.data!;
        var side = Localization.Instance.RunsFromRight ? -1 : 1;
        for (var day = 0; day < icons.Length; day++)
        {
            if (icons[day] is not { } icon)
            {
                Log.Info($"Null DailyGiftBase.Icon found at index {day}!");
                continue;
            }

            icon.StandAt(side);
            if (data.GetDailyGift(day, out var picture) is { HasReference: true } gift && !data.triggerInAllRooms && gift.reference!.Target is null)
            {
                Log.Error("Daily Gift not found on the Triggered Scene! Make sure the referenced game objects are active on the scene!", this);
            }

            // Pictures go by GiftIndex, check marks by the argument. With GiftIndex 2, days 0 to 2
            // show their gifts, and day 3, though it is today, is dressed as locked until ShowGift
            // reveals it.
            var isCollected = day <= dailyGiftManager.GiftIndex;
            Dress(icon, isCollected ? picture : iconSprite, isCollected ? bgSprite : lockedIconBG, $"daily_gifts_label_day_{day + 1}");
            icon.images[ICON_CHECK_INDEX].GameObject.SetActive(day <= lastCollected);
        }
    }

    private void Dress(Icon icon, Sprite? picture, Sprite? background, string label)
    {
        icon.SetSprite(background, ICON_BG_INDEX);
        icon.SetSprite(picture, ICON_IMAGE_INDEX);
        icon.images[ICON_IMAGE_INDEX].SetNativeSize();
        icon.images[ICON_IMAGE_INDEX].Transform.LocalScale = iconScale * Vector3.One;
        if (icon.localization is { } text) text.Key = label;
    }

    private void ShowGift()
    {
        // A GiftIndex of -1 makes day 0 today; 6 gives 7, beyond the icons, so nothing is shown
        // off and the accept button is freed at once.
        var day = dailyGiftManager!.GiftIndex + 1;
        if ((_today = icons.ElementAtOrDefault(day)) is not { } today)
        {
            ShowFinished();
            return;
        }

        Dress(today, dailyGiftManager.data!.GetDailyGift(day).icon, currentIconBG, "daily_gifts_label_today");
        var card = today.images[ICON_BG_INDEX].Transform;
        // Copied after Dress, so that it bears today's picture, and before IconSetActive switches
        // the original off, or the copy would be made with its images off.
        showOffGift = Copy(card, card.Position, card.Rotation, giftParent!.Parent);
        showOffGift.PunchScale(Vector3.One, SHOWOFF_SPEED, vibrato: 3, elasticity: 0.3f).OnCompleted(ShowFinished);

        var copy = new Icon(showOffGift);
        Destroy(copy.text?.GameObject);
        var rays = copy.images[ICON_FX_INDEX].Transform;
        (rays.LocalScale, rays.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        rays.GameObject.SetActive(true);
        rays.PunchScale(2 * Vector3.One, SHOWOFF_SPEED, vibrato: 1, elasticity: 1);
        rays.TweenTurn(-180, SHOWOFF_SPEED);

        soundManager?.Play(Sounds?.dailyGiftReveal);
        IconSetActive(today, false);
    }

    private void ShowFinished()
    {
        EndShowOff();
        SetAcceptable(true);
    }

    private void EndShowOff()
    {
        // Does nothing when no gift is being shown off, as both fields are then null; Still relies
        // on that.
        if (_today is not null) IconSetActive(_today, true);
        if (showOffGift.OrNull() is { } copy)
        {
            copy.KillTweens();
            Destroy(copy.GameObject);
        }

        (_today, showOffGift) = (null, null);
    }

    private static void IconSetActive(Icon icon, bool active)
    {
        icon.images[ICON_BG_INDEX].Enabled = icon.images[ICON_IMAGE_INDEX].Enabled = active;
        if (icon.text is { } text) text.Enabled = active;
    }

    /// <summary>One day: a background, and on it rays, the gift, a check mark and a label.</summary>
    private sealed class Icon(Transform day)
    {
        public readonly TextLabel? text = day.GetBelow<TextLabel>(includeInactive: true);
        public readonly Image[] images = [.. day.GetAllBelow<Image>(includeInactive: true)];

        /// <summary>
        /// Read once, when the icon is made, so StandAt mirrors the first place and not the last:
        /// an x of 120 gives -120 for side -1, however often it is called.
        /// </summary>
        private readonly Vector3 _place = day.LocalPosition;

        public LocalizedText? localization => text?.Get<LocalizedText>();

        /// <param name="side">1 for its own, -1 for the other.</param>
        public void StandAt(int side) => day.LocalPosition = _place with { x = side * _place.x };

        public void SetSprite(Sprite? sprite, int index)
        {
            if (images.ElementAtOrDefault(index).OrNull() is { } image) image.Sprite = sprite;
        }
    }
}
