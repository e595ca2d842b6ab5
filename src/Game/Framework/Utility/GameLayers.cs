namespace Framework.Utility;

/// <summary>The layers of the game, by number and by the names that world files use.</summary>
public static class GameLayers
{
    public const int Default = 0;
    public const int LeftOutOfBounds = 1;
    public const int IgnoreCast = QueryFilter.IgnoreCastLayer;

    /// <summary>Meets balls alone: the inside of a hoop, its rim and its board.</summary>
    public const int BallDetector = 8;

    public const int NoRolling = 10;
    public const int Ball = 14;

    /// <summary>A ball in a hoop, that hoop's inside and the net; they meet nothing else.</summary>
    public const int BallInside = 16;

    public const int Zone = 20;
    public const int Floor = 21;
    public const int ObjectWithSelf = 22;
    public const int IgnoreBounds = 23;

    /// <summary>Things to carry about; they pass through one another.</summary>
    public const int Object = 24;

    /// <summary>Solid things that bump into one another and into the ground made for them, but into nothing else.</summary>
    public const int Plaything = 25;

    /// <summary>What seeds and water are poured on.</summary>
    public const int Soil = 26;

    /// <summary>Names all layers of the game, also those that things are drawn in, back to front.</summary>
    public static void Register()
    {
        Layers.Name(Default, "Default");
        Layers.Name(LeftOutOfBounds, "LeftOutOfBounds");
        Layers.Name(IgnoreCast, "IgnoreCast");
        Layers.Name(BallDetector, "BallDetector");
        Layers.Name(NoRolling, "NoRolling");
        Layers.Name(Ball, "Ball");
        Layers.Name(BallInside, "BallInside");
        Layers.Name(Zone, "L_ZONE");
        Layers.Name(Floor, "L_FLOOR");
        Layers.Name(ObjectWithSelf, "L_OBJECT_WITH_SELF");
        Layers.Name(IgnoreBounds, "L_IGNOREBOUNDS");
        Layers.Name(Object, "L_OBJECT");
        Layers.Name(Plaything, "L_PLAYTHING");
        Layers.Name(Soil, "L_SOIL");
        SortingLayer.Names = ["Default", "S_INTERACTIVE", "S_DRAGGABLE", "S_OVERLAY"];
        StartUp.BeforeFirstScene(SeparateThings);
    }

    private static void SeparateThings()
    {
        var layers = Stage.Current.Physics.Layers;
        layers[Object, Object] = false;
        layers[Floor, Floor] = layers[Floor, NoRolling] = layers[NoRolling, NoRolling] = false; // the deck of a skateboard that falls past a shelf
        layers[Ball, Object] = layers[Ball, Ball] = false;
        for (var other = 0; other < 32; other++)
        {
            layers[Plaything, other] = other == Plaything;
            layers[BallDetector, other] = other == Ball;
            layers[BallInside, other] = other == BallInside;
        }
    }
}
