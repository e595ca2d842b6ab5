/*
 * Tells its modules when things enter or leave an area. The contact callbacks go through
 * ModulesFor, which gives nothing unless triggerType is Collider2D. WhenFrame works from lists
 * instead: Look fills newHits, TellExits drops from oldHits what is no longer found, and
 * TellEnters adds what is new, so oldHits carries who is inside from one look to the next.
 */
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// An area that tells of things coming and going: by the contacts of its own trigger, or by looking for itself ten times
/// a second in the layers it is given.
/// </summary>
public class TriggerEvents : Behaviour
{
    public TriggerType triggerType;
    public RaycastType raycastType;
    public LayerMask raycastMask;

    /// <summary>Width and height; a circle has the radius x.</summary>
    public Vector2 raycastSize = new(1, 1);

    public float raycastCooldown = 0.1f;
    public Vector2 raycastOffset;
    public Module[] modules = [];

    private readonly List<Collider2D> hits = [];
    private readonly List<GameObject> oldHits = [];
    private readonly List<GameObject> newHits = [];
    private float time;

    public enum TriggerType
    {
        Collider2D = 0,
        Raycast2D = 1,
    }

    public enum RaycastType
    {
        Circle = 0,
        Rectangle = 1,
    }

    /// <summary>Forgets who is inside: they come in again.</summary>
    public void Clear() => oldHits.Clear();

    /// <summary>
    /// Switching raises no events. A thing already in oldHits gets no enter from a module enabled
    /// later, unless it leaves and returns or Clear is called.
    /// </summary>
    public void ActivateModule(int index, bool active)
    {
        if (index >= 0 && index < modules.Length) modules[index].enabled = active;
    }

    public void ToggleModule(int index)
    {
        if (index >= 0 && index < modules.Length) modules[index].enabled = !modules[index].enabled;
    }

    protected override void WhenTriggerEntered(Collider2D other)
    {
        foreach (var module in ModulesFor(other, static module => module.enabled)) module.RaiseEnter(other.GameObject);
    }

    protected override void WhenTriggerLeft(Collider2D other)
    {
        // Disabled modules count here too, so one switched off while a thing is inside can still
        // tell of its leaving; its conditions are asked again.
        foreach (var module in ModulesFor(other, static _ => true)) module.RaiseExit(other.GameObject);
    }

    protected override void WhenFrame()
    {
        if (Time.Now < time) return;

        // Counted from now, so late frames are not made up for: a look at 5.0 puts the next at 5.1
        // or later.
        time = Time.Now + raycastCooldown;
        Look();
        TellExits();
        TellEnters();
    }

    /// <summary>Up to the first entry whose conditions fail.</summary>
    private IEnumerable<Module> ModulesFor(Collider2D other, Func<Module, bool> counts)
    {
        if (!Enabled || triggerType != TriggerType.Collider2D || other == null) return [];

        // Runs lazily: a module's events are raised before the next module's conditions are asked.
        // Failing conditions also shut out the modules after it, while a module left out by counts
        // is merely skipped.
        return modules.Where(counts).TakeWhile(module => module.Accepts(other.GameObject));
    }

    private void Look()
    {
        hits.Clear();
        // The offset is not turned with the object; only the box gets the rotation.
        var center = (Vector2)Transform.Position + raycastOffset;
        var physics = Stage.Current.Physics;
        if (raycastType == RaycastType.Circle) physics.OverlapCircle(center, raycastSize.x, raycastMask, hits);
        else physics.OverlapBox(center, raycastSize, this.GetRotation(), raycastMask, hits);

        newHits.Clear();
        foreach (var hit in hits)
        {
            if (hit != null && hit.GameObject != GameObject && !newHits.Contains(hit.GameObject)) newHits.Add(hit.GameObject);
        }
    }

    private void TellExits()
    {
        for (var i = 0; i < oldHits.Count; i++)
        {
            var thing = oldHits[i];
            if (newHits.Contains(thing)) continue;

            // Stepping back keeps the entry that slides into this place from being skipped.
            // Removal comes before the null test so that things that are gone leave the list too,
            // without an exit event.
            oldHits.RemoveAt(i--);
            if (thing == null) continue;

            foreach (var module in modules) module.RaiseExit(thing);
        }
    }

    private void TellEnters()
    {
        foreach (var thing in newHits)
        {
            if (oldHits.Contains(thing)) continue;

            foreach (var module in modules)
            {
                if (module.enabled && module.Accepts(thing)) module.RaiseEnter(thing);
            }

            // Added even if no module accepted it, so conditions are asked once on entry and not
            // at each look.
            oldHits.Add(thing);
        }
    }

    /// <summary>Whom it is about and what to do.</summary>
    [Serializable]
    public class Module
    {
        public bool enabled = true;
        public RawConditions.Block? conditions = new();
        public FrameworkEventGO enterEvents = new();
        public FrameworkEventGO exitEvents = new();

        public event Action<GameObject>? onEnter;

        public event Action<GameObject>? onExit;

        /// <summary>
        /// No source is given, so a condition that starts with "source" fails. Missing or empty
        /// conditions accept everything.
        /// </summary>
        internal bool Accepts(GameObject thing) => conditions?.Check(null, thing) ?? true;

        internal void RaiseEnter(GameObject thing)
        {
            enterEvents?.Invoke(thing);
            onEnter?.Invoke(thing);
        }

        internal void RaiseExit(GameObject thing)
        {
            exitEvents?.Invoke(thing);
            onExit?.Invoke(thing);
        }
    }

    [Serializable]
    public class FrameworkEventGO : FrameworkEvent<GameObject>;
}
