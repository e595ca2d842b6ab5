namespace Framework.ActionModules;

/// <summary>An effect on the first particle system on or below its target.</summary>
[Serializable]
public abstract class ActionModuleParticleSystem : ActionModule
{
    protected ParticleSystem? ps;

    /// <summary>The system and all below it.</summary>
    protected List<ParticleSystem> pss = [];

    private bool inited;

    public bool HasLoop => ps != null && ps!.Loops;

    public virtual bool Init(Transform target)
    {
        ps = target.GetBelow<ParticleSystem>();
        inited = ps is not null;
        if (inited) pss = ps!.GetAllBelow<ParticleSystem>();
        return inited;
    }

    public virtual ParticleSystem? GetParticleSystem() => ps.OrNull();

    /// <summary>Whether there is anything to act on.</summary>
    protected bool FindSystem(Transform? target)
    {
        if (!inited && target != null) Init(target!);
        return ps != null;
    }
}
