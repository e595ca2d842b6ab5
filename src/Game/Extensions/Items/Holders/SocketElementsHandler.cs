/*
 * Watches the Socket on its own object and applies modules to the sockets carried inside a thing
 * that comes to it. Five socket events lead to the private handlers at the end, and context
 * decides which of them act. Receive gets pairs of carried socket and module from FindEffects,
 * notes them in affected and activates them. EndEffectsOn works from those notes, so an effect can
 * be undone without searching the thing again. PutToRest and LetGoOf end effects apart from the
 * socket's events.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>The socket beside it empties the containers that come to it, or hides what they hold until they leave.</summary>
public class SocketElementsHandler : Behaviour, IPutToRest
{
    /// <summary>
    /// Read anew at each event, so changing it while a thing is held also changes which event ends
    /// the effect.
    /// </summary>
    public ContextType context;

    /// <summary>Only things that fit one of these kinds of sockets are concerned.</summary>
    public SocketTag?[] activatingTags = [];

    /// <summary>For each socket of such a thing the first that fits counts.</summary>
    public Module[] modules = [];

    /// <summary>
    /// Keeps the module that was applied, so the same one is undone even if the list of modules has
    /// changed since.
    /// </summary>
    private readonly Dictionary<Socket, Module> affected = [];
    private Socket? socket;

    /// <summary>When the effect begins.</summary>
    public enum ContextType
    {
        /// <summary>It lasts while the thing is held there.</summary>
        OnEnter = 0,
        OnReceiving = 1,
        OnReceived = 2,
    }

    public enum EffectType
    {
        Discard = 0,
        Hide = 1,
    }

    public void Receive(Socket socket, SocketHandlerBase? socketHandlerBase)
    {
        foreach (var (carried, module) in FindEffects(socketHandlerBase))
        {
            affected[carried] = module;
            module.Activate(carried);
        }
    }

    public void Remove(SocketHandlerBase? socketHandlerBase)
    {
        if (socketHandlerBase != null) EndEffectsOn(socketHandlerBase.GameObject);
    }

    void IPutToRest.PutToRest()
    {
        if (context == ContextType.OnEnter) EndEffectsOn(null);
    }

    /// <summary>
    /// If this handler is itself below what leaves, it goes along with its contents and the effects
    /// stay.
    /// </summary>
    void IPutToRest.LetGoOf(GameObject leaving)
    {
        if (!this.IsChildOf(leaving)) EndEffectsOn(leaving);
    }

    protected override void WhenStarted()
    {
        socket = Get<Socket>();
        if (socket is null)
        {
            Log.Error($"SocketElementsHandler needs to be put next to a Socket to function on {Name}!", GameObject);
            StandDown();
            return;
        }

        socket.TakeStock();
        socket.onEnteringOverSocket += Entered;
        socket.onExitingFromSocket += Exited;
        socket.onReceivingHandlerBase += Receiving;
        socket.Listen(Received, Removed);
        if (context != ContextType.OnEnter) TakeUpEffects(socket);
    }

    protected override void WhenDestroyed()
    {
        if (socket == null) return;

        socket.onEnteringOverSocket -= Entered;
        socket.onExitingFromSocket -= Exited;
        socket.onReceivingHandlerBase -= Receiving;
        socket.StopListening(Received, Removed);
    }

    /// <summary>What is here from the start or from the last visit stays hidden, but is not emptied again.</summary>
    private void TakeUpEffects(Socket own)
    {
        // The list completes the search before any module touches a socket. A Discard pair is only
        // noted here, not activated.
        foreach (var (carried, module) in own.elements.SelectMany(FindEffects).ToList())
        {
            affected[carried] = module;
            carried.TakeStock();
            if (module.effectType == EffectType.Hide) module.Activate(carried);
        }
    }

    /// <summary>
    /// Yields nothing while disabled, for a handler that is no DraggableSocketHandler, or for one
    /// without an activating tag.
    /// </summary>
    private IEnumerable<(Socket Carried, Module Module)> FindEffects(SocketHandlerBase? handler)
    {
        if (!Enabled || handler.OrNull() is not DraggableSocketHandler thing || thing.HasTag(activatingTags) is null) yield break;

        foreach (var carried in thing.GetAllBelow<Socket>())
        {
            // The own socket is left out. If modules 0 and 2 both fit a carried socket, only 0 is
            // used.
            if (!ReferenceEquals(carried, socket) && Array.Find(modules, module => carried.HasTag(module.tags)) is { } module) yield return (carried, module);
        }
    }

    /// <summary>On one thing, or on all.</summary>
    private void EndEffectsOn(GameObject? thing)
    {
        // Walks a copy, since entries are removed on the way. Enabled is not asked, so a disabled
        // handler can still end what it began.
        foreach (var (carried, module) in affected.ToArray())
        {
            // With no thing given nothing is skipped. A carried socket that is gone passes too,
            // which clears its stale entry.
            if (carried != null && thing is not null && !carried.IsChildOf(thing)) continue;

            affected.Remove(carried!);
            // A socket that is leaving only loses its entry; its contents are not shown again.
            if (carried is { IsLeaving: false }) module.Deactivate(carried);
        }
    }

    private void Entered(Socket socket, SocketHandlerBase handler, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (context == ContextType.OnEnter) Receive(socket, handler);
    }

    private void Exited(Socket socket, SocketHandlerBase handler, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (context == ContextType.OnEnter) Remove(handler);
    }

    private void Receiving(Socket socket, SocketHandlerBase handler, Socket.ReceiveData receiveData)
    {
        if (context == ContextType.OnReceiving) Receive(socket, handler);
    }

    private void Received(Socket socket, SocketHandlerBase? handler)
    {
        if (context == ContextType.OnReceived) Receive(socket, handler);
    }

    private void Removed(Socket socket, SocketHandlerBase? handler)
    {
        // OnReceiving and OnReceived both end here; OnEnter ends in Exited.
        if (context != ContextType.OnEnter) Remove(handler);
    }

    /// <summary>What happens to one kind of carried socket.</summary>
    [Serializable]
    public class Module
    {
        public SocketTag?[] tags = [];
        public EffectType effectType;

        /// <summary>It takes nothing meanwhile.</summary>
        public bool disable = true;

        public bool Activate(Socket socket)
        {
            if (!socket.HasTag(tags)) return false;

            SetActive(socket, true);
            return true;
        }

        public void Deactivate(Socket socket)
        {
            if (socket.HasTag(tags)) SetActive(socket, false);
        }

        public void SetActive(Socket socket, bool active)
        {
            if (effectType == EffectType.Discard)
            {
                // Discard has no way back: ending it leaves the contents out, and only the line on
                // disable below still acts.
                if (active) socket.TryToRemoveAll(drop: true, supressErrors: false);
            }
            else if (active)
            {
                socket.DeactivateAllElements();
            }
            else
            {
                socket.ActivateAllElements();
            }

            // Ending the effect enables the socket again only if its bag is not shut.
            if (disable) socket.Enabled = !active && !Bag.IsShut(socket);
        }
    }
}
