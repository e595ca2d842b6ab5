/*
 * Keeps its sprite transparent until a flash sets alpha to 1 and fades it out over Seconds; the
 * tint is left alone.
 */
namespace Content.Common;

/// <summary>A light that flashes up and fades.</summary>
[SavedLast, Needs(typeof(SpriteRenderer))]
public class Glimmer : Component
{
    public float Seconds = 0.7f;

    public void Flash()
    {
        var light = Get<SpriteRenderer>()!;
        // A fade still running would pull the new flash down.
        light.KillTweens();
        light.Color = light.Color with { a = 1 };
        light.TweenAlpha(0, Seconds).Ease(Ease.InQuad);
    }

    protected override void WhenCreated()
    {
        var light = Get<SpriteRenderer>()!;
        light.Color = light.Color with { a = 0 };
    }
}
