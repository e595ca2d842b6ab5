/*
 * Checks that a material's shader, values, keywords and sharing between renderers survive a save
 * and a load. The test gives the stage a shader table of its own and runs Setup before it makes
 * the material. Load starts a new stage without running Setup again, so what Setup prepared has to
 * outlast the stage.
 */
using FastSerializer;

namespace Game.Tests.Serializer;

public sealed class SavedMaterialTests : IDisposable
{
    private readonly SavedThings _things = new();

    public void Dispose()
    {
        // Setup's result outlasts a stage, so the plain shaders are set up once more on a
        // short-lived one; otherwise the table of this test would reach the tests after it.
        _things.Dispose();
        using var stage = new Stage();
        stage.AddShaders();
        RuntimeShaderUtilities.Setup();
    }

    [Fact]
    public void SettingsOfTheShaderAndSwitchesComeBack()
    {
        // Announced before Setup runs, because the table below names Sprites/Default a second
        // time, with no properties.
        Complaints.Expect("Sprites/Default stands twice");
        int tint = Shader.PropertyId("_Color");
        int picture = Shader.PropertyId("_MainTex");
        // PropertysTypes has two characters for each entry of Propertys: six for three, none for
        // an empty list. The material never sets a value for 12345.
        string table = $$"""
            { "ShaderDatas": [
                { "ShaderName": "", "Propertys": [{{tint}}], "PropertysTypes": "00" },
                { "ShaderName": "Sprites/Default", "Propertys": [{{picture}}, 12345, {{tint}}], "PropertysTypes": "040200" },
                { "ShaderName": "Sprites/Default", "Propertys": [], "PropertysTypes": "" }
            ] }
            """;
        Stage.Current.AddShaders(table);
        RuntimeShaderUtilities.Setup();
        var material = new Material(Shader.Default) { Name = "glaze", RenderQueue = 12, IsInstanced = true, Keywords = ["A", "B"] };
        material.SetColor(tint, new Color(0.1f, 0.2f, 0.3f, 0.4f));
        material.SetTexturePlace(picture, new Vector2(1, 2), new Vector2(3, 4));
        // Both keywords are listed but only B is switched on, so the list and the switches are
        // checked apart.
        material.SetKeyword("B", true);
        var thing = new GameObject("cup");
        thing.Add<SpriteRenderer>().Material = material;
        thing.Add<LineRenderer>().Materials = [material, null, new Material(Shader.Find("Particles/Additive"))];

        GameObject loaded = _things.Load(_things.Save(thing))[0]!;

        Material glaze = loaded.Get<SpriteRenderer>()!.Material!;
        Assert.Equal(("glaze", "Sprites/Default", 12, true), (glaze.Name, glaze.Shader.Name, glaze.RenderQueue, glaze.IsInstanced));
        Assert.Equal(new Color(0.1f, 0.2f, 0.3f, 0.4f), glaze.GetColor(tint));
        Assert.Equal((new Vector2(1, 2), new Vector2(3, 4)), (glaze.GetTextureOffset(picture), glaze.GetTextureScale(picture)));
        Assert.Equal(["A", "B"], glaze.Keywords);
        Assert.Equal([false, true], glaze.Keywords.Select(glaze.IsKeywordOn));
        // The first entry must be the very material of the SpriteRenderer, not a second copy, and
        // the null must keep its place. The third is judged by its shader in the next line.
        Assert.Equal([glaze, null, loaded.Get<LineRenderer>()!.Materials[2]], loaded.Get<LineRenderer>()!.Materials);
        Assert.Equal("Particles/Additive", loaded.Get<LineRenderer>()!.Materials[2]!.Shader.Name);
        Assert.False(_things.HasSkipped);
    }
}
