/*
 * Connects code events, looked up by name on a target, to the listeners in WhenEventCalled.
 * SubscribeToEvent finds the event, checks its parameters once and attaches a delegate that ends
 * in Receive, which passes on the first argument. The delegate is kept per event and the attached
 * pairs are listed, so that UnsubscribeToEvent and WhenDestroyed can detach the same delegate
 * again.
 */
using System.Reflection;

namespace Framework.Utility;

/// <summary>
/// Hears code events that are named while playing and passes their senders on to designers' listeners.
/// </summary>
public sealed class RuntimeEventListener : Behaviour
{
    public const int MostParameters = 5;

    public ObjectEvent WhenEventCalled = new();

    /// <summary>
    /// One delegate serves all targets of an event, because the sender arrives as an argument.
    /// Entries stay after unsubscribing, as other targets may still need theirs for removal.
    /// </summary>
    private readonly Dictionary<EventInfo, Delegate> _handlers = [];
    /// <summary>
    /// Subscribing twice adds two entries and makes the listeners run twice per event; each
    /// unsubscribing takes back one.
    /// </summary>
    private readonly List<(Object Target, EventInfo Event)> _subscriptions = [];

    public void SubscribeToEvent(Object? target, string eventName)
    {
        if (FindEvent(target, eventName, "Passed target is null") is not { } eventInfo) return;

        if (!_handlers.TryGetValue(eventInfo, out var handler))
        {
            if (!IsFitting(eventInfo)) return;

            _handlers[eventInfo] = handler = CodeEventBridge.MakeHandler(eventInfo, Receive);
        }

        eventInfo.AddEventHandler(target, handler);
        _subscriptions.Add((target!, eventInfo));
    }

    public void UnsubscribeToEvent(Object? target, string eventName)
    {
        if (FindEvent(target, eventName, "Passed target is null!") is not { } eventInfo) return;

        // Only a pair listed here gets this far, so the look-up in _handlers cannot miss.
        if (_subscriptions.Remove((target!, eventInfo))) eventInfo.RemoveEventHandler(target, _handlers[eventInfo]);
    }

    protected override void WhenDestroyed()
    {
        foreach (var (target, eventInfo) in _subscriptions)
        {
            if (target != null) eventInfo.RemoveEventHandler(target, _handlers[eventInfo]);
        }

        _subscriptions.Clear();
    }

    private EventInfo? FindEvent(Object? target, string eventName, string absent)
    {
        if (target == null)
        {
            Log.Error(absent, this);
            return null;
        }

        if (CodeEventBridge.Find(target!, eventName) is { } eventInfo) return eventInfo;

        Log.Error(target.GetType().FullName + "have no event called" + eventName, this);
        return null;
    }

    private bool IsFitting(EventInfo eventInfo)
    {
        if (CodeEventBridge.ParametersOf(eventInfo) is not { } parameters)
        {
            Log.Error($"{eventInfo}: its handler type cannot be invoked.", this);
            return false;
        }

        // With a limit of 5, events with 0 or 6 parameters are refused and those with 1 to 5 pass.
        if (parameters.Length is 0 or > MostParameters)
        {
            Log.Error($"{eventInfo} needs one to {MostParameters} parameters, the first of them the sender.", this);
            return false;
        }

        // The declared type counts, not what is passed later: an event whose first parameter is a
        // plain object is refused.
        if (parameters[0].ParameterType.IsAssignableTo(typeof(Object))) return true;

        Log.Error($"{eventInfo}: the first parameter must be the sender, a scene object, component or asset.", this);
        return false;
    }

    private void Receive(object?[] values)
    {
        if (values[0] is Object sender) WhenEventCalled?.Invoke(sender);
    }

    [Serializable]
    public class ObjectEvent : FrameworkEvent<Object>;
}
