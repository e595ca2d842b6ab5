namespace Platform;

/// <summary>A component that shows one sprite. Animations change it.</summary>
public interface IHasSprite
{
    Sprite? Sprite { get; set; }
}
