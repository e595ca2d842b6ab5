namespace Framework.Custom;

/// <summary>Deals its pictures out by chance; two may get the same.</summary>
[SavedLast]
public sealed class Zorvi3SetRandomSprite : Behaviour
{
    public Sprite?[] sprites = [];
    public SpriteRenderer?[] renderers = [];

    public void SetRandomSprites()
    {
        if (sprites.Length == 0) return;

        foreach (var renderer in renderers) renderer.OrNull()?.Sprite = Dice.Shared.Pick(sprites);
    }
}
