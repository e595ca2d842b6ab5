namespace Framework.ActionModules;

/// <summary>An effect on the first particle system on or below its target.</summary>
[Serializable]
public abstract class ActionModuleParticleSystem : ActionModule
{
    protected ParticleSystem? ps;

    private bool inited;

    public bool HasLoop => ps != null && ps.Loops;

    public virtual bool Init(Transform target)
    {
        ps = target.GetBelow<ParticleSystem>();
        return inited = ps is not null;
    }

    public virtual ParticleSystem? GetParticleSystem() => ps.OrNull();

    /// <summary>Whether there is anything to act on.</summary>
    protected bool FindSystem(Transform? target)
    {
        if (!inited && target != null) Init(target!);
        return ps != null;
    }
}
