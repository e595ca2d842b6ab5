namespace Framework.Extensions;

/// <summary>
/// Owns a picture that was made while playing and shows it in the sprite renderer beside it. Saves know only shipped
/// pictures, so this one goes into them as a file, and travels with its thing.
/// </summary>
[SavedLast, RunOrder(-3)]
public sealed class KeptPicture : Component
{
    /// <summary>What was shown before the first one, and is again when the file is damaged.</summary>
    public Sprite? Blank;

    public byte[] Png = [];
    public float PixelsPerUnit = ModuleCameraCapture.DEFAULT_PIXELS_PER_UNIT;

    /// <summary>As a share of its size.</summary>
    public Vector2 Pivot = new(0.5f, 0.5f);

    private Sprite? _own;

    /// <summary>Shows a new sprite and takes it over with its texture. The one before it is freed.</summary>
    public static void Keep(SpriteRenderer renderer, Sprite made)
    {
        var blank = BlankOf(renderer);
        var keeper = renderer.GameObject.GetOrAdd<KeptPicture>();
        (keeper.Blank, keeper.Png, keeper.PixelsPerUnit) = (blank, made.Texture.Png, made.PixelsPerUnit);
        keeper.Pivot = new Vector2(made.Pivot.x / made.Rect.width, made.Pivot.y / made.Rect.height);
        made.Texture.Seal();
        keeper.Show(made);
    }

    /// <summary>The renderer's picture as it was designed.</summary>
    public static Sprite? BlankOf(SpriteRenderer renderer) => (renderer.Get<KeptPicture>()?.Blank).OrNull() ?? renderer.Sprite.OrNull();

    /// <summary>Back to the blank.</summary>
    public void Clear()
    {
        Png = [];
        Show(null);
    }

    protected override void WhenCreated()
    {
        if (Png is not { Length: > 0 } || _own is not null) return;

        if (PixelsPerUnit > 0 && float.IsFinite(PixelsPerUnit) && Texture2D.IsWhole(Png, ModuleCameraCapture.LargestSide))
        {
            var texture = Texture2D.FromPng("photograph", Png);
            Show(Sprite.Create(texture, new Rect(0, 0, texture.Width, texture.Height), Pivot, PixelsPerUnit));
            return;
        }

        Log.Warning($"The picture kept on {Name} is damaged.", this);
        Clear();
    }

    protected override void WhenDestroyed() => Free();

    private void Show(Sprite? own)
    {
        Get<SpriteRenderer>()?.Sprite = own ?? Blank.OrNull();
        Free();
        _own = own;
    }

    private void Free()
    {
        Destroy(_own?.Texture);
        Destroy(_own);
    }
}
