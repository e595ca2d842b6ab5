using Framework.Core.Managers;

namespace Framework.Core;

/// <summary>The layers of a game scene's canvas, by their order from back to front.</summary>
internal static class CanvasLayers
{
    public const int Skins = 0;
    public const int GiftPopUps = 3;

    /// <summary>Null when the runner's scene has no canvas, or that has no such layer.</summary>
    public static Transform? Find(ManagerRunner? runner, int layer) =>
        runner?.GameObject.Scene.Roots.FirstOrDefault(static root => root.Name == "UICanvas")?.Children.ElementAtOrDefault(layer);

    /// <summary>Makes a copy of a template in the middle of a layer.</summary>
    public static T Lay<T>(T template, Transform layer) where T : Component
    {
        var copy = Object.Copy(template, layer);
        copy.Transform.LocalPosition = Vector3.Zero;
        return copy;
    }
}
