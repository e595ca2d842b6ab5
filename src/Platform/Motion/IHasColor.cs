namespace Platform;

/// <summary>A component drawn in a colour of its own: sprites, lines and screen controls. Tweens fade and tint it.</summary>
public interface IHasColor
{
    Color Color { get; set; }
}
