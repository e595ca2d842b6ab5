using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;

namespace Content.Common;

/// <summary>Something to wear that leaves room for others in the same place, as a moustache does for glasses. Only its own kind makes way for it.</summary>
[SavedLast]
public class SharesPlace : DraggableEventSubscriber
{
    public KeyTag? Kind;

    protected override void OnSocketReceived(Socket socket)
    {
        if (this.IsPreview() || socket.GetAbove<CharacterBase>(includeInactive: true) is null) return;

        foreach (var other in socket.elements.ToArray())
        {
            if (ReferenceEquals(other, Handler) || other == null || other.Get<SharesPlace>() is { } worn && worn.Kind != Kind) continue;

            socket.TryToRemove(other, drop: true, supressErrors: false);
        }
    }
}
