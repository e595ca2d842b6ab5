/*
 * Writes one JSON entry for each shader, with its name, the ids of its properties and their kinds.
 */
using System.Text.Json;
using FastSerializer;

namespace WorldBuilder.Scenes;

/// <summary>Lists the properties of all shaders: by these materials are saved.</summary>
internal static class ShaderTable
{
    public static void Write(Utf8JsonWriter writer)
    {
        writer.WriteStartObject();
        writer.WriteStartArray(nameof(RuntimeShaderUtilities.ShaderDatas));
        foreach (var shader in Shader.All)
        {
            writer.WriteStartObject();
            writer.WriteString(nameof(RuntimeShaderUtilities.ShaderData.ShaderName), shader.Name);
            writer.WriteStartArray(nameof(RuntimeShaderUtilities.ShaderData.Propertys));
            foreach (var property in shader.Properties) writer.WriteNumberValue(property.Id);
            writer.WriteEndArray();
            // One byte for each property, in the order of the ids above, so two hex digits belong
            // to each id: kinds 1 and 4 become "0104". Changing the order of one list without the
            // other would pair ids with wrong kinds.
            var kinds = shader.Properties.Select(static property => (byte)property.Kind).ToArray();
            writer.WriteString(nameof(RuntimeShaderUtilities.ShaderData.PropertysTypes), Convert.ToHexString(kinds));
            writer.WriteEndObject();
        }

        writer.WriteEndArray();
        writer.WriteEndObject();
    }
}
