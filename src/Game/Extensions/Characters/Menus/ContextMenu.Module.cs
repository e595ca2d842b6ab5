/*
 * Moves and greys one button of the ring. ContextMenu first calls Refresh and a Hide without
 * duration, then Show and Hide in turn, and before an opening it may set flippedX from what
 * ShouldBeFlipped answers. Both movements run between OpenPosition and the point GetHomePosition
 * gives, and each begins by killing the button's running tweens. Without a button these calls do
 * nothing.
 */
namespace Framework.Extensions;

public partial class ContextMenu
{
    /// <summary>One button of the ring, with its place and its way there and back.</summary>
    [Serializable]
    public class Module
    {
        public ContextMenuBase? interactionBase;

        /// <summary>Else it is greyed.</summary>
        public bool enabled = true;

        /// <summary>It also shows while it is greyed.</summary>
        public bool active = true;

        public TintUsage disabledTintUsage;
        public Color disabledTint;

        /// <summary>Where it is while the ring is open.</summary>
        public Vector3 position;

        /// <summary>How much of the way to the middle it spares itself when it hides.</summary>
        public float originOffset;

        public bool flippedX;

        private List<IHasColor>? _pictures;

        public Module()
        {
        }

        public Module(Module template)
        {
            (interactionBase, enabled, position) = (template.interactionBase, template.enabled, template.position);
            (disabledTintUsage, disabledTint) = (template.disabledTintUsage, template.disabledTint);
        }

        /// <summary>Whose tint greys a button: the menu's or its own.</summary>
        public enum TintUsage
        {
            Default = 0,
            Custom = 1,
        }

        private Vector3 OpenPosition => flippedX ? position with { x = -position.x } : position;

        /// <summary>
        /// The parameter hides the field of the same name: ContextMenu passes the module's enabled
        /// here, which sets both touch and colour.
        /// </summary>
        public void Refresh(bool active, Color defaultDisabledTint)
        {
            if (interactionBase.OrNull() is not { } button) return;

            button.SetActive(active);
            // Gathered once, so pictures added to the button later keep their colour.
            _pictures ??= button.GetAllBelow<IHasColor>(includeInactive: true).FindAll(static picture => picture is SpriteRenderer or Image);
            foreach (var picture in _pictures) picture.Color = GetColorForRefresh(active, defaultDisabledTint);
        }

        public Color GetColorForRefresh(bool active, Color defaultDisabledTint) =>
            active ? Color.White : disabledTintUsage == TintUsage.Default ? defaultDisabledTint : disabledTint;

        public bool ShouldBeFlipped(FlipMode flipMode) => interactionBase.OrNull() is { } button && Camera.Main is { } camera && flipMode switch
        {
            FlipMode.IfOnRightSide => camera.Transform.Position.x < button.Transform.Position.x,
            FlipMode.IfOnLeftSide => camera.Transform.Position.x > button.Transform.Position.x,
            FlipMode.IfOutsideScreen => WouldLeaveScreen(button, camera),
            _ => false,
        };

        /// <summary>
        /// With position.x 2, home 1 and originOffset 0.25 the way is 0.75, so the button hides at
        /// x 0.5. The clamp keeps it from passing the middle or its open place.
        /// </summary>
        public Vector3 GetHomePosition(float home) => Vector3.Lerp(OpenPosition, Vector3.Zero, Math.Clamp((1 - originOffset) * home, 0, 1));

        public void Show(float home, float duration, float delay)
        {
            if (interactionBase.OrNull() is not { } button) return;

            var place = button.Transform;
            place.KillTweens();
            // A button still on its way out of sight turns round where it is; only a stowed one is
            // set at its start.
            if (!button.GameObject.IsActive) place.LocalPosition = GetHomePosition(home);
            button.GameObject.SetActive(enabled || active);
            // Hide took its touches away, and they return on arrival, while the longer scaling
            // still runs.
            place.TweenLocalMove(OpenPosition, duration).Delay(delay).OnCompleted(() => button.SetActive(true));
            place.TweenLocalTurn(0f, duration).Delay(delay);
            place.TweenScale(1, 3 * duration).Ease(Ease.OutElastic).Delay(delay);
        }

        public void Hide(float home, float duration, float delay, float spin)
        {
            if (interactionBase.OrNull() is not { } button) return;

            var place = button.Transform;
            place.KillTweens();
            button.SetActive(false);
            // Done within this call, whatever the delay, since WhenCreated and WhenStarted need
            // the ring shut at once.
            if (Maths.NearlyEqual(duration, 0))
            {
                (place.LocalRotation, place.LocalScale) = (Quaternion.AboutZ(spin), Vector3.Zero);
                Stow(place);
                return;
            }

            place.TweenLocalMove(GetHomePosition(home), duration).Delay(delay).OnCompleted(() => Stow(place));
            place.TweenLocalTurn(spin, duration).Delay(delay);
            place.TweenScale(0, duration).Delay(delay);
        }

        /// <summary>
        /// The middle is only a resting place, as Show moves an inactive button to its home before
        /// it is seen.
        /// </summary>
        private static void Stow(Transform button)
        {
            button.GameObject.SetActive(false);
            button.LocalPosition = Vector3.Zero;
        }

        /// <summary>Measured at its full size in the middle, wherever it is just now.</summary>
        private bool WouldLeaveScreen(ContextMenuBase button, Camera camera)
        {
            var place = button.Transform;
            var before = (place.LocalPosition, place.LocalRotation, place.LocalScale);
            // A hidden button is turned and has scale 0, which would spoil the measure; its place
            // is put back below.
            place.ResetLocal();
            var bounds = button.GetBounds();
            (place.LocalPosition, place.LocalRotation, place.LocalScale) = before;
            // Tests the unflipped position, so an earlier flip does not sway the answer. Touching
            // either side edge counts as leaving.
            return camera.WorldToScreen(bounds.Min + position).x <= 0 || camera.WorldToScreen(bounds.Max + position).x >= Stage.Current.Screen.Width;
        }
    }
}
