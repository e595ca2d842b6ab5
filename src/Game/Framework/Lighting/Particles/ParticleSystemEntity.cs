using System.Collections;

namespace Framework.Extensions;

/// <summary>
/// The particles that things and machines play, stop and colour. It finds a system below it or builds one, which is never
/// saved: each visit builds it anew from the entity's settings.
/// </summary>
[SavedModule("Extensions")]
public sealed partial class ParticleSystemEntity : Behaviour, IHasParticles
{
    private ParticleSystem? ps;
    private ParticleSystem[] pss = [];

    /// <summary>It has built its system itself.</summary>
    private bool inited;

    /// <summary>Others let their fade-outs run here, too.</summary>
    private Routine? _liveCheck;

    /// <param name="entity">Who tells.</param>
    /// <param name="ps">Its main system.</param>
    /// <param name="pss">All its systems, the main one first.</param>
    public delegate void SystemsDelegate(ParticleSystemEntity entity, ParticleSystem ps, ParticleSystem[] pss);

    public event SystemsDelegate? onCreated;

    /// <summary>The main system; asking for it builds it if need be.</summary>
    public ParticleSystem particleSystem
    {
        get
        {
            if (!FindSystem()) Create();
            return ps!;
        }
    }

    public bool IsPlaying => particleSystem.IsPlaying;

    public bool IsEmitting => particleSystem.IsEmitting;

    public bool IsPaused => particleSystem.IsPaused;

    ParticleSystem? IHasParticles.Particles => particleSystem;

    /// <summary>The main system if there is one by now.</summary>
    internal ParticleSystem? PresentSystem => FindSystem() ? ps : null;

    /// <param name="template">For this once in place of its own.</param>
    public void Create(ParticleSystem? template = null)
    {
        inited = true;
        if ((template.OrNull() ?? this.template.OrNull()) is { } original)
        {
            ps = Copy(original, Transform);
            ps.Name = $"{original.Name} (Entity Clone)";
        }
        else
        {
            ps = new GameObject("ParticleSystem", Transform).Add<ParticleSystem>();
        }

        ps.GameObject.HideFlags = DoNotSave;
        ps.Transform.SetParentAtZero(Transform);
        ps.Stop();
        LoadSubParticleSystems(force: true);
        SetMain();
        SetEmissionAndShape();
        SetProperties();
        onCreated?.Invoke(this, ps, pss);
        Created.Invoke();
        if (start) Play();
    }

    public void Play()
    {
        if (!Enabled) return;

        particleSystem.Play();
        if (!destroyEntityToo || !GameObject.IsActiveInHierarchy) return;

        _liveCheck?.Stop();
        _liveCheck = StartRoutine(IE_LiveCheckOfPS());
    }

    /// <summary>What is in the air lives on.</summary>
    public void Stop()
    {
        if (!Enabled) return;

        particleSystem.Stop();
        _liveCheck?.Stop();
    }

    public void Clear()
    {
        if (Enabled) particleSystem.Clear();
    }

    public void StopAndClear()
    {
        Stop();
        Clear();
    }

    public void ChangeColor(Color color) => ChangeColor(color, color);

    /// <summary>Before the system is built this changes the settings, afterwards only the system.</summary>
    public void ChangeColor(Color color1, Color color2)
    {
        if (!Enabled) return;

        if (inited) particleSystem.StartColor = new ParticleColor(color1, color2);
        else (this.color1, this.color2) = (color1, color2);
    }

    public void ChangeColorRecursive(Color color) => ChangeColorRecursive(color, color);

    public void ChangeColorRecursive(Color color1, Color color2)
    {
        ChangeColor(color1, color2);
        foreach (var system in BuiltSystems()) system.StartColor = new ParticleColor(color1, color2);
    }

    public void ChangeColor(Color color, int subIndex) => ChangeColor(color, color, subIndex);

    /// <summary>Of one of its systems; 0 is the main one.</summary>
    public void ChangeColor(Color color1, Color color2, int subIndex)
    {
        if (!Enabled) return;

        if (inited) pss.ElementAtOrDefault(subIndex).OrNull()?.StartColor = new ParticleColor(color1, color2);
        else Log.Error($"{nameof(ParticleSystemEntity)} can not change colors by index before Init on {Name}!", this);
    }

    public void ChangeSimulationSpeed(float speed)
    {
        if (inited && Enabled) particleSystem.SimulationSpeed = speed;
    }

    public void ChangeSimulationSpeedRecursive(float speed)
    {
        ChangeSimulationSpeed(speed);
        foreach (var system in BuiltSystems()) system.SimulationSpeed = speed;
    }

    /// <summary>So many times the speed of its settings, whatever the present one.</summary>
    public void MultiplySimulationSpeed(float multiply) => ChangeSimulationSpeed(simulationSpeed * multiply);

    public void MultiplySimulationSpeedRecursive(float multiply) => ChangeSimulationSpeedRecursive(simulationSpeed * multiply);

    public void LoadSubParticleSystems(bool force = false)
    {
        if (force || pss.Length == 0) pss = SystemsOf(particleSystem);
    }

    /// <summary>A system and those that show with it, also while all of them are hidden.</summary>
    internal static ParticleSystem[] SystemsOf(ParticleSystem main) =>
        [.. main.GetAllBelow<ParticleSystem>(includeInactive: !main.GameObject.IsActiveInHierarchy)];

    protected override void WhenCreated()
    {
        if (autoCreate && !FindSystem()) Create();
    }

    private bool FindSystem()
    {
        if (ps != null) return true;

        ps = GetBelow<ParticleSystem>();
        if (ps is null || inited || ps.GameObject.HideFlags != DoNotSave || ps.Transform.Parent != Transform) return ps is not null;

        // A copy of a live entity brings the system that the original built. It gets its own, which it can colour.
        DestroyNow(ps.GameObject);
        return false;
    }

    private IEnumerable<ParticleSystem> BuiltSystems() => inited && Enabled ? pss.Where(static system => system != null) : [];

    private IEnumerator IE_LiveCheckOfPS()
    {
        while (destroyEntityToo)
        {
            if (ps == null || (ps.StopAction == ParticleStopAction.Destroy && !ps.IsBusy())) Destroy(GameObject);
            yield return null;
        }
    }
}
