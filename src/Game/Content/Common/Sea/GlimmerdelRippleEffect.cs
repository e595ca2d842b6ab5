using System.Collections;
using Framework.Actions;
using Framework.Core;

namespace Framework.Custom;

/// <summary>
/// A tap sends a flash of white through six rings, from the middle outwards. One at a time, or quick taps would have all of it flicker,
/// which some eyes must not see. Each picture has an <see cref="ActionSpriteTint"/>.
/// </summary>
[Needs(typeof(Clickable))]
public class GlimmerdelRippleEffect : Behaviour, IPutToRest
{
    /// <summary>A ring turns white in a tenth of a second, and back in another.</summary>
    private const float Speed = 10;

    public SpriteRenderer[] middle = [], middleOuter1 = [], middleOuter2 = [], outterOutside1 = [], outterOutside2 = [], outterOutside3 = [];

    /// <summary>With the colours of the first frame: those that a later tap finds may be half white.</summary>
    private Petal[][] _rings = [];

    private Routine? _wave;

    public void PutToRest()
    {
        StopRoutines();
        foreach (var petal in _rings.SelectMany(static ring => ring))
        {
            petal.Tint.Halt(finish: true);
            petal.Tint.SetExecuteColor(petal.Picture.Color = petal.Color);
        }
    }

    protected override void WhenStarted()
    {
        SpriteRenderer[][] rings = [middle, middleOuter1, middleOuter2, outterOutside1, outterOutside2, outterOutside3];
        _rings = Array.ConvertAll(rings, static ring => Array.ConvertAll(ring, static picture => new Petal(picture, picture.Get<ActionSpriteTint>()!, picture.Color)));
        Get<Clickable>()!.onPointerTap += Clickable_onPointerTap;
    }

    private static void Whiten(Petal[] ring, float share)
    {
        foreach (var petal in ring)
        {
            petal.Tint.SetExecuteColor(Color.Lerp(petal.Color, Color.White, share));
            petal.Tint.Execute();
        }
    }

    private void Clickable_onPointerTap(UpInputData inputData)
    {
        if (_wave is not { IsRunning: true }) _wave = StartRoutine(Ripple());
    }

    private IEnumerator Ripple()
    {
        foreach (var ring in _rings)
        {
            for (var t = 0f; t < 2; t += Time.Delta * Speed)
            {
                Whiten(ring, 1 - MathF.Abs(1 - t));
                yield return null;
            }

            Whiten(ring, 0);
        }
    }

    private readonly record struct Petal(SpriteRenderer Picture, ActionSpriteTint Tint, Color Color);
}
