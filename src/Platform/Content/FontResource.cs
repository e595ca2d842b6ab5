/*
 * Makes a font from its file when it is first asked for and keeps that one instance, which Holds
 * then recognises by identity.
 */
namespace Platform;

internal sealed class FontResource(string path, string file) : Resource(path)
{
    private readonly Lock _lock = new();
    private Font? _font;

    public override bool Gives(Type type) => type.IsAssignableFrom(typeof(Font));

    public Font Font
    {
        get
        {
            Prepare();
            return _font!;
        }
    }

    public override Object? Get(Type type) => Font;

    public override bool Holds(Object asset) => ReferenceEquals(asset, _font);

    public override void Prepare()
    {
        // Of two threads, the second waits here and then finds the font made.
        lock (_lock)
        {
            if (_font is not null) return;

            using var assets = InstanceIds.MakingAssets();
            _font = Font.FromFile(Name, ReadFile(file));
        }
    }
}
