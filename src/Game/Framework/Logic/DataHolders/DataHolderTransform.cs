/*
 * Shows, hides and places the objects of a held list by index. The methods reach an entry through
 * At, which gives null for an index that Has refuses or an entry that is gone, so such calls do
 * nothing.
 */
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Objects to show one at a time, and to put in place.</summary>
public sealed class DataHolderTransform : DataHolderBase<Transform>
{
    public void SetActive(int index, bool active) => At(index)?.GameObject.SetActive(active);

    /// <summary>All others become the opposite.</summary>
    public void SetActiveExclusive(int index, bool active)
    {
        // Without this check an unknown index would match no entry, and with active true the loop
        // would hide them all.
        if (!Has(index)) return;

        // Reads as (i == index) == active: for index 1 of three entries, active true gives false,
        // true, false, and active false gives true, false, true.
        for (var i = 0; i < values.Count; i++) At(i)?.GameObject.SetActive(i == index == active);
    }

    public void SetActiveRandom(bool active)
    {
        if (values.Count > 0) SetActive(Dice.Shared.Int(values.Count), active);
    }

    public void SetActiveRandomExclusive(bool active)
    {
        if (values.Count > 0) SetActiveExclusive(Dice.Shared.Int(values.Count), active);
    }

    public void SetPosition(int index, Vector2 position, bool local)
    {
        if (At(index) is not { } entry) return;

        if (local) entry.LocalPosition = position;
        else entry.Position = position;
    }

    public void SetRotation(int index, float rotation, bool local)
    {
        if (At(index) is not { } entry) return;

        if (local) entry.SetLocalRotation(rotation);
        else ComponentExtensions.SetRotation(entry, rotation);
    }

    public void SetUniformScale(int index, float scale) => At(index)?.SetLocalScale(scale);

    /// <summary>Always within its parent, whatever the flag says.</summary>
    public void SetFreeScale(int index, Vector2 scale, bool local) => At(index)?.SetLocalScale(scale);

    private Transform? At(int index) => Has(index) ? values[index].OrNull() : null;
}
