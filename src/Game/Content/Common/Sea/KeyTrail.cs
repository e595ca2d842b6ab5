using Framework.Core;
using Framework.Extensions;
using Framework.Utility;

namespace Content.Common;

/// <summary>Glints at a way while the next step of the hunt for the keys lies behind it.</summary>
[NotSaved]
public class KeyTrail : Behaviour
{
    [RequiredField]
    public RoomNavigator? Way;

    [RequiredField]
    public GameObject? Glint;

    private KeyManager? _hunt;

    protected override void WhenStarted() => _hunt = Stage.Current.Scenes.Get<KeyManager>();

    protected override void WhenFrame() => Glint!.SetActive(_hunt.OrNull()?.LeadsTo(Way!.goToRoom) == true);
}
