using Framework.Utility;

namespace Framework.Core;

/// <summary>Something that waits in its room until its day has come. What is seen then is wired to <see cref="GiftReceived"/>.</summary>
public abstract class DailyGiftBase : ObjectIdentity
{
    public FrameworkEventTransform GiftReceived = new();

    [NotSaved]
    public Action<DailyGiftBase>? OnGiftReceived;

    /// <summary>It is still waiting.</summary>
    public bool active = true;

    public virtual void GiveGift()
    {
        active = false;
        GiftReceived?.Invoke(Transform);
        OnGiftReceived?.Invoke(this);
    }
}

/// <summary>A gift to carry about.</summary>
public class DailyGiftDraggable : DailyGiftBase;

/// <summary>A new look for the things that list it. The view slides to where this lies.</summary>
public class DailyGiftSkin : DailyGiftBase
{
    public SkinTag? skinTag;
}
