namespace Framework.Extensions;

/// <summary>A manager that knows day and night; true when it turns to day.</summary>
public interface IDaytime
{
    event Action<bool>? onDaytimeChanging;
}
