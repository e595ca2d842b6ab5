using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;

namespace Content.Common;

/// <summary>Something to wear that leaves room for others in the same place, as a moustache does for glasses. Only its own kind makes way for it.</summary>
[SavedLast]
public class SharesPlace : DraggableEventSubscriber, IWornWithOthers
{
    public KeyTag? Kind;

    public bool TakesOff(Component other) => other.Get<SharesPlace>() is not { } worn || worn.Kind == Kind;

    protected override void OnSocketReceived(Socket socket)
    {
        if (this.IsPreview() || DraggableSocketHandler.FindWearer(socket) is null) return;

        foreach (var other in socket.elements.ToArray())
        {
            if (ReferenceEquals(other, Handler) || other == null || !TakesOff(other)) continue;

            socket.TryToRemove(other, drop: true, supressErrors: false);
        }
    }
}
