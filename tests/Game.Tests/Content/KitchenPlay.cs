using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>A play with food and drink.</summary>
public abstract class KitchenPlay() : RoomPlay("kitchen")
{
    protected FoodItem Food(string path) => Game.Find<FoodItem>(path);

    protected LiquidItem Drink(string path) => Game.Find<LiquidItem>(path);
}
