namespace Framework.Core.FlatLight;

/// <summary>For code that colours pictures and wants their receivers to know at once.</summary>
public static class FlatLightStatic
{
    /// <summary>Sets the unlit colour. Null when no receiver lists the sprite: then it is left to the caller.</summary>
    public static SpriteRenderer? FlatLightSpriteRendererSetColor(SpriteRenderer? renderer, Color color)
    {
        if (ReceiverOf(renderer) is not FlatLightReceiver receiver) return null;

        receiver.SetOriginalColor(renderer, color);
        return renderer;
    }

    /// <inheritdoc cref="FlatLightSpriteRendererSetColor"/>
    public static SpriteRenderer? FlatLightSpriteRendererSetAlpha(SpriteRenderer? renderer, float alpha) =>
        renderer == null ? null : FlatLightSpriteRendererSetColor(renderer, renderer.Color.WithAlpha(alpha));

    /// <summary>
    /// Has the receiver of a picture note each step of a colour tween. The tween moves the unlit colour itself, so any
    /// number may run at once and the picture is lit all the way.
    /// </summary>
    public static void FlatLightTweenUpdate(Tween tweener, Component? component)
    {
        if (ReceiverOf(component) is not { } receiver) return;

        // Its place in the list may change while the tween runs.
        tweener.OnStep(() => receiver.OrNull()?.TweenerAfterUpdate(receiver.RendererIndexInMyList(component)));
    }

    /// <summary>Goes past receivers that do not list it, such as one for the steam of the same pot.</summary>
    private static FlatLightBase? ReceiverOf(Component? target)
    {
        if (target == null) return null;

        List<FlatLightBase> above = [];
        target.GameObject.GetAllAbove(above, includeInactive: true);
        return above.Find(receiver => receiver.RendererIndexInMyList(target) >= 0);
    }
}
