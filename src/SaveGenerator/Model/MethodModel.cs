namespace SaveGenerator.Model;

/// <summary>A public method or property setter that stored listeners can call by name.</summary>
internal sealed record MethodModel(
    string Name, string ReturnType, EquatableArray<string> ParameterTypes, bool IsStatic, string? SetProperty)
{
    public bool ReturnsNothing => ReturnType == "void";
}
