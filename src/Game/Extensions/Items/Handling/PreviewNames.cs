namespace Framework.Extensions;

/// <summary>A preview is known by its name, and so are the copies that are made of it.</summary>
internal static class PreviewNames
{
    public static string For(string copyName, bool hidesOthers) =>
        copyName.Replace(Object.CopyMark, "(Preview)", StringComparison.Ordinal) + (hidesOthers ? "(HideOthers)" : "");

    public static bool IsPreview(this Component thing) => thing.Name.Contains("Preview", StringComparison.Ordinal);

    public static bool HidesOthers(this Component thing) => thing.Name.Contains("HideOthers", StringComparison.Ordinal);
}
