using Framework.Core;
using Framework.Utility;

namespace Framework.ActionModules;

/// <summary>
/// Moves, turns and resizes a thing along curves that designers draw: swings, hops, pendulums. Saved on its way, it goes
/// on where it was.
/// </summary>
[Serializable]
public class ActionModuleTransformCurves : ActionModule
{
    public Module[] modules = [];
    public float[] tweenProgresses = [];

    private Transform? _target;
    private bool _resumes;

    // How far the effect had come when it was taken up again.
    private float _passedBefore;

    public enum AnimationType
    {
        Position = 0,
        LocalPosition = 1,
        Rotation = 2,
        LocalRotation = 3,
        UniformScale = 4,
        FreeScale = 5,
    }

    public override void Execute(Transform? target, ActionBasicProperty? property)
    {
        StopAll();
        base.Execute(target, property);
        if (target != null) PlayAll(target!, property, true);
    }

    public override void Revert(Transform? target, ActionBasicProperty? property)
    {
        StopAll();
        target = TargetOfRevert(target);
        base.Revert(target, property);
        if (target is not null) PlayAll(target, property, false);
    }

    /// <summary>Ends all movements of its target, where they are or at their ends.</summary>
    public virtual void Halt(bool finish) => _target.OrNull()?.KillTweens(finish);

    public override void BeforeSave(Room? room = null)
    {
        base.BeforeSave(room);
        var passed = tweenStartTime == 0 ? 0 : _passedBefore + RunningTime;
        if (_passedBefore == 0) passed -= (tweenStartTime > 0 ? lastProperty?.inDelay : lastProperty?.outDelay) ?? 0;
        foreach (var module in modules) module.savedProgress = MathF.Max(passed, 0);
    }

    public override void AfterLoad(Room room)
    {
        _resumes = true;
        base.AfterLoad(room);
        _resumes = false;
    }

    private void StopAll()
    {
        foreach (var module in modules) module.Stop();
    }

    private void PlayAll(Transform target, ActionBasicProperty? property, bool on)
    {
        _target = target;
        property ??= new ActionBasicProperty();
        TweenCallback end = on ? ExecuteEnd : RevertEnd;
        _passedBefore = _resumes && modules.Length > 0 ? modules[0].savedProgress : 0;
        var isFirst = true;
        foreach (var module in modules)
        {
            if (!module.enabled) continue;

            var tween = module.Play(target, property, on, _resumes);
            if (isFirst) EndWith(tween, end);
            isFirst = false;
        }

        if (isFirst) EndAtOnce(target, end);
    }

    /// <summary>One movement of several that go on together.</summary>
    [Serializable]
    public class Module
    {
        /// <summary>Begun anew on its way, it gets from where it is onto the new way in so many seconds.</summary>
        private const float SecondsToJoin = 0.15f;

        public bool enabled = true;
        public AnimationType type;

        /// <summary>The way back has curves of its own.</summary>
        public bool separateSets;

        public TurnMode rotateMode;

        /// <summary>Where an execute leads. Turns and uniform sizes use x alone.</summary>
        public Vector2 value;

        /// <summary>Where a revert leads; sizes always go back to 1.</summary>
        public Vector2 origin;

        public Vector2 difference;
        public Curves curveExecute = new();
        public Curves curveRevert = new();

        /// <summary>How long it had been moving when its room was saved.</summary>
        public float savedProgress;

        /// <summary>Where the present movement has started from.</summary>
        [SavedLast]
        private Vector2 _start;

        private Tween _first;
        private Tween _second;
        private Curves? _curves;
        private bool _isCutShort;

        public bool UseOnlyX => type is AnimationType.Rotation or AnimationType.LocalRotation or AnimationType.UniformScale;

        private bool IsScale => type is AnimationType.UniformScale or AnimationType.FreeScale;

        internal void Stop()
        {
            _isCutShort = _first.IsRunning;
            _first.Kill();
            _second.Kill();
        }

        internal Tween Play(Transform target, ActionBasicProperty property, bool on, bool resumes)
        {
            var (here, before) = (PlaceOf(target), _curves);
            var curves = _curves = !on && separateSets ? curveRevert : curveExecute;
            resumes &= savedProgress > 0;

            // After a load others may begin it anew before it could go on.
            if (!resumes) _start = _isCutShort || savedProgress > 0 ? FindRest(here, before ?? curves, curves) : here;
            if (resumes || _start != here) Place(target, _start);

            var to = on ? value : IsScale ? Vector2.One : origin;
            var delay = on ? property.inDelay : property.outDelay;
            (_first, _second) = Start(target, to, curves, property.duration);
            foreach (var tween in (ReadOnlySpan<Tween>)[_first, _second])
            {
                if (resumes) tween.PlayFrom(savedProgress);
                else tween.Delay(delay);
            }

            if (!resumes && _start != here) JoinFrom(target, here - _start);
            savedProgress = 0;
            return _first;
        }

        /// <summary>What hops or sways on the spot rests where it came from, and not where a second tap has found it.</summary>
        private Vector2 FindRest(Vector2 here, Curves before, Curves now)
        {
            return new Vector2(ComesBack(before.curveX, now.curveX) ? _start.x : here.x, ComesBack(before.curveY, now.curveY) ? _start.y : here.y);

            static bool ComesBack(AnimationCurve one, AnimationCurve other) => MathF.Abs(one.Evaluate(1)) + MathF.Abs(other.Evaluate(1)) < 1e-3f;
        }

        private void JoinFrom(Transform target, Vector2 way)
        {
            if (!IsScale && UseOnlyX) way.x = MathF.IEEERemainder(way.x, 360);
            var last = _second.IsRunning ? _second : _first;
            last.OnStep(() =>
            {
                if (last.Elapsed < SecondsToJoin) Place(target, PlaceOf(target) + way * (1 - last.Elapsed / SecondsToJoin));
            });
        }

        private (Tween First, Tween Second) Start(Transform target, Vector2 to, Curves curves, float duration) => type switch
        {
            AnimationType.Position => (target.TweenMoveX(to.x, duration).Ease(curves.curveX), target.TweenMoveY(to.y, duration).Ease(curves.curveY)),
            AnimationType.LocalPosition => (target.TweenLocalMoveX(to.x, duration).Ease(curves.curveX), target.TweenLocalMoveY(to.y, duration).Ease(curves.curveY)),
            AnimationType.Rotation => (target.TweenTurn(-to.x, duration, rotateMode).Ease(curves.curveX), default),
            AnimationType.LocalRotation => (target.TweenLocalTurn(-to.x, duration, rotateMode).Ease(curves.curveX), default),
            AnimationType.UniformScale => (target.TweenScale(to.x, duration).Ease(curves.curveX), default),
            AnimationType.FreeScale => (target.TweenScaleX(to.x, duration).Ease(curves.curveX), target.TweenScaleY(to.y, duration).Ease(curves.curveY)),
            _ => default,
        };

        private Vector2 PlaceOf(Transform target) => type switch
        {
            AnimationType.Position => target.Position,
            AnimationType.LocalPosition => target.LocalPosition,
            AnimationType.Rotation => new Vector2(target.GetRotation(), 0),
            AnimationType.LocalRotation => new Vector2(target.GetLocalRotation(), 0),
            _ => target.LocalScale,
        };

        private void Place(Transform target, Vector2 place)
        {
            switch (type)
            {
                case AnimationType.Position:
                    target.Position = target.Position with { x = place.x, y = place.y };
                    break;
                case AnimationType.LocalPosition:
                    target.LocalPosition = target.LocalPosition with { x = place.x, y = place.y };
                    break;
                case AnimationType.Rotation:
                    target.SetRotation(place.x);
                    break;
                case AnimationType.LocalRotation:
                    target.SetLocalRotation(place.x);
                    break;
                default:
                    target.SetLocalScale(place);
                    break;
            }
        }
    }

    /// <summary>How far along its way a thing is, for each axis.</summary>
    [Serializable]
    public class Curves
    {
        public AnimationCurve curveX = AnimationCurve.Linear(0, 0, 1, 1);
        public AnimationCurve curveY = AnimationCurve.Linear(0, 0, 1, 1);
    }
}
