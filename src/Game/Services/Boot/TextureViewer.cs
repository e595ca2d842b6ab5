/// <summary>Holds a picture, for whoever wants to look at it.</summary>
[NotSaved]
public class TextureViewer : Component
{
    public SpriteRenderer? spriteRenderer;
}
