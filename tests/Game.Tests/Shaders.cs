using FastSerializer;

namespace Game.Tests;

internal static class Shaders
{
    /// <summary>A world has the table of its shaders from the build step.</summary>
    public static void AddShaders(this Stage stage, string table = "{}") =>
        stage.Resources.AddData("data/" + nameof(RuntimeShaderUtilities), typeof(RuntimeShaderUtilities), WorldNode.Parse(table, "table"));
}
