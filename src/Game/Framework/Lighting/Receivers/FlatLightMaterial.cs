namespace Framework.Core.FlatLight;

/// <summary>Lights what has no single colour, by the tint of its material. The material itself is shared and stays as it is.</summary>
public abstract class FlatLightMaterial<T> : FlatLightBase where T : Component
{
    /// <summary>Null for those that cannot be tinted.</summary>
    public readonly Dictionary<T, Module?> modules = [];

    public void InitOne(T? component)
    {
        if (component == null) return;

        if (!modules.ContainsKey(component!))
        {
            Log.Error($"{Name}.Modules doesn't contain a ParticleSystem named {component.Name}", component.GameObject);
            return;
        }

        if (component.Get<Renderer>() is not { Material: { } material } renderer) return;

        if (MaterialTint.Of(material) is { } tint) modules[component] = new Module(component, renderer, tint);
        else Log.Warning($"No suitable material found for the ParticleSystem {component.Name} to be affected by th FlatLightPSEntity!", component.GameObject);
        IsStale = true;
    }

    public override void CleanTargets()
    {
        foreach (var component in modules.Keys)
        {
            if (component == null) modules.Remove(component!);
        }
    }

    protected override void Prepare()
    {
        if (modules.Count > 0) return;

        foreach (var component in GetAllBelow<T>(includeInactive: true))
        {
            // One further down keeps its own: two lights would take turns on it.
            if (component.GetAbove<FlatLightMaterial<T>>(includeInactive: true) != this) continue;

            modules[component] = null;
            InitOne(component);
        }
    }

    protected override void Show(Color light)
    {
        foreach (var module in modules.Values)
        {
            if (module is not null) MaterialTint.Show(module.renderer, module._color, module.original * light);
        }
    }

    [NotSaved]
    public sealed class Module(T component, Renderer renderer, string property)
    {
        public readonly T component = component;
        public readonly Renderer renderer = renderer;
        public readonly string _color = property;

        /// <summary>The unlit tint.</summary>
        public Color original = MaterialTint.Read(renderer, property);
    }
}

/// <summary>Lights ropes and lines.</summary>
public class FlatLightLine : FlatLightMaterial<LineRenderer>;

/// <summary>Lights the particle systems that stand on and below its object from the start.</summary>
[SavedModule("Extensions")]
public class FlatLightPS : FlatLightMaterial<ParticleSystem>;
