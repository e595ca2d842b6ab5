/*
 * Registers yes-or-no questions about a SeedPlant with ConditionKeys; the flags read the plant's
 * state through lambdas, and a plant counts as set once it has any sprite states.
 */
namespace Framework.Extensions;

/// <summary>What conditions can ask about plants.</summary>
internal static class PlantKeys
{
    public static void Add()
    {
        ConditionKeys.AddPresence<SeedPlant>("is_plant", ConditionKeys.Reach.AlsoBelow);
        ConditionKeys.AddFlag<SeedPlant>("plant_growing", static plant => plant.growStarted);
        ConditionKeys.AddFlag<SeedPlant>("plant_grown", static plant => plant.grown);
        ConditionKeys.AddFlag<SeedPlant>("plant_set", static plant => plant.plantSpriteStates.Length > 0);
    }
}
