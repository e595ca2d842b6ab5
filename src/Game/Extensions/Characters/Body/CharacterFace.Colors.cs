namespace Framework.Extensions;

/// <summary>Hair dye, lipstick and make-up.</summary>
public sealed partial class CharacterFace
{
    private const float HairFadeDuration = 1;

    /// <summary>It has been given its own colours once; what it wears since is saved with its pictures.</summary>
    [Saved, SavedLast]
    private bool painted;

    public void SetHairColor(Color color, bool alsoEyebrows)
    {
        visualData.hair.OrNull()?.SetColor(color, HairFadeDuration);
        if (alsoEyebrows) SetColor(visualData.eyebrows, color);
    }

    /// <summary>The hair gets the colour that it was last given, the brows their own.</summary>
    public void ResetHairColor(bool alsoEyebrows)
    {
        if (visualData.hair.OrNull() is { } hair && hair.GetColor() != Color.Clear) hair.SetColor(hair.GetColor(), HairFadeDuration);
        if (alsoEyebrows) SetColor(visualData.eyebrows, visualData.eyebrowsColor);
    }

    public void SetMouthColor(Color color) => SetColor(visualData.mouthOuter, color);

    public void ResetMouthColor() => SetMouthColor(visualData.mouthColor);

    public void SetEyesMakeupColor(Color color) => SetColor(visualData.eyesMakeup, ColorProofMakeup(color));

    public void ResetEyesMakeupColor() => SetEyesMakeupColor(Color.Clear);

    public void SetCheeksMakeupColor(Color color) => SetColor(visualData.cheeksMakeup, ColorProofMakeup(color));

    public void ResetCheeksMakeupColor() => SetCheeksMakeupColor(Color.Clear);

    /// <summary>Whatever has dusted the whole face.</summary>
    public void ResetTint() => SetColor(Get<SpriteRenderer>(), Color.White.WithAlpha(0));

    public void ResetFaceColors()
    {
        ResetHairColor(alsoEyebrows: true);
        ResetMouthColor();
        ResetEyesMakeupColor();
        ResetCheeksMakeupColor();
    }

    public void SetColor(SpriteRenderer? renderer, Color color) => renderer.Paint(color);

    /// <summary>Make-up that is wiped off fades towards the skin, not towards black.</summary>
    public Color ColorProofMakeup(Color color) =>
        Maths.NearlyEqual(color.a, 0) && GetAbove<CharacterBase>(includeInactive: true) is { } character ? character.skinColor.WithAlpha(0) : color;

    /// <summary>Brows and lips that were never given a colour stay as they are drawn.</summary>
    private void PaintFirst()
    {
        painted = true;
        var unset = new VisualData();
        if (visualData.eyebrowsColor != unset.eyebrowsColor) SetColor(visualData.eyebrows, visualData.eyebrowsColor);
        if (visualData.mouthColor != unset.mouthColor) ResetMouthColor();
    }

    /// <summary>The parts of a face, and the colours that are its own.</summary>
    [Serializable]
    public class VisualData
    {
        /// <summary>Also the colour that the hair had at first.</summary>
        public Color eyebrowsColor = new(0.5f, 0.5f, 0.5f);

        public Color eyesMakeupColor;
        public Color cheeksMakeupColor;
        public CharacterHair? hair;
        public SpriteRenderer? eyes;
        public SpriteRenderer? eyebrows;
        public SpriteRenderer? nose;
        public SpriteRenderer? eyesMakeup;
        public SpriteRenderer? cheeksMakeup;

        /// <summary>Their height within the face.</summary>
        public float eyebrowsPosition;

        public Transform? mouth;
        public SpriteRenderer? mouthInner;

        /// <summary>The lips.</summary>
        public SpriteRenderer? mouthOuter;

        public Color mouthColor = Color.Red;
        public Sprite? eyesOpen;
        public Sprite? eyesClose;
        public Sprite? eyesLaugh;

        public void ChangeSprite(SpriteRenderer? spriteRenderer, Sprite? sprite) => spriteRenderer.Show(sprite);
    }
}
