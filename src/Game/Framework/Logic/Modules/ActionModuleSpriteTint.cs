namespace Framework.ActionModules;

/// <summary>Blends pictures to a colour and back to another one.</summary>
[Serializable]
public sealed class ActionModuleSpriteTint : ActionModuleSpriteRenderer
{
    public Mode mode;
    public Color executeValue = new(0, 1, 0);
    public Color revertValue = Color.White;

    private int _lastFrame;
    private float _toldSince;

    public ActionModuleSpriteTint()
    {
    }

    public ActionModuleSpriteTint(Color executeColor, Color revertColor, bool recursive)
    {
        executeValue = executeColor;
        revertValue = revertColor;
        this.recursive = recursive;
    }

    public enum Mode
    {
        ColorAndAlpha = 0,
        ColorOnly = 1,
        AlphaOnly = 2,
    }

    public override void Execute(Transform? target, ActionBasicProperty? property)
    {
        var blends = target != null && Blend(target!, executeValue, property?.duration ?? 0, property?.inDelay ?? 0, ExecuteEnd, nameof(Execute));
        base.Execute(target, property);
        if (target != null && !blends) EndAtOnce(target!, ExecuteEnd);
    }

    public override void Revert(Transform? target, ActionBasicProperty? property)
    {
        target = TargetOfRevert(target);
        var blends = target is not null && Blend(target, revertValue, property?.duration ?? 0, property?.outDelay ?? 0, RevertEnd, nameof(Revert));
        base.Revert(target, property);
        if (target is not null && !blends) EndAtOnce(target, RevertEnd);
    }

    /// <summary>Starts to blend all its pictures, outside of any command.</summary>
    public void Tint(Color color, float duration, float delay)
    {
        // Told anew in each frame, it would begin for ever. So the time since the first of these commands counts.
        if (Time.Frame > _lastFrame + 1) _toldSince = Time.Now;
        _lastFrame = Time.Frame;
        var lead = MathF.Min(Time.Now - _toldSince - delay, Time.Delta);
        for (var i = 0; i < renderers.Length; i++)
        {
            if (renderers[i] == null) continue;

            tweeners[i].Kill();
            var present = renderers[i].Color;
            var to = mode switch
            {
                Mode.ColorOnly => color.WithAlpha(present.a),
                Mode.AlphaOnly => present.WithAlpha(color.a),
                _ => color,
            };
            tweeners[i] = renderers[i].TweenColor(to, duration).Delay(delay).Late();
            if (lead > 0) tweeners[i].PlayFrom(lead);
        }
    }

    /// <summary>Ends the blending where it is, or at its end.</summary>
    public void Halt(bool finish)
    {
        foreach (var tweener in tweeners.ToArray()) tweener.Kill(finish);
    }

    /// <summary>The first picture that is left tells when the command ends.</summary>
    private bool Blend(Transform target, Color color, float duration, float delay, TweenCallback end, string operation)
    {
        FindPictures(target);
        Tint(color, duration, delay);
        var first = Array.Find(tweeners, static tweener => tweener.IsRunning);
        if (first.IsRunning)
        {
            EndWith(first, end);
            return true;
        }

        // Of many things some have no pictures; a single one was meant to have its own.
        if (renderers.Length > 0 || !recursive) Log.Error($"Something went wrong with {GetType().FullName} {operation} on {debugGO.OrNull()?.Name}", debugGO);
        return false;
    }
}
