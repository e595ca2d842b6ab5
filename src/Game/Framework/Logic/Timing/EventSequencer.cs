using System.Collections;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Does one thing after the other, each with a wait before and after it: shows, lessons, recipes.</summary>
public class EventSequencer : Behaviour
{
    /// <summary>The step to play.</summary>
    public int current;

    public Module[] modules = [];
    public EndBehaviour endBehaviour;

    /// <summary>How far a step shifts, and where one jumps to.</summary>
    public int endValue;

    /// <summary>The step that ended last.</summary>
    public int last = -1;

    public bool isPlaying;
    public float timer;

    private Routine? _routine;

    public enum EndBehaviour
    {
        Stop = 0,
        RewindAndStop = 1,
        RewindAndPlay = 2,
    }

    /// <summary>Plays on from the current step; one that is playing starts that step over.</summary>
    /// <param name="rewind">Begins anew when the last step was reached.</param>
    public void Play(bool rewind)
    {
        if (modules.Length == 0 || !GameObject.IsActiveInHierarchy) return;

        if (rewind && current >= modules.Length - 1) current = 0;
        timer = 0;
        _routine?.Stop();
        _routine = StartRoutine(PlaySteps());
    }

    public void Stop(bool rewind)
    {
        if (modules.Length == 0) return;

        isPlaying = false;
        if (rewind) current = 0;
    }

    public void RewindAndPlay()
    {
        current = 0;
        timer = 0;
        Play(rewind: true);
    }

    public void RewindAndStop()
    {
        current = 0;
        Stop(rewind: false);
    }

    public void Rewind() => current = 0;

    public void GoTo(int index) => current = index;

    /// <summary>The wait in progress starts over.</summary>
    public void ResetTimer() => timer = 0;

    protected override void WhenStarted()
    {
        // Somebody may have started it already.
        if (isPlaying && _routine is null) Play(rewind: true);
    }

    private IEnumerator PlaySteps()
    {
        isPlaying = true;
        var passedOver = 0;
        var step = SelectStep();
        while (isPlaying)
        {
            var startDelay = Draw(step.startDelay, step.startDelay2);
            var endDelay = Draw(step.endDelay, step.endDelay2);
            if (step.enabled)
            {
                passedOver = 0;
                yield return Wait(startDelay);
                if (!isPlaying) yield break;

                timer = 0;
                step.Raise();
                yield return Wait(endDelay);
                if (!isPlaying) yield break;
            }
            else
            {
                passedOver++;
            }

            // Without any wait a round of steps must still not hold up the frame.
            if ((startDelay <= 0 && endDelay <= 0) || passedOver >= modules.Length) yield return null;

            timer = 0;
            last = current;
            MoveOn(step.endBehaviour);
            step = SelectStep();
        }
    }

    private IEnumerator Wait(float seconds)
    {
        while (isPlaying && timer < seconds)
        {
            yield return null;
            timer += Time.Delta;
        }
    }

    private void MoveOn(Module.EndBehaviour behaviour)
    {
        switch (behaviour)
        {
            case Module.EndBehaviour.Next:
                current++;
                break;
            case Module.EndBehaviour.Shift:
                current += endValue;
                break;
            case Module.EndBehaviour.Jump:
                current = endValue;
                break;
            case Module.EndBehaviour.Stop:
                current++;
                isPlaying = false;
                break;
        }
    }

    /// <summary>Past the last step the sequence ends as it is meant to.</summary>
    private Module SelectStep()
    {
        current = Math.Max(current, 0);
        if (current < modules.Length) return modules[current];

        isPlaying &= endBehaviour == EndBehaviour.RewindAndPlay;
        current = endBehaviour is EndBehaviour.RewindAndPlay or EndBehaviour.RewindAndStop ? 0 : modules.Length - 1;
        return modules[current];
    }

    private static float Draw(float from, float to) => from < to ? Dice.Shared.Float(from, to) : from;

    /// <summary>One step.</summary>
    [Serializable]
    public class Module
    {
        public bool enabled = true;
        public FrameworkEvent events = new();
        public EndBehaviour endBehaviour;
        public int endValue;

        /// <summary>Each delay is drawn up to its second value, if that is larger.</summary>
        public float startDelay;

        public float endDelay;
        public float startDelay2;
        public float endDelay2;

        public Module()
        {
        }

        /// <summary>Takes over the settings and, of the listeners, only whom they are for.</summary>
        public Module(Module source)
        {
            enabled = source.enabled;
            endBehaviour = source.endBehaviour;
            endValue = source.endValue;
            (startDelay, startDelay2, endDelay, endDelay2) = (source.startDelay, source.startDelay2, source.endDelay, source.endDelay2);
            events.listeners = [.. source.events.listeners.Select(static listener => new FrameworkEventListener { targetObject = listener.targetObject })];
        }

        public event Action? onEvents;

        public enum EndBehaviour
        {
            Next = 0,
            Shift = 1,
            Jump = 2,
            Stop = 3,
        }

        internal void Raise()
        {
            events?.Invoke();
            onEvents?.Invoke();
        }
    }
}
