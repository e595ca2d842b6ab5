using System.Numerics;

namespace Platform;

/// <summary>
/// The sprite masks that hold at the present point of the drawing order. A mask reaches everything in its own sorting
/// group and below it, or a range of layers and orders there. Sets of masks are numbers with one bit per mask.
/// </summary>
internal sealed class MaskStack
{
    private const int MostMasks = 64;

    private readonly GrowingList<HeldMask> _masks = new();
    private readonly GrowingList<MaskCut> _cuts = new();

    /// <summary>The masks that reach what is drawn next.</summary>
    public ulong Reaching { get; private set; }

    public void Clear()
    {
        _masks.Clear();
        _cuts.Clear();
        Reaching = 0;
    }

    public ref readonly HeldMask this[int index] => ref _masks[index];

    /// <summary>How surfaces with this number are cut; numbers begin at 1.</summary>
    public MaskCut Cut(int number) => _cuts[number - 1];

    /// <summary>Adds the mask's shape to the buffer and returns its bit; 0 when it has no shape.</summary>
    public ulong Add(SpriteMask mask, DrawBuffer buffer)
    {
        if (_masks.Count == MostMasks)
        {
            Log.WarningOnce($"More than {MostMasks} masks are in view; the rest is left out.", mask);
            return 0;
        }

        var shape = buffer.Items.Count;
        buffer.BeginRenderer(mask, mask: -1);
        mask.DrawShape(buffer);
        if (buffer.Items.Count == shape) return 0;

        _masks.Add() = new HeldMask(mask, shape..buffer.Items.Count);
        return 1UL << (_masks.Count - 1);
    }

    /// <summary>Settles which masks reach a thing: those that held outside its group, and those of the group that fit.</summary>
    public void Reach(ulong outer, ulong own, int layer, int order)
    {
        Reaching = outer;
        for (var left = own; left != 0; left &= left - 1)
        {
            var bit = BitOperations.TrailingZeroCount(left);
            if (_masks[bit].Mask.Reaches(layer, order)) Reaching |= 1UL << bit;
        }
    }

    /// <summary>The number of the cut for a renderer: 0 for none, -1 when nothing of it is left.</summary>
    public int CutFor(MaskInteraction interaction)
    {
        if (interaction == MaskInteraction.None) return 0;

        var inside = interaction == MaskInteraction.Inside;
        if (Reaching == 0) return inside ? -1 : 0;

        var cut = new MaskCut(Reaching, inside);
        for (var i = _cuts.Count - 1; i >= 0; i--)
        {
            if (_cuts[i] == cut) return i + 1;
        }

        _cuts.Add() = cut;
        return _cuts.Count;
    }
}

/// <summary>A mask in view and the items that hold its shape.</summary>
internal readonly record struct HeldMask(SpriteMask Mask, Range Shape);

/// <summary>What shows: the part inside any of the masks, or the part outside all of them.</summary>
internal readonly record struct MaskCut(ulong Masks, bool KeepsInside);
