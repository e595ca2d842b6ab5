using Framework.Core;

namespace Game.Tests.Rooms;

/// <summary>Shows something on a thing, its own or another, that no file should hold.</summary>
public class Wobbly : Component, IPutToRest
{
    private Transform? _tilted;

    public void Tilt(Transform thing) => (_tilted = thing).LocalRotation = Quaternion.AboutZ(30);

    public void PutToRest()
    {
        if (_tilted != null) _tilted.LocalRotation = Quaternion.Identity;
    }

    public void LetGoOf(GameObject leaving)
    {
        if (_tilted?.Parent == leaving.Transform && leaving != GameObject) PutToRest();
    }
}
