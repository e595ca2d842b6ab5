using Framework.Utility;

namespace Content.Common;

/// <summary>Hangs up a photograph of what it is shown.</summary>
[SavedLast]
public class PhotoFrame : Behaviour
{
    private const int PixelsPerUnit = 100;

    private Transform? _subject;

    /// <summary>Shows the photograph.</summary>
    public SpriteRenderer? Photograph;

    /// <summary>The photograph as a PNG file, kept from one visit to the next.</summary>
    public byte[] Film = [];

    /// <summary>Of the photograph, in units.</summary>
    public Vector2 Size = new(1, 1);

    public Color Background = Color.White;

    /// <summary>A new photograph is in the frame.</summary>
    public FrameworkEvent Taken = new();

    /// <summary>Chooses what the next photograph is to show.</summary>
    public void LookAt(Transform subject) => _subject = subject;

    public void Take()
    {
        if (_subject.OrNull() is not { } subject) return;

        var picture = GameObjectCapture.Capture((int)(Size.x * PixelsPerUnit), (int)(Size.y * PixelsPerUnit), subject.GameObject, Background);
        Film = picture.Png;
        Show(picture);
        Taken.Invoke();
    }

    protected override void WhenCreated()
    {
        if (Film.Length > 0) Show(Texture2D.FromPng("photograph", Film));
    }

    private void Show(Texture2D picture)
    {
        if (Photograph.OrNull() is not { } photograph) return;

        var area = new Rect(0, 0, picture.Width, picture.Height);
        photograph.Sprite = Sprite.Create(picture, area, new Vector2(0.5f, 0.5f), PixelsPerUnit, name: picture.Name);
    }
}
