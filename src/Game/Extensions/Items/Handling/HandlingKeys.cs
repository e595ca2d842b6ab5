namespace Framework.Extensions;

/// <summary>What conditions can ask about the way a thing is handled.</summary>
internal static class HandlingKeys
{
    public static void Add()
    {
        ConditionKeys.AddPresence<Scrollable>("is_scrollable", ConditionKeys.Reach.AlsoAbove);
        ConditionKeys.AddPresence<DraggableContextualObject>("is_contextual", ConditionKeys.Reach.AlsoBelow);
        ConditionKeys.AddPresence<DraggableBreaker>("is_breakable");
        ConditionKeys.AddPresence<DraggableStackable>("is_stackable");
    }
}
