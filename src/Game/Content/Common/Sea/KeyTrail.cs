using Framework.Core;
using Framework.Extensions;
using Framework.Utility;

namespace Content.Common;

/// <summary>Glints at a way while the tale goes on behind it, and at the lock while a key is at hand.</summary>
[SavedLast]
public class KeyTrail : Behaviour
{
    /// <summary>Left out, it is the lock's.</summary>
    public RoomNavigator? Way;

    [RequiredField]
    public GameObject? Glint;

    private KeyManager? _hunt;

    protected override void WhenStarted() => _hunt = Stage.Current.Scenes.Get<KeyManager>();

    protected override void WhenFrame() => Glint!.SetActive(_hunt != null && (Way == null ? _hunt!.IsLockAwaited : _hunt!.LeadsTo(Way!.goToRoom)));
}
