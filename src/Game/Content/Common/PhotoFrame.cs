using Framework.Utility;

namespace Content.Common;

/// <summary>Hangs up a photograph of what it is shown.</summary>
[SavedLast]
public class PhotoFrame : Behaviour
{
    private const int PixelsPerUnit = 100;

    private Transform? _subject;

    /// <summary>Shows the photograph; it hangs there from one visit to the next.</summary>
    public SpriteRenderer? Photograph;

    /// <summary>Of the photograph, in units.</summary>
    public Vector2 Size = new(1, 1);

    public Color Background = Color.White;

    /// <summary>A new photograph is in the frame.</summary>
    public FrameworkEvent Taken = new();

    /// <summary>Chooses what the next photograph is to show.</summary>
    public void LookAt(Transform subject) => _subject = subject;

    public void Take()
    {
        if (_subject.OrNull() is not { } subject || Photograph.OrNull() is not { } photograph) return;

        var (width, height) = ((int)(Size.x * PixelsPerUnit), (int)(Size.y * PixelsPerUnit));
        var texture = GameObjectCapture.Capture(width, height, subject.GameObject, Background);
        photograph.Sprite = Sprite.Create(texture, new Rect(0, 0, width, height), new Vector2(0.5f, 0.5f), PixelsPerUnit, name: texture.Name);
        Taken.Invoke();
    }
}
