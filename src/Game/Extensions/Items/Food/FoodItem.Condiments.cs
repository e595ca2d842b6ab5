/*
 * Switches the food's sauces on and off by key tag and fits each to the current BiteState.
 * SetCondiment poses a sauce before showing it, and UpdateCondiments poses the activated ones
 * again, so it has to run after BiteState changes.
 */
namespace Framework.Extensions;

/// <summary>Sauces: pictures on top of the food that are switched by key tags and shrink with the bites.</summary>
public sealed partial class FoodItem
{
    public bool HasCondiment => Array.Exists(condiments, static condiment => condiment.spriteRenderer.OrNull() is { Enabled: true });

    public void SetCondiment(KeyTag? keyTag, bool enable)
    {
        foreach (var condiment in condiments)
        {
            // Sauces that share the tag switch together. One already in the wanted state is
            // skipped, wasActivated included, so repeated calls change nothing.
            if (condiment.keyTag != keyTag || condiment.spriteRenderer.OrNull() is not { } picture || picture.Enabled == enable) continue;

            // UpdateCondiments passes over sauces that are not activated, so the pose may date
            // from an earlier bite.
            if (enable) PositionCondiment(condiment);
            condiment.Colorize();
            picture.Enabled = condiment.wasActivated = enable;
        }
    }

    public void EnableCondiment(KeyTag? keyTag) => SetCondiment(keyTag, true);

    public void DisableCondiment(KeyTag? keyTag) => SetCondiment(keyTag, false);

    public void EnableAllCondiments()
    {
        foreach (var condiment in condiments) EnableCondiment(condiment.keyTag);
    }

    public void UpdateCondiments()
    {
        foreach (var condiment in condiments)
        {
            if (condiment.wasActivated) PositionCondiment(condiment);
        }
    }

    public void PositionCondiment(Condiment condiment)
    {
        condiment.SetPosition(BiteState);
        condiment.SetScale(BiteState);
    }

    [Serializable]
    public class Condiment
    {
        public KeyTag? keyTag;
        public SpriteRenderer? spriteRenderer;
        public Color color = Color.White;

        /// <summary>One for each picture of the food. Where one is missing, the sauce stays as it is.</summary>
        public CondimentTransformHandler?[] positionAndScale = [];

        /// <summary>
        /// Set by SetCondiment along with the picture's Enabled, and the only thing
        /// UpdateCondiments goes by.
        /// </summary>
        public bool wasActivated;

        public void Colorize() => spriteRenderer.OrNull()?.Color = color;

        public void SetPosition(int foodItemState)
        {
            // An index outside the array gives null: with two poses, state 2 finds none and the
            // sauce keeps the position it had.
            if (positionAndScale?.ElementAtOrDefault(foodItemState) is { } pose) spriteRenderer.OrNull()?.Transform.LocalPosition = pose.localPosition;
        }

        public void SetScale(int foodItemState)
        {
            if (positionAndScale?.ElementAtOrDefault(foodItemState) is { } pose) spriteRenderer.OrNull()?.Transform.LocalScale = pose.localScale;
        }
    }

    [Serializable]
    public class CondimentTransformHandler
    {
        public Vector2 localPosition;
        public Vector2 localScale = Vector2.One;
    }
}
