using Framework.Utility;

namespace Framework.Extensions;

public sealed class DataHolderFloat : DataHolderBase<float>;

public sealed class DataHolderKeyTag : DataHolderBase<KeyTag>;

public sealed class DataHolderColor : DataHolderBase<Color>
{
    /// <summary>As far as anybody could see.</summary>
    public override bool ValueExists(Color value) => values.Exists(held => held.Compare(value));
}

public sealed class DataHolderString : DataHolderBase<string>
{
    /// <summary>Whether the text is part of a held one, in small or capital letters. The flag makes no difference.</summary>
    public bool ValueExists(string value, bool contains) =>
        values.Exists(held => held is not null && held.ToLowerInvariant().Contains(value.ToLowerInvariant(), StringComparison.Ordinal));
}
