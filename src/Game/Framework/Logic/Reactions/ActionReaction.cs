using System.Collections;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.Actions;

/// <summary>
/// Lets things answer each other that do not know each other: one calls out a key, those that know the key and like the
/// caller react, and the caller hears who did.
/// </summary>
public class ActionReaction : ActionBase
{
    /// <summary>What this one does once for everybody who has reacted.</summary>
    public Module[] senders = [];

    /// <summary>What this one answers to.</summary>
    public Module[] receivers = [];

    public virtual void SendReaction(GameObject? target, string key, bool strictKeyCheck, int nthParent) =>
        SendReaction(target.OrNull()?.Transform, key, strictKeyCheck, nthParent);

    /// <summary>Calls out to everything on and below the target, or one of the objects above it.</summary>
    public virtual void SendReaction(Transform? target, string key, bool strictKeyCheck, int nthParent)
    {
        if (!IsActiveAndEnabled || target == null) return;

        var place = nthParent > 0 ? target.GetNthParent(nthParent) : target;
        var reacting = place?.GetAllBelow<ActionReaction>().Where(other => other.ReceiveReaction(Transform, key, strictKeyCheck)).ToList() ?? [];
        foreach (var module in senders)
        {
            if (module.key != key) continue;

            foreach (var other in reacting)
            {
                if (other != null) module.ReceiveReaction(other.Transform);
            }
        }
    }

    /// <summary>Whether it reacts; what it does follows after the entry's delay.</summary>
    public virtual bool ReceiveReaction(Transform? target, string key, bool strictKeyCheck)
    {
        if (!IsActiveAndEnabled || target == null) return false;

        var reacts = false;
        foreach (var module in receivers)
        {
            if (!module.Answers(key, strictKeyCheck) || module.conditions?.Check(GameObject, target.GameObject) == false) continue;

            StartRoutine(React(module));
            reacts = true;
        }

        return reacts;
    }

    private IEnumerator React(Module module)
    {
        yield return Wait.Seconds(module.delay);
        module.ReceiveReaction(target);
    }

    /// <summary>A key and what to do about it.</summary>
    [Serializable]
    public class Module
    {
        /// <summary>For tools: entries count either way.</summary>
        public bool enabled = true;

        public string? key;
        public float delay;

        /// <summary>The one who answers is the source, the caller the target.</summary>
        public RawConditions.Block? conditions = new();

        public FrameworkEventTransform? events = new();

        public Module()
        {
        }

        public Module(Module? source)
        {
            if (source is not null) (enabled, key, delay) = (source.enabled, source.key, source.delay);
        }

        public void ReceiveReaction(Transform? target)
        {
            if (target != null) events?.Invoke(target!);
        }

        /// <summary>Unless the whole key is asked for, a part of it will do, in small or capital letters.</summary>
        internal bool Answers(string called, bool strictly) => strictly
            ? key == called
            : (key ?? "").ToLowerInvariant().Contains(called.ToLowerInvariant(), StringComparison.Ordinal);
    }
}
