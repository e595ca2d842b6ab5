using Framework.Core.Sockets;

namespace Content.Common;

/// <summary>Lets nothing into a box or out of it until something is in the keyhole.</summary>
[SavedLast]
public class Padlock : Behaviour
{
    public Socket? Box;

    public Socket? Keyhole;

    public GameObject[] Locked = [];

    public GameObject[] Unlocked = [];

    public AudioClip? LockSound;

    public AudioClip? UnlockSound;

    /// <summary>Said to whoever tries it without the key.</summary>
    public AudioClip? RefusalSound;

    private bool IsOpen => Keyhole is { Count: > 0 };

    protected override void WhenStarted()
    {
        if (Box is null || Keyhole is null) return;

        Box.shouldRemoveSocketHandler += LetsOut;
        Box.shouldReceiveSocketHandler += LetsIn;
        Keyhole.Listen((_, _) => Turn(UnlockSound), (_, _) => Turn(LockSound));

        // What the last visit left in the keyhole is there without a word.
        Show();
    }

    private bool LetsIn(SocketHandlerBase thing, Framework.Core.ZoneEventData? zone, Framework.Core.DraggableEventData? drag) => IsOpen || zone is null;

    private bool LetsOut(SocketHandlerBase thing)
    {
        if (!IsOpen) Refuse();
        return IsOpen;
    }

    private void Refuse()
    {
        this.Say(RefusalSound);
        Transform.KillTweens(complete: true);
        Transform.ShakeRotation(new Vector3(0, 0, 14), 0.4f);
    }

    private void Turn(AudioClip? sound)
    {
        this.Say(sound);
        Show();
    }

    private void Show()
    {
        Locked.SetActive(!IsOpen);
        Unlocked.SetActive(IsOpen);
    }
}
