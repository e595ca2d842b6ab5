using Framework.Core;

namespace Framework.Extensions;

/// <summary>Knows what a plant looks like as it grows, and what it bears where.</summary>
public abstract class SeedBase : Behaviour
{
    public Sprite?[] plantStates = [];
    public FruitSetup[] fruitPositions = [];

    /// <summary>Otherwise the plant waits to be told.</summary>
    public bool startPlantGrowth = true;

    /// <summary>Null leaves the plant its own.</summary>
    public GameObject? fruit;

    public SeedPlant? seedPlant;

    protected Draggable? draggable;

    public void SetupPlant()
    {
        if (seedPlant.OrNull() is not { } plant) return;

        plant.SetupPlant(plantStates, fruit, fruitPositions);
        if (startPlantGrowth) plant.StartGrowth();
    }

    /// <summary>How one fruit hangs under the plant's first child.</summary>
    [Serializable]
    public class FruitSetup
    {
        public Vector2 fruitPosition;
        public Vector2 fruitMaxScale = Vector2.One;
        public float fruitRotation;
    }
}
