/*
 * Finds the named code event once, on creation, and builds a single handler for it, which
 * StartListen and EndListen then attach and detach. Each raise runs Receive, which stores the
 * values in the four properties and only then calls the wired listeners. Before creation, or when
 * no fitting event was found, StartListen and EndListen do nothing.
 */
using System.Reflection;

namespace Framework.Utility;

/// <summary>
/// Lets designers react to a code event of another object: each raise of it raises <see cref="eventCalled"/>, whose
/// listeners can read the event's values here.
/// </summary>
public class EventListener : Behaviour
{
    public const int MostParameters = 4;

    public Object? targetObject;
    public string? eventName;
    public FrameworkEvent eventCalled = new();

    private EventInfo? eventInfo;
    /// <summary>
    /// One instance serves all subscriptions, because removal needs a delegate equal to the one
    /// that was added.
    /// </summary>
    private Delegate? handler;
    private int _subscriptions;

    public object? ParamOne { get; protected set; }

    public object? ParamTwo { get; protected set; }

    public object? ParamThree { get; protected set; }

    public object? ParamFour { get; protected set; }

    /// <summary>Starts to hear the event; asked twice, it hears it twice.</summary>
    public void StartListen()
    {
        if (!IsReady) return;

        eventInfo!.AddEventHandler(targetObject, handler);
        _subscriptions++;
    }

    public void EndListen()
    {
        if (!IsReady || _subscriptions == 0) return;

        eventInfo!.RemoveEventHandler(targetObject, handler);
        _subscriptions--;
    }

    protected override void WhenCreated()
    {
        if (targetObject == null) return;

        eventInfo = CodeEventBridge.Find(targetObject!, eventName);
        if (eventInfo is null || CodeEventBridge.ParametersOf(eventInfo) is not { } parameters) return;

        // Returning here leaves the handler null, so IsReady stays false and an event with five
        // values is not heard.
        if (parameters.Length > MostParameters)
        {
            Log.Info("Event have too manny params", this);
            return;
        }

        handler = CodeEventBridge.MakeHandler(eventInfo, Receive);
    }

    protected override void WhenDestroyed()
    {
        while (IsReady && _subscriptions > 0) EndListen();
    }

    private bool IsReady => targetObject != null && handler is not null;

    private void Receive(object?[] values)
    {
        // An event with two values sets ParamThree and ParamFour to null.
        ParamOne = values.ElementAtOrDefault(0);
        ParamTwo = values.ElementAtOrDefault(1);
        ParamThree = values.ElementAtOrDefault(2);
        ParamFour = values.ElementAtOrDefault(3);
        eventCalled?.Invoke();
    }
}
