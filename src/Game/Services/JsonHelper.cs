/// <summary>Reads a list of records.</summary>
public static class JsonHelper
{
    /// <exception cref="System.Text.Json.JsonException">The text is no JSON.</exception>
    public static T[] GetJsonArray<T>(string json) => Json.Read<Wrapper<T>>("{ \"array\": " + json + "}").array;

    public class Wrapper<T>
    {
        public T[] array = [];
    }
}
