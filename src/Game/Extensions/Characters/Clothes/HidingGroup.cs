namespace Framework.Extensions;

/// <summary>Keeps things hidden for as long as anybody wants them hidden.</summary>
public class HidingGroup : Behaviour
{
    /// <summary>Left out, its own object.</summary>
    public GameObject?[] targets = [];

    /// <summary>Who wants them hidden.</summary>
    public List<Transform> members = [];

    /// <summary>It goes when its last member does.</summary>
    public bool autoDestroy = true;

    /// <summary>Hides an object on behalf of a member, through the group that it has or gets for this.</summary>
    public static HidingGroup AddTransformToHidingGroup(Transform groupTarget, Transform member)
    {
        if (groupTarget.Get<HidingGroup>() is not { } group)
        {
            // What is hidden already gets no creation hook.
            group = groupTarget.GameObject.Add<HidingGroup>();
            group.targets = [groupTarget.GameObject];
        }

        group.Add(member);
        return group;
    }

    public void Add(Transform member)
    {
        if (!members.Contains(member)) members.Add(member);
        Refresh();
    }

    public void Remove(Transform member)
    {
        members.Remove(member);
        Refresh();
    }

    /// <summary>Lets go of everything; what is hidden stays so.</summary>
    public void RemoveAll()
    {
        members.Clear();
        targets = [];
        Refresh();
    }

    public void Refresh()
    {
        members.RemoveAll(static member => member == null);
        foreach (var target in targets)
        {
            if (target != null && !target.IsLeaving) SetHidden(target, members.Count > 0);
        }

        if (members.Count > 0 || !autoDestroy) return;

        // At once, or the next member of this frame would join a group that is about to go.
        targets = [];
        DestroyNow(this);
    }

    protected override void WhenCreated()
    {
        if (targets.Length == 0) targets = [GameObject];
    }

    /// <summary>A beard is seen below a wig.</summary>
    private static void SetHidden(GameObject target, bool isHidden)
    {
        var bearded = target.Get<CharacterHair>() is { HasBeard: true } hair ? hair : null;
        bearded?.SetUnderWig(isHidden);
        target.SetActive(!isHidden || bearded is not null);
    }
}
