using System.Collections;
using Framework.Core;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// Alarm clocks: each entry waits and then does what it is for. A wait goes on where it was when the player comes back to
/// the room, and when its thing comes out of the drawer or a cupboard.
/// </summary>
public sealed class EventDelayer : Behaviour, IPutToRest
{
    public Module[] modules = [];

    private Draggable? draggable;

    /// <summary>Starts a wait, or starts a running one over.</summary>
    public void StartDelay(int index)
    {
        if (At(index) is { enabled: true }) Begin(index, waited: 0, drawn: null);
    }

    /// <summary>Draws a time between the two, which counts as waited already.</summary>
    public void StartDelayExtra(int index, float delay, float delay2)
    {
        if (At(index) is not { enabled: true }) return;

        var drawn = delay < delay2 ? Dice.Shared.Float(delay, delay2) : delay;
        Begin(index, drawn, drawn > 0 ? drawn : null);
    }

    public void StopDelay(int index)
    {
        if (At(index) is not { Coroutine: { } routine } module) return;

        routine.Stop();
        module.Stop();
    }

    /// <summary>Notes how long each entry has waited.</summary>
    public void Save()
    {
        foreach (var module in modules) module.Save();
    }

    /// <summary>Goes on with the waits that were saved.</summary>
    public void Load()
    {
        for (var i = 0; i < modules.Length; i++)
        {
            if (modules[i] is { active: true, IsRunning: false } module) Begin(i, module.savedTime, module.savedDelay);
        }
    }

    protected override void WhenStarted()
    {
        draggable = GetAbove<Draggable>(includeInactive: true);
        if (draggable is not null) draggable.onDestroyed += StopAll;
        Load();
    }

    protected override void WhenEnabled()
    {
        if (HasBegun) Load();
    }

    /// <summary>An object that is switched off loses its routines.</summary>
    protected override void WhenDisabled() => Save();

    protected override void WhenDestroyed()
    {
        if (draggable is not null) draggable.onDestroyed -= StopAll;
    }

    void IPutToRest.PutToRest() => Save();

    private void StopAll(Draggable draggable)
    {
        StopRoutines();
        foreach (var module in modules) module.Stop();
    }

    private void Begin(int index, float waited, float? drawn)
    {
        StopDelay(index);
        var module = modules[index];
        var routine = StartRoutine(Wait(module, module.delay - waited));
        if (routine.IsRunning) module.Start(routine, waited, drawn);
    }

    private static IEnumerator Wait(Module module, float seconds)
    {
        yield return Platform.Wait.Seconds(seconds);
        module.Trigger();
    }

    private Module? At(int index) => index >= 0 && index < modules.Length ? modules[index] : null;

    /// <summary>One wait and what comes after it.</summary>
    [Serializable]
    public class Module
    {
        public float delay;

        /// <summary>Draws the delay that is noted, not the one that is waited.</summary>
        public float delay2;

        public FrameworkEvent events = new();
        public bool active;

        /// <summary>Ends with the component, or with its whole object when that is a transform.</summary>
        public bool destroy;

        public Component? component;
        public float savedTime;
        public float startTime;
        public float savedDelay;
        public bool enabled = true;

        public Module()
        {
        }

        /// <summary>The description is for readers of the code.</summary>
        public Module(string description)
        {
        }

        public Module(Transform transform, string description) => (destroy, component) = (true, transform);

        public Routine? Coroutine { get; private set; }

        internal bool IsRunning => Coroutine is { IsRunning: true };

        /// <summary>Notes a wait that has begun; without a drawn delay it draws one.</summary>
        public void Start(Routine routine, float waited, float? drawn)
        {
            Coroutine = routine;
            active = true;
            startTime = Time.Now - waited;
            savedTime = 0;
            savedDelay = drawn ?? (delay < delay2 ? Dice.Shared.Float(delay, delay2) : delay);
        }

        /// <summary>Forgets the wait.</summary>
        public void Stop()
        {
            Coroutine = null;
            active = false;
            startTime = savedTime = savedDelay = 0;
        }

        public void Save()
        {
            if (active && IsRunning) savedTime = Time.Now - startTime;
        }

        public void Trigger()
        {
            Stop();
            events?.Invoke();
            if (!destroy || component == null) return;

            if (component is Transform thing)
            {
                thing.LeaveTrace();
                Destroy(thing.GameObject);
            }
            else
            {
                Destroy(component);
            }
        }
    }
}
