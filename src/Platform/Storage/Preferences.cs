using System.Text.Json;
using System.Text.Json.Nodes;

namespace Platform;

/// <summary>Small things to remember from start to start. They reach the disk on a pause, at the end, or on request.</summary>
public sealed class Preferences
{
    private readonly string _path;
    private JsonObject _values = [];
    private bool _isChanged;

    /// <summary>There is a file that may not be read. It stays as it is until it can be.</summary>
    private bool _isUnread;

    /// <summary>The disk has refused it, and that has been told.</summary>
    private bool _isRefused;

    internal Preferences(string path)
    {
        _path = path;
        Read();
    }

    public bool Has(string key) => _values.ContainsKey(key);

    public int GetInt(string key, int fallback = 0) => Get(key, fallback);

    public string GetString(string key, string fallback = "") => Get(key, fallback);

    public void Set(string key, int value) => Change(key, value);

    public void Set(string key, string value) => Change(key, value);

    public void Delete(string key) => _isChanged |= _values.Remove(key);

    public void DeleteAll()
    {
        _values = [];
        _isChanged = true;
        _isUnread = false;
    }

    /// <summary>Writes what has changed. A failure is logged, and the next call tries again.</summary>
    public void Flush()
    {
        if (!_isChanged) return;
        if (_isUnread) Read();
        if (_isUnread) return;

        try
        {
            SafeFile.Write(_path, _values.ToJsonString(Json.Indented));
            _isChanged = _isRefused = false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (!_isRefused) Log.Error($"The preferences could not be written. {error.Message}");
            _isRefused = true;
        }
    }

    /// <summary>What was set while the file could not be read counts more than what it says.</summary>
    private void Read()
    {
        try
        {
            var text = SafeFile.ReadText(_path);
            _isUnread = false;
            if (text is null) return;

            if (Parse(text) is not { } kept)
            {
                SafeFile.SetAside(_path);
                return;
            }

            foreach (var (key, value) in _values) kept[key] = value?.DeepClone();
            _values = kept;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (!_isUnread) Log.Warning($"What is to be remembered lasts for this run alone. {error.Message}");
            _isUnread = true;
        }
    }

    private static JsonObject? Parse(string text)
    {
        try
        {
            return JsonNode.Parse(text) is JsonObject values ? WithTextsMade(values) : null;
        }
        catch (Exception error) when (error is JsonException or ArgumentException or InvalidOperationException)
        {
            // No JSON, a key that stands twice, or half a letter.
            return null;
        }
    }

    /// <summary>A text that stays as it was parsed is made anew whenever somebody asks for it.</summary>
    private static JsonObject WithTextsMade(JsonObject values)
    {
        for (var i = 0; i < values.Count; i++)
        {
            if (values.GetAt(i).Value is JsonValue value && value.TryGetValue(out string? text)) values.SetAt(i, JsonValue.Create(text));
        }

        return values;
    }

    private T Get<T>(string key, T fallback) => _values[key] is JsonValue value && value.TryGetValue(out T? found) ? found : fallback;

    private void Change<T>(string key, T value)
    {
        _values[key] = JsonValue.Create(value);
        _isChanged = true;
    }
}
