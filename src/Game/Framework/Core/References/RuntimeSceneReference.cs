namespace Framework.Core;

/// <summary>Names a scene that need not be loaded.</summary>
[Serializable]
public class RuntimeSceneReference
{
    [Saved]
    private string? _sceneName = "";

    [Saved]
    private string? _scenePath = "";

    public RuntimeSceneReference()
    {
    }

    public RuntimeSceneReference(string sceneName, string scenePath) => (_sceneName, _scenePath) = (sceneName, scenePath);

    public string GetSceneName => _sceneName ?? "";

    public string GetScenePath => _scenePath ?? "";

    public bool IsAssigned => !string.IsNullOrEmpty(_sceneName);

    /// <summary>The loaded scene of that path, or null.</summary>
    public Scene? Find()
    {
        if (string.IsNullOrEmpty(_scenePath)) throw new InvalidOperationException("Scene was not assigned!!");

        return Stage.Current.Scenes.FindByPath(_scenePath);
    }
}
