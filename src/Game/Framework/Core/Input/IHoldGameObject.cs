using Framework.Core.Sockets;

namespace Framework.Core;

/// <summary>Something that can hold a thing: a surface, a socket.</summary>
public interface IHoldGameObject
{
    bool CanHold(GameObject go);

    bool IsHoldingMe(GameObject go);

    void HoldMe(GameObject go);

    void HoldMe(GameObject go, ReceivingSetting receivingSetting);
}
