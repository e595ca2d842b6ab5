using System.Reflection;

namespace Platform;

/// <summary>
/// For developers: F12 shows the public properties and actions of all containers. A tap on an action does it, and one on
/// a choice or a flag that can be written gives it its next value.
/// </summary>
public sealed class OptionsPanel
{
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly;

    private readonly List<object> _containers = [];
    private readonly List<(object Container, PropertyInfo Property, TextLabel Label)> _shown = [];
    private PlainPanel? _panel;

    internal OptionsPanel()
    {
    }

    /// <summary>Otherwise the key does nothing, as for every player.</summary>
    public bool IsAllowed { get; set; }

    public void Register(object container) => _containers.Add(container);

    internal void Run(InputState input)
    {
        if (IsAllowed && input.OptionsPressed) Toggle();
        foreach (var (container, property, label) in _shown) label.Text = $"{property.Name}: {Read(container, property)}";
    }

    private void Toggle()
    {
        if (_panel is not null)
        {
            _panel.Close();
            _panel = null;
            _shown.Clear();
            return;
        }

        _panel = new PlainPanel("Options panel", "Options");
        foreach (var container in _containers)
        {
            // A property stands where its getter was declared.
            var type = container.GetType();
            foreach (var method in type.GetMethods(Own).Where(static method => method.GetParameters().Length == 0).OrderBy(static method => method.MetadataToken))
            {
                if (Array.Find(type.GetProperties(Own), property => property.GetMethod == method) is { } shown) AddProperty(_panel, container, shown);
                else if (method.ReturnType == typeof(void)) _panel.AddButton(method.Name, method.CreateDelegate<Action>(container));
            }
        }
    }

    private void AddProperty(PlainPanel panel, object container, PropertyInfo property)
    {
        var type = property.PropertyType;
        object[] values = property.GetSetMethod() is null ? [] : type.IsEnum ? [.. Enum.GetValues(type).Cast<object>()] : type == typeof(bool) ? [false, true] : [];
        _shown.Add((container, property, panel.AddRow(property.Name, "", values.Length == 0 ? null : () => WriteNext(container, property, values))));
    }

    /// <summary>Values that the container does not take are passed over.</summary>
    private static void WriteNext(object container, PropertyInfo property, object[] values)
    {
        var present = property.GetValue(container);
        var index = Array.IndexOf(values, present);
        for (var step = 1; step <= values.Length && Equals(property.GetValue(container), present); step++) property.SetValue(container, values[(index + step) % values.Length]);
    }

    private static object? Read(object container, PropertyInfo property)
    {
        try
        {
            return property.GetValue(container);
        }
        catch (TargetInvocationException error)
        {
            return error.InnerException?.Message;
        }
    }
}
