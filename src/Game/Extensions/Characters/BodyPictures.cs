namespace Framework.Extensions;

/// <summary>The pictures that people and clothes are made of. Any of them may be left out, and is passed over then.</summary>
internal static class BodyPictures
{
    public static void Show(this SpriteRenderer? picture, Sprite? sprite)
    {
        if (picture != null) picture.Sprite = sprite;
    }

    public static void SetShown(this SpriteRenderer? picture, bool shown)
    {
        if (picture != null && !picture.IsLeaving) picture.GameObject.SetActive(shown);
    }

    /// <summary>Gives it a colour of its own, on which the light of the room falls.</summary>
    public static void Paint(this SpriteRenderer? picture, Color color)
    {
        if (picture != null) picture.Color = color;
    }

    public static bool IsCalledLike(this Component part, string word) => part.Name.Contains(word, StringComparison.OrdinalIgnoreCase);
}
