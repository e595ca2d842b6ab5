using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Stands for whatever a method answers at the moment of the call.</summary>
public class DynamicGetObject : DynamicEventParameter
{
    public FrameworkEventListener objectProvider = new();

    public override object? GetObject() => objectProvider.Invoke();

    public override Type? GetObjectType() => objectProvider.GetReturnType();
}
