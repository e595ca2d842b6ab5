using Framework.Core;
using Framework.Core.FlatLight;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Hair and beard in layers that all follow one colour: darker behind the head, lighter where they shine.</summary>
public class CharacterHair : Behaviour, IPutToRest
{
    public const float contrast = 0.15f;
    public const int SORTING_FRONT = 200;
    public const int SORTING_BACK = -200;
    public const int SORTING_SHINE = 201;

    /// <summary>A shine that is less bright than this beside its hair is whitened.</summary>
    private const float LeastShine = 0.2f;

    public Sprite? normalSprite;

    /// <summary>The front as it looks under a hat.</summary>
    public Sprite? safeSprite;

    public SpriteRenderer? front;
    public SpriteRenderer? back;
    public SpriteRenderer? shine;
    public SpriteRenderer? facialHair;
    public SpriteRenderer? facialShine;
    public OtherRenderer[] otherRenderers = [];

    /// <summary>It has been given its first colour.</summary>
    public bool inited;

    public Color color;

    public enum ColorMode
    {
        Normal = 0,
        Light = 1,
        Dark = 2,
    }

    public bool HasBeard => facialHair.OrNull()?.Sprite.OrNull() is not null;

    /// <summary>It can be dyed under a wig that it has never come out from.</summary>
    bool IPutToRest.HasBegun => true;

    public Color GetColor() => color;

    public void SetColor(Color color, float duration)
    {
        (this.color, inited) = (color, true);
        color.ToHsv(out var hue, out var saturation, out var value);
        var light = Color.FromHsv(hue, saturation, value + contrast);
        var dark = Color.FromHsv(hue, saturation, value - 1.5f * contrast);
        var lack = LeastShine - (light.Clamp().Greyscale - color.Clamp().Greyscale);
        if (lack > 0) light += Color.White * (lack * lack * 4);

        SetColor(front, color, duration);
        SetColor(back, dark, duration);
        SetColor(shine, light, duration);
        SetColor(facialHair, color, duration);
        SetColor(facialShine, light, duration);
        foreach (var other in otherRenderers)
        {
            SetColor(other.renderer, other.colorMode switch { ColorMode.Normal => color, ColorMode.Light => light, ColorMode.Dark => dark, _ => Color.Clear }, duration);
        }
    }

    public void SetColor(SpriteRenderer? renderer, Color color, float duration)
    {
        if (renderer == null) return;

        renderer.KillTweens();
        if (duration <= 0) renderer.Paint(color);
        else FlatLightStatic.FlatLightTweenUpdate(renderer.TweenColor(color, duration), renderer);
    }

    /// <summary>Safe hair fits under a hat.</summary>
    public void SetSafeHair(bool safe)
    {
        front.Show(safe ? safeSprite : normalSprite);
        back.SetShown(!safe);
        shine.SetShown(!safe);
    }

    public void SetSafeFacial(bool safe)
    {
        facialHair.SetShown(!safe);
        facialShine.SetShown(!safe);
    }

    public void SetSafeHairAndFacial(bool safe)
    {
        SetSafeHair(safe);
        SetSafeFacial(safe);
    }

    /// <summary>A new hairstyle is no shave: whoever gets it keeps beard and moustache, in their colour.</summary>
    /// <param name="former">Without one there is no beard.</param>
    public void TakeBeardOf(CharacterHair? former)
    {
        former?.PutToRest();
        TakeLook(facialHair, former?.facialHair);
        TakeLook(facialShine, former?.facialShine);
    }

    /// <summary>What a wig covers: all but the beard.</summary>
    public void SetUnderWig(bool isCovered)
    {
        foreach (var layer in GetAllBelow<SpriteRenderer>(includeInactive: true))
        {
            if (!ReferenceEquals(layer, facialHair) && !ReferenceEquals(layer, facialShine)) layer.Enabled = !isCovered;
        }
    }

    /// <summary>Or it would stay half dyed.</summary>
    public void PutToRest()
    {
        SpriteRenderer?[] layers = [front, back, shine, facialHair, facialShine, .. otherRenderers.Select(static other => other.renderer)];
        foreach (var layer in layers) layer.OrNull()?.KillTweens(complete: true);
    }

    protected override void WhenCreated()
    {
        if (!inited && color != Color.Clear) SetColor(color, 0); // one that was never set is none
    }

    protected override void WhenStarted()
    {
        SetOrder(front, SORTING_FRONT);
        SetOrder(back, SORTING_BACK);
        SetOrder(shine, SORTING_SHINE);
        SetOrder(facialHair, SORTING_FRONT - 2);
        SetOrder(facialShine, SORTING_FRONT - 1);
    }

    private static void TakeLook(SpriteRenderer? layer, SpriteRenderer? former)
    {
        layer.Show(former.OrNull()?.Sprite);
        if (former != null) layer.Paint(former.Color);
    }

    private static void SetOrder(SpriteRenderer? layer, int order)
    {
        if (layer != null) layer.SortingOrder = order;
    }

    /// <summary>Something else that has the colour of the hair: plaits, for one.</summary>
    [Serializable]
    public struct OtherRenderer
    {
        public SpriteRenderer? renderer;
        public ColorMode colorMode;
    }
}
