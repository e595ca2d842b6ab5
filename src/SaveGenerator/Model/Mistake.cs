using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace SaveGenerator.Model;

/// <summary>A build error with the spot to mend.</summary>
internal sealed record Mistake(string Id, Place Place, EquatableArray<string> Words)
{
    public Diagnostic ToDiagnostic() =>
        Diagnostic.Create(Mistakes.ById(Id), Place.ToLocation(), Words.ToArray<object>());
}

/// <summary>A spot in a source file, free of the syntax tree that a real location keeps alive.</summary>
internal sealed record Place(string File, TextSpan Span, LinePositionSpan Lines)
{
    public static Place Of(ISymbol symbol)
    {
        Location location = symbol.Locations.FirstOrDefault() ?? Location.None;
        return new Place(location.SourceTree?.FilePath ?? "", location.SourceSpan, location.GetLineSpan().Span);
    }

    public Location ToLocation() => File.Length == 0 ? Location.None : Location.Create(File, Span, Lines);
}
