using System.Text.Json;

namespace Services.Attribution;

/// <summary>Learns from which medium the player came by the game. It needs an object of its own, which it renames.</summary>
public class AttributionManager : BaseManager<AttributionManager>, IAttributionReceiver
{
    private const string CallbackObjectName = "AttributionCallbacks";

    /// <summary>For a client that wants one. The local one does not, and no key belongs into a world file.</summary>
    public string Key = "";

    public delegate void OnFinnishedDelegate(string? mediaSource);

    public event OnFinnishedDelegate? OnFinnished;

    public string? MediaSource { get; set; }

    public override void Initialize()
    {
        base.Initialize();
        Stage.Current.Outside.Attribution.Start(Key, GameInformations.Instance?.AttributionId ?? "", CallbackObjectName);
    }

    public void receiveConversionData(string json)
    {
        Log.Info(Tag + "Conversion data callback received...");
        try
        {
            var source = Json.Read<ConversionData>(json).media_source ?? throw new JsonException("It names no media source.");
            Log.Info(Tag + "Media source: " + source);
            if (source.Length > 0) MediaSource = source;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            Log.Info($"{Tag}Conversation data exception\n{error.Message}\n{error.StackTrace}");
        }

        OnFinnished?.Invoke(MediaSource);
        Stage.Current.Outside.Attribution.StopTracking();
    }

    public void receiveConversionDataWithError(string error)
    {
        Log.Info(Tag + "Got conversion data error = " + error);
        OnFinnished?.Invoke(MediaSource);
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Name = CallbackObjectName;
        Initialize();
    }

    public class ConversionData
    {
        public string? media_source;
    }
}
