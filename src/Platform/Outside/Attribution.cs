namespace Platform;

/// <summary>Knows how the player came by the game.</summary>
public interface IAttribution
{
    bool IsTracking { get; }

    /// <param name="key">The developer's.</param>
    /// <param name="applicationId">The game's.</param>
    /// <param name="receiver">The name of the object whose <see cref="IAttributionReceiver"/> gets the answer, in a later frame.</param>
    void Start(string key, string applicationId, string receiver);

    void StopTracking();
}

public interface IAttributionReceiver
{
    void receiveConversionData(string json);

    void receiveConversionDataWithError(string error);
}

/// <summary>Asks nobody: the answer is what a file in the game's folder holds, and an error when there is none.</summary>
internal sealed class AttributionFile(string folder, DiskWork disk) : IAttribution
{
    public bool IsTracking { get; private set; }

    public void Start(string key, string applicationId, string receiver)
    {
        IsTracking = true;
        var path = Path.Combine(folder, "attribution.json");
        var reading = disk.Add(() => SafeFile.ReadText(path));
        Afterwards.Of(reading, () =>
        {
            if (Stage.Current.Scenes.FindObject(receiver)?.Get<IAttributionReceiver>() is not { } found) return;

            if (reading is { IsCompletedSuccessfully: true, Result: { } json }) found.receiveConversionData(json);
            else found.receiveConversionDataWithError(reading.Exception?.InnerException?.Message ?? $"There is no {path}.");
        });
    }

    public void StopTracking() => IsTracking = false;
}
