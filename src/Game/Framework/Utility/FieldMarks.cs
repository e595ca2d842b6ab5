namespace Framework.Utility;

/// <summary>A reference that designers must fill in; the build step says so when it is missing.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RequiredFieldAttribute : Attribute;

/// <summary>An enumeration of which several members may be chosen together.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EnumFlagsAttribute : Attribute;

/// <summary>A field that tools fill from the known assets.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DefaultFromAssetDatabaseAttribute : Attribute;

/// <summary>A field that tools show as an error.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SchematicErrorAttribute : Attribute;

/// <summary>A field that tools show as a warning.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SchematicWarningAttribute : Attribute;
