namespace Platform;

/// <summary>A picture file: the texture that keeps its bytes, and the one sprite that shows it.</summary>
internal sealed class PictureResource(string path, string file, BuiltPicture picture) : Resource(path)
{
    public const string Ending = ".png";

    private readonly Lock _lock = new();
    private Texture2D? _texture;
    private Sprite? _sprite;

    /// <summary>For a part of a drawing: where it belongs in the whole.</summary>
    public Vector2? Place => picture.Place;

    public override bool Gives(Type type) => type.IsAssignableFrom(typeof(Sprite)) || type.IsAssignableFrom(typeof(Texture2D));

    public override Object? Get(Type type)
    {
        Prepare();
        return type.IsInstanceOfType(_sprite) ? _sprite : _texture;
    }

    public override bool Holds(Object asset) => ReferenceEquals(asset, _texture) || ReferenceEquals(asset, _sprite);

    public override void Prepare()
    {
        lock (_lock)
        {
            if (_sprite is not null) return;

            using var assets = InstanceIds.MakingAssets();
            _texture = Texture2D.FromPng(Name, ReadFile(file));
            // A stand-in has another size than the picture should have.
            var whole = new Rect(0, 0, _texture.Width, _texture.Height);
            _sprite = Sprite.Create(_texture, whole, picture.Pivot, picture.PixelsPerUnit, picture.Border, Name);
        }
    }

    public override void Release()
    {
        lock (_lock) (_texture as IMadeFromFile)?.LetGoOfFile(() => ReadFile(file));
    }
}
