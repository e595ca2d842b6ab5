/*
 * Tints particle systems by multiplying an unlit colour, kept for each system, with the light it
 * is given. Prepare collects the entities below and subscribes to their onCreated; PSCreated then
 * fills an entity's modules, at once if its system already stands, and replaces them whenever one
 * is built. Show writes the product to the renderers, while setting an original colour only
 * changes the stored one until the next Show. All of them share modules, whose order gives the
 * indexes that callers pass.
 */
using Framework.Extensions;

namespace Framework.Core.FlatLight;

/// <summary>Lights the particles of the entities on and below its object, whenever they come to build their systems.</summary>
[SavedModule("Extensions")]
public class FlatLightPSEntity : FlatLightBase
{
    /// <summary>For each entity its main system, then all its systems; null for those that cannot be tinted.</summary>
    public readonly OrderedDictionary<ParticleSystemEntity, Module?[]> modules = [];

    /// <summary>Clear for a system that it does not know.</summary>
    public Color GetOriginalColor(ParticleSystem? ps) => ModulesOf(ps).FirstOrDefault()?.original ?? Color.Clear;

    public Color GetOriginalColor(int entityIndex, int moduleIndex) => ModuleAt(entityIndex, moduleIndex)?.original ?? Color.Clear;

    /// <summary>
    /// Goes on by system and not by slot, so both slots of a main system, 0 and 1, change together.
    /// </summary>
    public void SetOriginalColor(int entityIndex, int moduleIndex, Color color, bool refresh = true) =>
        SetOriginalColor(ModuleAt(entityIndex, moduleIndex)?.ps, color, refresh);

    /// <param name="ps">One of the systems it knows.</param>
    /// <param name="color">Null for that of the material.</param>
    /// <param name="refresh">Whether it shows at once.</param>
    public void SetOriginalColor(ParticleSystem? ps, Color? color = null, bool refresh = true)
    {
        var found = ModulesOf(ps).ToArray();
        foreach (var module in found) SetOriginalColor(module, color);
        if (refresh && found.Length > 0) Refresh();
    }

    /// <summary>Only notes the colour. False without a module.</summary>
    public static bool SetOriginalColor(Module? module, Color? color)
    {
        // Without a module the right side is not evaluated, so no renderer is read.
        module?.original = color ?? MaterialTint.Read(module.renderer!, module._color);
        return module is not null;
    }

    public override void CleanTargets()
    {
        // Runs backwards because a removal moves later entries down; the entity indexes that
        // callers use move with them.
        for (var i = modules.Count - 1; i >= 0; i--)
        {
            if (modules.GetAt(i).Key == null) modules.RemoveAt(i);
        }
    }

    protected override void Prepare()
    {
        // A second pass would subscribe PSCreated twice.
        if (modules.Count > 0) return;

        foreach (var entity in GetAllBelow<ParticleSystemEntity>(includeInactive: true))
        {
            // Leaves an entity to the nearest component of this kind above it, so that two do not
            // write the same tint.
            if (entity.GetAbove<FlatLightPSEntity>(includeInactive: true) != this) continue;

            modules[entity] = [];
            if (entity.PresentSystem is { } present) PSCreated(entity, present, ParticleSystemEntity.SystemsOf(present));
            entity.onCreated += PSCreated;
        }
    }

    protected override void Show(Color light)
    {
        foreach (var (_, ofEntity) in modules)
        {
            foreach (var module in ofEntity)
            {
                // Starts from the unlit colour, so light does not pile up: 0.5 under 0.8 shows 0.4
                // each time, not 0.32 on the second.
                if (module is not null) MaterialTint.Show(module.renderer, module._color, module.original * light);
            }
        }
    }

    protected override void WhenDestroyed()
    {
        foreach (var entity in modules.Keys) entity.onCreated -= PSCreated;
        base.WhenDestroyed();
    }

    private static Module? ModuleFor(ParticleSystem system)
    {
        if (system.OrNull()?.Get<Renderer>() is not { Material: { } material } renderer) return null;
        if (MaterialTint.Of(material) is { } tint) return new Module(system, renderer, tint);

        Log.Warning($"No suitable material found for the ParticleSystem {system.Name.Bold()} to be affected by th FlatLightPSEntity!", system.GameObject);
        return null;
    }

    private void PSCreated(ParticleSystemEntity entity, ParticleSystem ps, ParticleSystem[] pss)
    {
        // As pss starts with the main system, A with a child B gives [A, A, B]. Nulls keep their
        // slots, so indexes hold. The new modules read their colours from the materials, so
        // colours set before a rebuild are dropped.
        modules[entity] = [ModuleFor(ps), .. pss.Select(ModuleFor)];
        IsStale = true;
    }

    private Module? ModuleAt(int entityIndex, int moduleIndex) => modules.Values.ElementAtOrDefault(entityIndex)?.ElementAtOrDefault(moduleIndex);

    private IEnumerable<Module> ModulesOf(ParticleSystem? ps) =>
        modules.Values.SelectMany(static ofEntity => ofEntity).OfType<Module>().Where(module => ps != null && module.ps == ps);

    [Serializable]
    public class Module
    {
        public ParticleSystem? ps;
        public Renderer? renderer;

        /// <summary>The unlit tint.</summary>
        public Color original;

        public string _color = "";

        public Module()
        {
        }

        public Module(ParticleSystem ps, Renderer renderer, string property) =>
            (this.ps, this.renderer, original, _color) = (ps, renderer, MaterialTint.Read(renderer, property), property);
    }
}
