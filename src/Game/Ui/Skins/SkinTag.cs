namespace Framework.Core;

/// <summary>Names a look. The name holds no comma.</summary>
public sealed class SkinTag : ShareableTag;
