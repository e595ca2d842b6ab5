namespace Framework.Core;

/// <summary>One kind of weather: all particle systems on and below its object.</summary>
public class EnvironmentParticles : Behaviour
{
    public Settings settings = new();

    private List<ParticleSystem> modules = [];

    public bool IsOn { get; private set; }

    public void Play()
    {
        IsOn = true;
        foreach (var system in modules) system.OrNull()?.Play();
    }

    /// <summary>What is in the air still comes down.</summary>
    public void Stop()
    {
        IsOn = false;
        foreach (var system in modules) system.OrNull()?.Stop();
    }

    protected override void WhenCreated() => modules = GetAllBelow<ParticleSystem>();

    [Serializable]
    public class Settings
    {
        /// <summary>Only kept for saves.</summary>
        public float velocityRange = 10;
    }
}
