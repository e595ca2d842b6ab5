namespace Framework.ActionModules;

/// <summary>An effect on the first picture on or below its target, or on all of them.</summary>
[Serializable]
public abstract class ActionModuleSpriteRenderer : ActionModule
{
    public bool recursive;

    protected SpriteRenderer[] renderers = [];

    /// <summary>One for each picture.</summary>
    protected Tween[] tweeners = [];

    private Transform? _target;

    public virtual bool Init(Transform target)
    {
        _target = target;
        var found = target.GetAllBelow<SpriteRenderer>(includeInactive: true);
        renderers = recursive ? [.. found] : [.. found.Take(1)];
        tweeners = new Tween[renderers.Length];
        return renderers.Length > 0;
    }

    /// <summary>Looks for the pictures of a new target, and again while it has none.</summary>
    protected void FindPictures(Transform target)
    {
        if (target != _target || renderers.Length == 0) Init(target);
    }
}
