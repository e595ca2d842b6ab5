using Content.Common;
using FastSerializer;

namespace Game.Tests.Serializer;

/// <summary>The tables that find types, their methods and their saved fields.</summary>
public sealed class TypeTableTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Theory]
    [InlineData(typeof(GameObject), "PlatformPlatform.GameObject")]
    [InlineData(typeof(SerializationWriter), "FastSerializerFastSerializer.SerializationWriter")]
    [InlineData(typeof(SampleMood), "TestsGame.Tests.Serializer.SampleMood")]
    public void Types_are_found_by_number_and_name(Type type, string hashed)
    {
        long id = hashed.GetInt64Hash();

        Assert.Equal(id, type.GetTypeID());
        Assert.Equal(type, id.GetTypeFromID());
        Assert.Equal(type, TypeTable.FromName(type.FullName!.ToUpperInvariant()));
    }

    /// <summary>They were saved by a game that had been built in a folder with a # in its name.</summary>
    [Fact]
    public void Types_of_rooms_that_file_them_all_under_one_module_are_found()
    {
        long id = "CoreContent.Common.Toaster".GetInt64Hash();

        SerializationMappings.Initialize();

        Assert.NotEqual(id, typeof(Toaster).GetTypeID());
        Assert.Equal(typeof(Toaster), id.GetTypeFromID());
        Assert.Equal(typeof(Toaster), SerializationMappings.GetObjectDeserializer(id)?.Type);
    }

    [Fact]
    public void Only_public_types_have_a_number()
    {
        Assert.Equal(0, typeof(Hidden).GetTypeID());
        Assert.Equal(0, typeof(SampleLamp[]).GetTypeID());
        Assert.Equal(0, typeof(string).GetTypeID());
        Assert.Null(1L.GetTypeFromID());
        Assert.Null(TypeTable.FromName("Nobody"));
    }

    [Fact]
    public void Objects_are_made_by_number_or_name()
    {
        Assert.IsType<SampleBulb>(TypeTable.Create(typeof(SampleBulb).GetTypeID()));
        Assert.IsType<SampleBulb>(TypeTable.Create("game.tests.serializer.samplebulb"));
        Assert.Null(TypeTable.Create("Platform.Object"));
        Assert.Null(TypeTable.Create("Nobody"));
    }

    [Fact]
    public void The_most_specific_method_is_called()
    {
        SampleLamp lamp = new GameObject("lamp").Add<SampleLamp>();

        Assert.Equal("component", CallableMethods.Find(typeof(SampleLamp), "Light", typeof(Transform))!.Invoke(lamp, lamp.Transform));
        Assert.Equal("behaviour", CallableMethods.Find(typeof(SampleLamp), "Light", typeof(SampleLamp))!.Invoke(lamp, lamp));
        CallableMethods.Find(typeof(SampleLamp), "Light", typeof(bool))!.Invoke(lamp, true);
        Assert.True(lamp.isLit);
    }

    [Fact]
    public void Inherited_methods_and_setters_are_called_too()
    {
        SampleLamp lamp = new GameObject("lamp").Add<SampleLamp>();

        CallableMethods.Find(typeof(SampleLamp), "set_Enabled", typeof(bool))!.Invoke(lamp, false);
        Assert.False(lamp.Enabled);
        Assert.Equal("this", CallableMethods.Find(typeof(SampleLamp), "Take", typeof(string))!.Invoke(lamp, "this"));
        CallableMethods.Find(typeof(GameObject), "SetActive", typeof(bool))!.Invoke(lamp.GameObject, false);
        Assert.False(lamp.GameObject.IsActive);
    }

    /// <summary>Files name these methods, so whatever is not listed here must not be within their reach.</summary>
    [Theory]
    [InlineData(typeof(SampleLamp), "StandDown")]
    [InlineData(typeof(SampleLamp), "GetType")]
    [InlineData(typeof(SampleLamp), "get_Glow")]
    [InlineData(typeof(SampleBulb), "set_Watts")]
    [InlineData(typeof(SerializationWriter), "Clear")]
    public void Nothing_else_can_be_called(Type type, string method) => Assert.Null(CallableMethods.Find(type, method));

    [Fact]
    public void The_table_of_saved_fields_shows_the_writing_order()
    {
        string[] lines = SavedFieldTable.LinesOfType(typeof(SampleLamp))
            .Select(line => line[(line.IndexOf('\t') + 1)..])
            .ToArray();

        Assert.Equal(
            [
                "isLit bool", "label string", "mood enum", "moods array of enum", "moodList list of enum", "colour Color",
                "path array of Vector2", "notes list of string", "layers LayerMask", "flicker AnimationCurve", "bulb class record", "spares array of class record",
                "plugs list of struct record", "plug struct record", "shade object reference", "serial int", "_hours int",
                "lastLit long", "values list of string", "_current int", "_kept array of string", "_glow float+", "enabled bool+",
            ],
            lines.Select(line => line.Split('\t')).Select(line => $"{line[1]} {line[3]}"));
        Assert.Equal(Enumerable.Range(1, lines.Length), lines.Select(line => int.Parse(line.Split('\t')[0])));
        Assert.Equal("1E65097E", lines[^1].Split('\t')[2]);
    }

    private sealed class Hidden;
}
