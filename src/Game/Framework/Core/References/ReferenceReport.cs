namespace Framework.Core;

/// <summary>For those who build rooms: tells in the log what saved references lead to on this visit.</summary>
[SavedLast]
public sealed class ReferenceReport : Behaviour
{
    public List<RComponent> references = [];

    protected override void WhenStarted()
    {
        foreach (var reference in references) Log.Info(reference.StoredComponent?.ToString() ?? "nothing", this);
    }
}
