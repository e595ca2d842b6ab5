namespace Framework.Extensions;

/// <summary>A folder that is there once it is asked for.</summary>
public class SafeDirectory(params string[] parts)
{
    private readonly string _target = Path.Combine(parts);

    public string GetDirectory()
    {
        Directory.CreateDirectory(_target);
        return _target;
    }
}
