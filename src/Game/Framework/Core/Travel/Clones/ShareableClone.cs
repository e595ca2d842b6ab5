/*
 * Stamps a component with the running game's package id on creation, and with the local time when
 * it is put to rest in a room other than the main menu.
 */
using Framework.Core.Managers;

namespace Framework.Core.Clones;

/// <summary>Remembers when a thing was last saved, so that the newest of its copies can be told.</summary>
public abstract class ShareableClone : Component, IClone, IPutToRest
{
    protected RoomManager? roomManager;

    [Saved]
    private string? _bundleId = "";

    /// <summary>Local time, as ticks.</summary>
    [Saved]
    private long _lastSaved;

    public virtual string BundleId => _bundleId ?? "";

    /// <summary>
    /// The DateTime constructor throws on ticks out of range, so a saved -5 is read as 0, the
    /// earliest date.
    /// </summary>
    public virtual DateTime LastSaved => new(Math.Clamp(_lastSaved, DateTime.MinValue.Ticks, DateTime.MaxValue.Ticks));

    public abstract ShareableTag? ShareableTag { get; }

    public void UpdateLastSaved() => _lastSaved = DateTime.Now.Ticks;

    void IPutToRest.PutToRest()
    {
        // Without a room manager or a current room the pattern fails, and the old time stays.
        if (roomManager?.CurrentRoom is { RoomType: not Room.RoomTypes.MainMenu }) UpdateLastSaved();
    }

    protected override void WhenCreated()
    {
        _bundleId = Stage.Current.Device.PackageId;
        if (ManagerRunner.FindManagerRunner()?.FillManager(ref roomManager) == true) return;

        Log.Error($"{GetType()} no room manager found on {this}. Component will not work!", this);
    }
}
