/*
 * Keeps one copy of each weather template and switches it on and off. MakeWeather runs once from
 * HandleStart, after the check for data, and leaves each copy stopped. The public methods only
 * choose a group and an event; the private Start and Stop decide whether anything happens.
 */
namespace Framework.Core.Managers;

/// <summary>Rain, snow and whatever else falls. It lives outside the rooms and goes on while they change.</summary>
public partial class EnvironmentManager
{
    private EnvironmentParticles? _rain;
    private EnvironmentParticles? _snow;
    private EnvironmentParticles?[] _particles = [];

    public event Action? onRainStop;

    public event Action? onRainStart;

    public event Action? onSnowStop;

    public event Action? onSnowStart;

    public bool IsRaining => _rain is { IsOn: true };

    public bool IsSnowing => _snow is { IsOn: true };

    /// <param name="force">Also when it is raining already.</param>
    public void StartRain(bool force = false) => Start(_rain, force, onRainStart);

    public void StopRain(bool force = false) => Stop(_rain, force, onRainStop);

    public void StartSnow(bool force = false) => Start(_snow, force, onSnowStart);

    public void StopSnow(bool force = false) => Stop(_snow, force, onSnowStop);

    /// <summary>
    /// A number outside the array, even a negative one, yields null and so counts as off.
    /// </summary>
    public bool IsParticleOn(int index) => _particles.ElementAtOrDefault(index) is { IsOn: true };

    public void StartParticle(int index, bool force = false) => Start(_particles.ElementAtOrDefault(index), force, null);

    public void StopParticle(int index, bool force = false) => Stop(_particles.ElementAtOrDefault(index), force, null);

    private void MakeWeather(EnvironmentManagerData templates, Scene scene)
    {
        var holder = new GameObject("Environment", scene).Transform;
        _rain = Make(templates.rain);
        _snow = Make(templates.snow);
        // Empty entries stay as nulls, so a particle's index here is its index in the data.
        _particles = Array.ConvertAll(templates.particles, Make);

        EnvironmentParticles? Make(EnvironmentParticles? template)
        {
            if (template == null) return null;

            var group = Copy(template!, holder);
            // Leaves IsOn false, so the first Start gets through without force.
            group.Stop();
            return group;
        }
    }

    private void Start(EnvironmentParticles? group, bool force, Action? started)
    {
        // Without force a second start neither replays the particles nor raises the event. A kind
        // without a template is never on, so it passes here: nothing plays, but the event is still
        // raised.
        if (!enableWeather || (group is { IsOn: true } && !force)) return;

        group.OrNull()?.Play();
        started?.Invoke();
    }

    private void Stop(EnvironmentParticles? group, bool force, Action? stopped)
    {
        // Does not ask enableWeather, so rain that is falling can still be ended after the weather
        // was switched off. With force the event comes even when nothing was on.
        if (data is null || (group is not { IsOn: true } && !force)) return;

        group.OrNull()?.Stop();
        stopped?.Invoke();
    }
}
