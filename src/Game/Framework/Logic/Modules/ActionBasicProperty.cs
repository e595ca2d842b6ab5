namespace Framework.ActionModules;

/// <summary>How long an effect takes, what it waits for first and how it gathers speed, both ways.</summary>
[Serializable]
public class ActionBasicProperty
{
    public float duration;
    public float inDelay;
    public EaseType inEase;
    public float outDelay;
    public EaseType outEase;

    public ActionBasicProperty()
    {
    }

    public ActionBasicProperty(ActionBasicProperty source)
    {
        duration = source.duration;
        inDelay = source.inDelay;
        inEase = source.inEase;
        outDelay = source.outDelay;
        outEase = source.outEase;
    }

    /// <summary>A negative delay of the way back takes that of the way there.</summary>
    public ActionBasicProperty(float _duration, float _inDelay, float _outDelay)
    {
        duration = _duration;
        inDelay = _inDelay;
        outDelay = _outDelay < 0 ? _inDelay : _outDelay;
    }

    public enum EaseType
    {
        EaseInOut = 0,
        EaseIn = 10,
        EaseOut = 20,
        BackInOut = 30,
        BackIn = 31,
        BackOut = 32,
        ElasticInOut = 40,
        ElasticIn = 41,
        ElasticOut = 42,
        BounceInOut = 50,
        BounceIn = 51,
        BounceOut = 52,
        Linear = 100,
    }

    public float totalDuration => duration + inDelay + outDelay;

    public static Ease GetEase(EaseType easeType) => easeType switch
    {
        EaseType.EaseInOut => Ease.InOutCirc,
        EaseType.EaseIn => Ease.InCirc,
        EaseType.EaseOut => Ease.OutCirc,
        EaseType.BackInOut => Ease.InOutBack,
        EaseType.BackIn => Ease.InBack,
        EaseType.BackOut => Ease.OutBack,
        EaseType.ElasticInOut => Ease.InOutElastic,
        EaseType.ElasticIn => Ease.InElastic,
        EaseType.ElasticOut => Ease.OutElastic,
        EaseType.BounceInOut => Ease.InOutBounce,
        EaseType.BounceIn => Ease.InBounce,
        EaseType.BounceOut => Ease.OutBounce,
        _ => Ease.Linear,
    };

    public Ease GetInEase() => GetEase(inEase);

    public Ease GetOutEase() => GetEase(outEase);

    /// <summary>Takes time that has passed off the parts of an execute, in the order in which they pass.</summary>
    public void CutExecuteDuration(float cut)
    {
        if (cut > 0) cut = Cut(ref inDelay, cut);
        if (cut > 0) cut = Cut(ref duration, cut);
        if (cut > 0) Cut(ref outDelay, cut);
    }

    /// <inheritdoc cref="CutExecuteDuration"/>
    public void CutRevertDuration(float cut)
    {
        if (cut > 0) cut = Cut(ref outDelay, cut);
        if (cut > 0) cut = Cut(ref duration, cut);
        if (cut > 0) Cut(ref inDelay, cut);
    }

    /// <summary>Shortens a time and returns what it could not take.</summary>
    public static float Cut(ref float value, float cut)
    {
        var rest = MathF.Max(cut - value, 0);
        value = MathF.Max(value - cut, 0);
        return rest;
    }
}
