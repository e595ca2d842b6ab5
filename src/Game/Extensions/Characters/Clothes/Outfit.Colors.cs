using Framework.Core.FlatLight;
using Framework.Core.Managers;

namespace Framework.Extensions;

/// <summary>Dyeing, and the light on the copies.</summary>
public sealed partial class Outfit
{
    private FlatLightReceiver? flReceiver;

    /// <summary>Dyes one channel. On somebody who wears the garment it shows when it is next put on.</summary>
    public void TintLayers(int channel, Color tint)
    {
        if (channel < 0 || channel >= tintChannels.Length) return;

        foreach (var part in folded)
        {
            if (part.channel == channel) part.renderer.Paint(tint);
        }

        TintLayer(torso, channel, tint, torso);
        TintLayer(armRight, channel, tint, armRight);
        TintLayer(armLeft, channel, tint, LeftArmSource);
        TintLayer(legRight, channel, tint, legRight);
        TintLayer(legLeft, channel, tint, LeftLegSource);
        tintChannels[channel] = tint;
    }

    private static void TintLayer(SpriteLayer[] layers, int channel, Color tint, SpriteLayer[] channels)
    {
        foreach (var (layer, source) in layers.Zip(channels))
        {
            if (source.channel == channel) layer.renderer.Paint(layer.tintable ? tint : Color.White);
        }
    }

    private void PaintFirst()
    {
        painted = true;
        for (var channel = 0; channel < tintChannels.Length; channel++)
        {
            // One that was never set is no colour.
            if (tintChannels[channel] != Color.Clear) TintLayers(channel, tintChannels[channel]);
        }
    }

    private void FindLight()
    {
        if ((flReceiver = Get<FlatLightReceiver>()) is not null || ManagerRunner.FindManager<EnvironmentManager>()?.flatLightManager is null) return;

        Log.Warning($"## FlatLightManager needs a FlatLightReceiver on the Outfit <b>{Name}</b> in order to be affected by it!", this);
    }

    /// <summary>The copies hang on the wearer, but are lit with the garment. Each has the colour of what it was copied from.</summary>
    private void FlatLightAdd(SpriteRenderer[] copies)
    {
        if (flReceiver.OrNull()?.AddTargets(copies, [.. copies.Select(static copy => copy.Color)], suppressErrors: true) is not { } places) return;

        flReceiver!.pivotOffset = -(Vector2)Transform.LocalPosition;
        flatLightCloneTargetIndexes = [.. flatLightCloneTargetIndexes ?? [], .. places];
    }

    /// <summary>By what they are, since places in the receiver's list shift.</summary>
    private void FlatLightRemove()
    {
        if (flReceiver == null || flatLightCloneTargetIndexes is not { Length: > 0 }) return;

        flReceiver.pivotOffset = Vector2.Zero;
        flReceiver.RemoveTargets([.. allLayerClones.SelectMany(static clone => clone ?? [])], suppressErrors: true);
        flatLightCloneTargetIndexes = null;
    }
}
