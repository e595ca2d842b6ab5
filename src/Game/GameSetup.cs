using FastSerializer;

namespace Framework;

/// <summary>What the layer below must know of this game before anything is loaded. Calling it again changes nothing.</summary>
public static class GameSetup
{
    public static void Apply()
    {
        SortingLayer.Names = ["Default", "S_INTERACTIVE", "S_DRAGGABLE", "S_OVERLAY"];
        foreach (var (layer, name) in s_layers) Layers.Name(layer, name);
        TypeCatalog.Current = new GeneratedTypes();
    }

    // Only the last four names stand in the game's code; the others are for designers.
    private static readonly (int Layer, string Name)[] s_layers =
    [
        (0, "Default"),
        (1, "OutOfBounds"),
        (2, "IgnoreCast"),
        (8, "BallDetector"),
        (10, "NoRolling"),
        (14, "Ball"),
        (16, "BallInside"),
        (20, "L_ZONE"),
        (21, "L_FLOOR"),
        (22, "L_OBJECT_WITH_SELF"),
        (23, "L_IGNOREBOUNDS"),
    ];

    private sealed class GeneratedTypes : ITypeCatalog
    {
        public IEnumerable<Type> All =>
            GeneratedCode.All.SelectMany(static code => Enumerable.Range(0, code.TypeIds.Length).Select(code.TypeAt)).OfType<Type>();

        public Type? Find(string fullName) => TypeTable.FromName(fullName);

        public object Create(Type type) =>
            TypeTable.Find(type) is { } place && place.Code.CreateAt(place.Index) is { } made
                ? made
                : throw new ArgumentException($"{type} cannot be created from nothing.", nameof(type));
    }
}
