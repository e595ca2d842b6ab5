using FastSerializer;

namespace Framework.Utility;

/// <summary>
/// How designers write a listener, in one line: <c>"./Lid: Open(0.5, 'slowly')"</c> calls a method, <c>"/Lamp: Color =
/// orange"</c> sets a property. The method is looked for on the object itself and then on its components;
/// <c>"/Lamp.SpriteRenderer: …"</c> names the component. <c>event</c>, <c>event2</c> and <c>event3</c> stand for what the
/// event hands over, and <c>from /Finder</c> for what a <see cref="DynamicEventParameter"/> there finds at that moment.
/// </summary>
public static class ListenerNotation
{
    internal const string Setter = "set_";
    private const string Provider = "from ";
    private static readonly string[] s_eventValues = ["event", "event2", "event3"];

    public static FrameworkEventListener Read(WorldNode node, ValueReader reader)
    {
        if (node.IsObject)
        {
            var detailed = new FrameworkEventListener();
            reader.ReadInto(node, detailed);
            return detailed;
        }

        var text = node.AsText();
        if (text.IndexOf(": ", StringComparison.Ordinal) is not (> 0 and var colon))
        {
            throw node.Error("a listener is written \"target: Method(values)\" or \"target: Property = value\"");
        }

        var (name, values) = ReadCall(node, text[(colon + 2)..].Trim());
        var targets = FindTargets(node, text[..colon].Trim(), reader);
        var fitting = targets.SelectMany(target => CallableMethods.Of(target.GetType()).Select(method => (Target: target, Method: method)))
            .Where(call => call.Method.Name == name && call.Method.ParameterTypes.Count == values.Count)
            .ToList();
        if (fitting.Count == 0) throw Unknown(node, name, values.Count, targets);

        // Of several forms of a method the first one whose values can be read counts.
        WorldError? refused = null;
        foreach (var (target, method) in fitting)
        {
            try
            {
                return Bind(node, reader, target, method, values);
            }
            catch (WorldError error)
            {
                refused ??= error;
            }
        }

        throw refused!;
    }

    /// <summary>What stands where any object will do: <c>"/Lamp"</c> is the scene object, <c>"/Lamp.AudioSource"</c> a component of it.</summary>
    public static Object? FindAny(WorldNode node, ValueReader reader)
    {
        var path = node.AsText();
        var name = path[(path.LastIndexOf('/') + 1)..];
        if (path is not ['.' or '/', ..] || name is "." or ".." || name.IndexOf('.') is not (>= 0 and var dot)) return reader.Find(node, typeof(Object));

        // Without a name before it, the component is the object's own.
        var owner = (GameObject)reader.Find(node.Inner(path[..^(name.Length - dot)] + (dot == 0 ? "." : "")), typeof(GameObject))!;
        var kind = name[(dot + 1)..];
        return owner.Components.FirstOrDefault(component => component.GetType().Name == kind)
            ?? throw node.Error($"\"{owner.Name}\" has no {kind}.{NearestName.Hint(kind, owner.Components.Select(static known => known.GetType().Name))}");
    }

    private static (string Name, List<string> Values) ReadCall(WorldNode node, string call)
    {
        if (call.EndsWith(')') && call.IndexOf('(') is > 0 and var open)
        {
            return (call[..open].Trim(), [.. WorldNode.SplitList(call[(open + 1)..^1])]);
        }

        if (call.IndexOf('=') is > 0 and var equals) return (Setter + call[..equals].Trim(), [call[(equals + 1)..]]);
        return call.All(char.IsLetterOrDigit) ? (call, []) : throw node.Error($"\"{call}\" is no call: write Method(values) or Property = value");
    }

    private static List<Object> FindTargets(WorldNode node, string path, ValueReader reader)
    {
        var place = node.Inner(path);
        var target = path[0] is '.' or '/' ? FindAny(place, reader) : reader.Find(place, typeof(DataAsset));
        return target is GameObject thing ? [thing, .. thing.Components] : [target!];
    }

    private static FrameworkEventListener Bind(WorldNode node, ValueReader reader, Object target, CallableMethod method, List<string> values)
    {
        // The method belongs to the target itself, also where that could stand for something else.
        var listener = new FrameworkEventListener { targetObject = target, methodName = method.Name, useDynamicParameter = target is not DynamicEventParameter };
        if (FrameworkEventListener.GetFromTypes([.. method.ParameterTypes]) is not { } holders)
        {
            throw node.Error($"{method.Name} takes a kind of value that listeners cannot keep");
        }

        for (var i = 0; i < holders.Length; i++)
        {
            var value = values[i].Trim();
            if (s_eventValues.Contains(value)) continue;

            if (value.StartsWith(Provider, StringComparison.Ordinal))
            {
                holders[i].Provider = (DynamicEventParameter)reader.Find(node.Inner(value[Provider.Length..]), typeof(DynamicEventParameter))!;
            }
            else
            {
                holders[i].SetValue(reader.Read(node.Inner(values[i]), method.ParameterTypes[i]));
                if (holders[i].GetValue() is null && method.ParameterTypes[i].IsSubclassOf(typeof(Object)) && !method.Name.StartsWith(Setter, StringComparison.Ordinal))
                {
                    throw node.Error($"{method.Name} would never be called with null: only a property can be set to it");
                }
            }
        }

        listener.SaveParametersToArrays(holders);
        for (var i = 0; i < holders.Length; i++)
        {
            if (Array.IndexOf(s_eventValues, values[i].Trim()) is >= 0 and var argument) listener.SetRemap((byte)i, (byte)argument);
        }

        return listener;
    }

    private static WorldError Unknown(WorldNode node, string name, int count, List<Object> targets)
    {
        var known = targets.SelectMany(target => CallableMethods.Of(target.GetType())).Select(method => method.Name).Distinct().ToList();
        if (known.Contains(name)) return node.Error($"{name} does not take {count} value{(count == 1 ? "" : "s")}");

        var shown = name.StartsWith(Setter, StringComparison.Ordinal) ? name[Setter.Length..] : name;
        return node.Error($"\"{targets[0].Name}\" has nothing called \"{shown}\".{NearestName.Hint(shown, known.Select(method => method.Replace(Setter, "")))}");
    }
}
