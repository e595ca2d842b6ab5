/*
 * Registers named conditions for food and drink, each value key tied to a reader that takes its
 * answer from the component it is handed.
 */
namespace Framework.Extensions;

/// <summary>What conditions can ask about food and drink.</summary>
internal static class KitchenKeys
{
    public static void Add()
    {
        ConditionKeys.AddPresence<FoodItem>("is_fooditem");
        ConditionKeys.AddFlag<FoodItem>("food_full", static food => food.IsFull);
        // Burnt food normally answers food_cooked with true as well, since Overcook sets isBurned
        // and leaves isCooked alone; a condition for food that is just right must ask both.
        ConditionKeys.AddFlag<FoodItem>("food_burned", static food => food.isBurned);
        ConditionKeys.AddFlag<FoodItem>("food_cooked", static food => food.isCooked);
        ConditionKeys.AddFlag<FoodItem>("food_plated", static food => food.isPlated);
        ConditionKeys.AddFlag<FoodItem>("food_condimented", static food => food.HasCondiment);
        ConditionKeys.AddPresence<LiquidItem>("is_liquiditem");
        ConditionKeys.AddFlag<LiquidItem>("liquid_full", static liquid => liquid.IsFull);
        ConditionKeys.AddFlag<LiquidItem>("liquid_empty", static liquid => liquid.IsEmpty);
        ConditionKeys.AddFloat<LiquidItem>("liquid_percent", static (liquid, _) => liquid.percent);
    }
}
