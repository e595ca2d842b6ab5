/*
 * Finds a control's settings by reflection and checks that they do not disturb one another and
 * that copies carry them. Each setting first gets a different value from Another, then all are
 * assigned again in reverse order with what they hold. Neither the control nor its copy may differ
 * afterwards from the values read in between. A new property is covered without a change here as
 * long as Another knows its type.
 */
using System.Reflection;

namespace Platform.Tests.Ui;

/// <summary>World files, copies and saves set controls property by property, in whatever order.</summary>
public sealed class ControlSettingsTests : IDisposable
{
    private readonly MenuSheet _sheet = new();

    public void Dispose() => _sheet.Dispose();

    [Theory]
    [InlineData(typeof(Canvas))]
    [InlineData(typeof(Image))]
    [InlineData(typeof(RawImage))]
    [InlineData(typeof(TextLabel))]
    [InlineData(typeof(Button))]
    [InlineData(typeof(ScrollView))]
    [InlineData(typeof(VerticalLayout))]
    [InlineData(typeof(GridLayout))]
    [InlineData(typeof(LayoutElement))]
    public void Settings_can_be_set_in_any_order_and_are_copied(Type kind)
    {
        var control = new GameObject("control", _sheet.Canvas.Transform).Add(kind);
        var settings = kind.GetProperties().Where(IsOwnSetting).ToArray();
        Assert.NotEmpty(settings);

        foreach (var setting in settings) setting.SetValue(control, Another(setting.GetValue(control)!));
        // Read back after the first pass, so a setter that limits its value is compared with what
        // it kept.
        var values = settings.Select(setting => setting.GetValue(control)).ToArray();
        // Assigning a setting its own value must change neither it nor any other.
        foreach (var setting in settings.Reverse()) setting.SetValue(control, setting.GetValue(control));
        var copy = Object.Copy(control);

        Assert.Equal(values, settings.Select(setting => setting.GetValue(control)));
        Assert.Equal(values, settings.Select(setting => setting.GetValue(copy)));
    }

    /// <summary>
    /// Leaves out settings without a public setter, those marked as derived from others, references
    /// other than text, and what the common base classes declare.
    /// </summary>
    private static bool IsOwnSetting(PropertyInfo property) =>
        property is { CanRead: true, SetMethod.IsPublic: true } &&
        !property.IsDefined(typeof(DerivedAttribute)) &&
        (property.PropertyType.IsValueType || property.PropertyType == typeof(string)) &&
        property.DeclaringType != typeof(Renderer) && property.DeclaringType != typeof(Behaviour) && property.DeclaringType != typeof(Component);

    /// <summary>
    /// A fraction stays between 0 and 1: 0 becomes 0.25 and 1 becomes 0.75. An enum gets the value
    /// 2 whatever it held. A type without an arm throws, so a setting of a new type needs one here.
    /// </summary>
    private static object Another(object value) => value switch
    {
        bool on => !on,
        int number => number + 3,
        float number => number / 2 + 0.25f,
        string text => text + "word",
        Vector2 vector => vector + new Vector2(5, 7),
        Color => new Color(0.1f, 0.2f, 0.3f, 0.4f),
        Rect => new Rect(0.1f, 0.2f, 0.3f, 0.4f),
        Margins => new Margins(1, 2, 3, 4),
        Enum => Enum.ToObject(value.GetType(), 2),
        _ => throw new ArgumentException($"No other value is known for {value.GetType()}."),
    };
}
